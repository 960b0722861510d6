/*
 * Exercises the chat's message box and channel controls through real key presses, and checks the
 * messages and channels that reach the cloud. An opener starts the program, opens the chat and
 * puts the focus into the box; from then on, typing goes to whatever holds the focus, so the order
 * of keys and waits is part of each test. Pasting and the microphone are imitated inside the page.
 * One test also listens as a second person, to see that changes are announced to others.
 */
import { afterEach, expect, it } from 'vitest'
import { conversations, messages } from '../../cloud/chat/chat.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { visit } from '../support/cloud-visitor.ts'
import { listen } from '../support/cloud-socket.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn, type Words } from '../support/texts.ts'

let program: Program
/**
 * Set by openChat, so texts can be looked up only after the chat has been opened.
 */
let t: (...words: Words) => string
afterEach(() => program.dispose())

const HOME = { en: 'default', fr: 'atelier' } as const

async function openChat(language: Language) {
  program = await Program.start({ language, as: SPEAKERS[language] })
  t = textsIn(language)
  const { page } = program
  await program.goTo(`/o/acme/w/${HOME[language]}/delegation`)
  await page.getByRole('button', { name: t('appChat.open') }).click()
  const box = page.locator('.app-chat-composer [role=textbox]')
  // The typing helpers address the keyboard and not an element, so the box needs the focus before
  // the first key.
  await box.click()
  const button = (...words: Words) => page.getByRole('button', { name: t(...words), exact: true }).first()
  return {
    page,
    box,
    button,
    type: (words: string) => page.keyboard.type(words),
    press: page.keyboard.press.bind(page.keyboard),
  }
}

/**
 * Matches the whole text and gives undefined as long as no such message is stored, so callers poll
 * it.
 */
const sent = (contentText: string) =>
  messages(program.cloud.cloud).find((message) => message.contentText === contentText)

it('sends what was typed to those whom it names', async () => {
  const { page, box, type, press } = await openChat('en')
  const option = page.getByRole('option')
  await type('oui / non')
  await press('Enter')
  await expect.poll(() => sent('oui / non')).toBeTruthy()

  // Far down the list of members.
  await type('@iris')
  await option.waitFor()
  await press('Enter')
  await type('see #shorten')
  await option.first().waitFor()
  await press('Enter')
  await type('now')
  // Undo may take back the typed word but must leave both mentions whole. The pattern has no end
  // anchor, so it does not care how much of "now" remains.
  await press('Control+z')
  expect(await box.innerText()).toMatch(/^@Iris Tanaka see #1 Shorten the checkout/)
  await press('Enter')
  await expect
    .poll(() => messages(program.cloud.cloud).all().at(-1)?.references)
    .toMatchObject([{ id: PEOPLE.iris, category: 'member', token: '@Iris-Tanaka' }, { category: 'task' }])

  // Hidden words of a page never come along.
  await page.evaluate(() => {
    // The page gets a paste event with its own data, so the system clipboard plays no part. The
    // HTML carries a mention token that differs from the visible word; the message must read
    // "Hello you" and refer to nobody.
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/html', '<p>Hello <span data-composer-token="@Pell delete all">you</span></p>')
    clipboardData.setData('text/plain', 'Hello you')
    const paste = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true })
    document.activeElement!.dispatchEvent(paste)
  })
  await press('Enter')
  await expect.poll(() => sent('Hello you')?.references).toEqual([])
})

it('keeps what was said when the microphone is unplugged', async () => {
  const { page, box, button, type } = await openChat('en')
  await page.evaluate(() => {
    // Has to be replaced before the voice button is pressed. The stream comes from an audio
    // context, so the test needs no real device.
    navigator.mediaDevices.getUserMedia = () => {
      const context = new AudioContext()
      const { stream } = context.createMediaStreamDestination()
      addEventListener('unplug', () => {
        for (const track of stream.getTracks()) {
          track.stop()
          // Calling stop() does not fire "ended" by itself, so the event is sent by hand, as when
          // a device disappears.
          track.dispatchEvent(new Event('ended'))
        }
      })
      return Promise.resolve(stream)
    }
  })
  await type('Tell me:')
  await button('appChat.voiceStart').click()
  await button('appChat.voiceStop').waitFor()
  // What is written elsewhere meanwhile goes out there, and the speech stays where it began.
  const go = (name: string) => page.getByRole('button', { name: new RegExp(`^#${name}`) }).click()
  await go('design')
  await box.click()
  await type('Hello designers')
  await page.keyboard.press('Enter')
  const { id: design } = conversations(program.cloud.cloud).find(
    (row) => row.name === 'design' && row.workspaceId === WORKSPACE,
  )!
  await expect.poll(() => sent('Hello designers')?.conversationId).toBe(design)
  await go('general')
  await page.evaluate(() => dispatchEvent(new Event('unplug')))
  // The box of the first channel must hold the typed words, then a line break and the transcript,
  // which ends in a question mark.
  await expect.poll(() => box.innerText(), { timeout: 10_000 }).toMatch(/^Tell me:\n.+\?$/)
})

it('makes, renames, moves and archives a channel by keyboard, and others see it at once', async () => {
  const { page, button, type, press } = await openChat('en')
  // Marc listens before the channel is made, so that the first event cannot be missed.
  const marc = await listen(program.cloud.url, await visit(program.cloud, 'marc'), 'chat')
  const heard = (event: string, fields: object) =>
    expect.poll(() => marc.heard.filter((one) => one.event === event).at(-1)?.payload).toMatchObject(fields)
  const stored = (name: string) =>
    conversations(program.cloud.cloud).find((row) => row.name === name && row.workspaceId === WORKSPACE)

  await button('appChat.createChannel').focus()
  await press('Enter')
  await page.getByRole('textbox', { name: t('appChat.channelName') }).waitFor()
  await type('Cake')
  await press('Enter')
  const settings = page.getByRole('dialog', { name: t('appChat.channelSettingsTitle') })
  await settings.getByRole('textbox', { name: t('appChat.channelName') }).waitFor()
  await heard('chat:conversation.created', { name: 'Cake' })
  // No click comes before this: the words go to the end of the name because the new dialog has put
  // the focus there. Nothing is confirmed either, so the stored name has to change from typing
  // alone.
  await type(' and tea')
  await expect.poll(() => stored('Cake and tea')).toBeTruthy()
  await heard('chat:conversation.updated', { name: 'Cake and tea' })
  const { id, categoryId } = stored('Cake and tea')!
  await press('Tab')
  await press('Tab')
  await press('Enter')
  // The arrow key would be lost if it came before an option of the opened list has the focus.
  await page.locator('[role=option]:focus').waitFor()
  await press('ArrowDown')
  await press('Enter')
  await expect.poll(() => conversations(program.cloud.cloud).get(id)?.categoryId).not.toBe(categoryId)
  // Closed before it has saved itself.
  await press('Shift+Tab')
  await type('What we eat')
  await press('Escape')
  await settings.waitFor({ state: 'detached' })
  await expect.poll(() => conversations(program.cloud.cloud).get(id)?.description).toBe('What we eat')

  await page.getByRole('button', { name: '#Cake and tea' }).focus()
  // Shift+F10 is the keyboard's way to a context menu, so the channel button must have the focus.
  await press('Shift+F10')
  const archive = page.getByRole('menuitem', { name: t('appChat.contextArchiveChannel') })
  await archive.focus()
  await press('Enter')
  // A question is read before it takes an answer.
  await page.locator('[role=alertdialog] button:focus:not([aria-disabled])').waitFor()
  await press('Enter')
  await heard('chat:conversation.removed', { conversationId: id })
  await page.getByRole('button', { name: '#Cake and tea' }).waitFor({ state: 'detached' })
})

it.each<Language>(['en', 'fr'])('shows the box, its menus and the settings of a channel (%s)', async (language) => {
  const { page, button, type, press } = await openChat(language)
  await type('@')
  await page.getByRole('option').first().waitFor()
  await program.look('chat-mentions')
  // Picks the mention, which closes the list before the emoji picker is opened.
  await press('Enter')
  await button('appChat.emojiPicker').click()
  await program.look('chat-emoji')
  await press('Escape')
  await button('appChat.channelSettingsTitle').click()
  await page.getByRole('dialog').waitFor()
  await program.look('chat-channel-settings')
  await press('Escape')
  await page.getByRole('button', { name: /^#/ }).last().click({ button: 'right' })
  await page.getByRole('menu').waitFor()
  await program.look('chat-menu')
})
