/*
 * Tests the chat panel as a whole: its positions and sizes, reading after a lost connection,
 * pictures, and the list of channels. The opener starts a program on the team screen, opens the
 * chat and waits for the first message and the box before handing out its locators and the cloud.
 * Tests then act in the page, change the cloud's rows or send requests as another person, and
 * check that page and store agree. Faults delay or refuse uploads and approvals to create the
 * moments in between.
 */
import { setTimeout } from 'node:timers/promises'
import { afterEach, expect, it, vi } from 'vitest'
import { conversations, messages, messagesOf, post, tellMessage } from '../../cloud/chat/chat.ts'
import { mediaAssets } from '../../cloud/documents/media.ts'
import { PEOPLE } from '../../cloud/seed/ids.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { visit } from '../support/cloud-visitor.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, textsIn } from '../support/texts.ts'

let program: Program | undefined
afterEach(async () => {
  await program?.dispose()
  // Cleared so that, if the next start fails, afterEach does not dispose of the same program a
  // second time.
  program = undefined
})

const SLUGS = { en: 'default', fr: 'atelier' }
const WS = '/orgs/acme/workspaces/default'

async function openChat(language: Language) {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page, cloud } = program
  const say = textsIn(language)
  const place = `/o/acme/w/${SLUGS[language]}`
  await program.goTo(`${place}/team`)
  await page.getByRole('button', { name: say('appChat.open') }).click()
  const list = page.getByTestId('app-chat-scroll')
  // Matches rows that contain the text, so a caller must pass words that fit no other row if it
  // needs a single one.
  const rowOf = (text: string | RegExp) => list.locator('[data-message]').filter({ hasText: text })
  const box = page.locator('.app-chat-composer [contenteditable=true]')
  // Only the start of the name is fixed, so a label with something after the channel's name is
  // found too.
  const go = (name: string) => page.getByRole('button', { name: new RegExp(`^#${name}`) }).click()
  await list.locator('[data-message]').first().waitFor()
  await box.waitFor()
  // Channel names may occur in several workspaces, so the lookup is tied to the workspace of this
  // language.
  const { workspaceId } = PLACES.find((one) => one.language === language)!
  const conversation = (name: string) =>
    conversations(cloud.cloud).find((row) => row.name === name && row.workspaceId === workspaceId)!
  return { page, cloud: cloud.cloud, url: cloud.url, say, place, list, rowOf, box, go, conversation }
}

it.each(['en', 'fr'] as const)('talks beside, below and over the screens: %s', async (language) => {
  const { page, say, place, list, box, conversation } = await openChat(language)
  const press = (key: Parameters<typeof say>[0]) =>
    page
      .getByRole('button', { name: say(key), exact: true })
      .first()
      .click()
  await program!.look('chat-right')
  await press('appChat.positionBottom')
  await program!.look('chat-bottom')
  await press('appChat.enterFullscreen')
  // Stops 700 pixels above the end. With a content height of 3000 and a window of 800, the end is
  // at 2200 and the list stands at 1500.
  await list.evaluate((element) => (element.scrollTop = element.scrollHeight - element.clientHeight - 700))
  await program!.look('chat-full')
  await page.setViewportSize({ width: 390, height: 800 })
  await program!.look('chat-phone')
  await press('appChat.showNavigation')
  await program!.look('chat-phone-conversations')
  await page.keyboard.press('Escape')
  // Back to a wide window before leaving full screen, since the phone layout was shown within it.
  await page.setViewportSize({ width: 1280, height: 800 })
  await press('appChat.exitFullscreen')
  await press('appChat.positionRight')

  await box.fill('oui / non')
  await page.keyboard.press('Enter')
  await list.getByText('oui / non', { exact: true }).waitFor()

  // Whoever comes by an address stays there when they go on.
  await program!.goTo(`${place}/team?chat=${conversation('support').id}`)
  await page.getByText(say('appChat.emptySpace')).waitFor()
  await program!.look('chat-empty')
  await program!.goTo(`${place}/delegation`)
  // A jump to another conversation could come late. Without the pause, the check below might pass
  // on the screen as it was before the jump.
  await setTimeout(500)
  await page.getByText(say('appChat.emptySpace')).waitFor()
})

it('has every message once after a cut line, and stays where the reader is', async () => {
  const { page, cloud, list, rowOf, say, conversation } = await openChat('en')
  const { id: conversationId } = conversation('general')
  const old = messagesOf(cloud, conversationId)[0]!

  const before = await list.evaluate((element) => element.scrollTop)
  // The oldest message is not on the page. A reaction to it must neither move the reader nor pull
  // that message into the list, which would leave a gap between it and the loaded ones.
  old.reactions = [{ emoji: '🎉', userId: PEOPLE.marc }]
  tellMessage(cloud, conversations(cloud).get(conversationId)!, old, 'chat:reaction.updated')
  // Nothing is supposed to happen, so there is nothing to wait for except time.
  await setTimeout(500)
  expect(await list.evaluate((element) => element.scrollTop)).toBe(before)
  expect(await list.locator(`[data-message="${old.id}"]`).count()).toBe(0)

  cloud.realtime.drop()
  // Nothing is awaited between the cut and the last post, so this process cannot take a new
  // connection halfway through. The page has to fetch what it missed after reconnecting.
  for (let at = 0; at < 200; at++)
    post(cloud, { conversationId, senderUserId: PEOPLE.marc, contentText: `While you were away ${at}.` })
  await rowOf('While you were away 199.').waitFor()
  // Maps each text to the number of rows that showed it when it was last seen. The list is read
  // upwards, one window height at a time, until message 0 has turned up.
  const said = new Map<string, number>()
  while (!said.has('While you were away 0.')) {
    // Only what is near the window is there to be read.
    for (const text of await rowOf('While you were away').locator('p').allTextContents())
      if (text.startsWith('While')) said.set(text, await rowOf(text).count())
    const isAtStart = await list.evaluate((element) => {
      element.scrollTop -= element.clientHeight
      return element.scrollTop === 0
    })
    // At the top the list cannot scroll further, so older messages are asked for before the next
    // round.
    if (isAtStart) await page.getByRole('button', { name: say('appChat.loadOlder') }).click()
    await setTimeout(100)
  }
  const all = Array.from({ length: 200 }, (_, at) => [`While you were away ${at}.`, 1])
  // A lost message would be missing as a key, and a doubled one would have 2 as its value; either
  // makes the comparison fail.
  expect(Object.fromEntries(said)).toEqual(Object.fromEntries(all))
})

it('sends pictures where they were pasted, or gives them back there', async () => {
  const { page, cloud, box, go, rowOf, conversation } = await openChat('en')
  // Draws a small picture in the page and pastes it as two files. The evaluation resolves after
  // the event was dispatched, so the Enter that follows comes after the paste.
  const paste = () =>
    box.evaluate(async (element) => {
      const canvas = new OffscreenCanvas(40, 30)
      canvas.getContext('2d')!.fillRect(0, 0, 20, 20)
      const clipboardData = new DataTransfer()
      for (const name of ['one.png', 'two.png'])
        clipboardData.items.add(new File([await canvas.convertToBlob()], name, { type: 'image/png' }))
      element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
    })
  const send = async (text: string) => {
    await box.fill(text)
    await paste()
    await page.keyboard.press('Enter')
  }
  // Two delays for two pictures. The uploads are still under way when the reader changes to the
  // other channel.
  cloud.faults.add({ kind: 'delay', delayMs: 800, path: `${WS}/chat/attachments`, method: 'POST', times: 2 })
  await send('Two pictures')
  await go('design')
  const sent = await vi.waitFor(() => {
    const found = messages(cloud).find(({ contentText }) => contentText === 'Two pictures')
    expect(found).toBeDefined()
    return found!
  }, 10_000)
  // The message belongs to the channel where it was written, although another one is open by the
  // time it is stored.
  expect(sent.conversationId).toBe(conversation('general').id)
  expect(sent.attachmentIds).toHaveLength(2)

  // The reader is in "design" now. The refused message has to come back into the box of that
  // channel, so the box of "general" is checked first and must not contain it.
  cloud.faults.add({ kind: 'refuse', path: `${WS}/chat/attachments`, method: 'POST' })
  await send('Two more')
  await go('general')
  await rowOf('Two pictures').waitFor()
  expect(await box.textContent()).not.toContain('Two more')
  await go('design')
  await vi.waitFor(async () => expect(await box.textContent()).toContain('Two more'), 10_000)
  // Skips alert regions that are present but empty.
  await page.getByRole('alert').filter({ hasText: /./ }).first().waitFor()
  // Sends again without typing or pasting. The two attachments expected below show that the
  // pictures were given back along with the text.
  await box.press('Enter')
  await rowOf('Two more').waitFor()
  await vi.waitFor(
    () => expect(messages(cloud).find(({ contentText }) => contentText === 'Two more')?.attachmentIds).toHaveLength(2),
    10_000,
  )
})

it('follows what another window does to the channels', async () => {
  const { page, url, conversation } = await openChat('en')
  // Lea sends her requests to the same cloud without a page, so the list in the open page can
  // change only through what it is told.
  const lea = await visit({ url }, 'lea')
  const nav = page.getByRole('navigation', { name: textIn('en', 'appChat.spacesAria') })
  const people = { participantUserIds: [PEOPLE.ada] }
  // Ada is named as a participant, as she is the one whose list must show the new channel.
  const { id } = (await lea('POST', `${WS}/chat/conversations`, { type: 'channel', name: 'autumn', ...people })).body
  await nav.getByRole('button', { name: '#autumn' }).waitFor()
  // Renames and regroups in one request. The button is then sought inside the group's section, so
  // the new name in the old place would not do.
  await lea('PATCH', `${WS}/chat/conversations/${id}`, {
    name: 'winter',
    categoryId: conversation('general').categoryId,
  })
  await nav.locator('section', { hasText: 'Projects' }).getByRole('button', { name: '#winter' }).waitFor()
  await lea('PATCH', `${WS}/chat/conversations/${id}`, { archived: true })
  await nav.getByRole('button', { name: '#winter' }).waitFor({ state: 'detached' })
})

it('shows the picture that was approved, and files it under a card', async () => {
  const { page, cloud, rowOf, say } = await openChat('en')
  const row = rowOf('Shall I draw a banner')
  const proposals = `${WS}/agent-runtime/proposals`
  // Holds the approval back for 1.5 seconds, long enough for the text about the pending picture to
  // be seen.
  cloud.faults.add({ kind: 'delay', delayMs: 1500, path: proposals, method: 'POST' })
  await row.getByRole('button', { name: say('approval.approve') }).click()
  await row.getByText(say('appChat.generatedImagePendingTitle')).waitFor()
  await row.getByRole('button', { name: say('appChat.generatedImageMove') }).click()
  const dialog = page.getByRole('dialog', { name: say('appChat.generatedImageMoveTitle') })
  await dialog.getByRole('button', { name: say('appChat.generatedImageMoveCard') }).click()
  await page.getByRole('option', { name: 'Shorten the checkout' }).click()
  await program!.look('chat-move-picture')
  await dialog.getByRole('button', { name: say('appChat.generatedImageMoveSave') }).click()
  await dialog.waitFor({ state: 'detached' })
  await program!.look('chat-picture')
  const picture = messages(cloud).find(({ contentText }) => contentText?.startsWith('Shall I draw a banner'))!
  const [{ id }] = picture.contentJson!['generatedMediaAssets'] as [{ id: string }]
  // Choosing a card must set the project too. The test asks for both to be filled, not for
  // particular values.
  expect(mediaAssets(cloud).get(id)).toMatchObject({ cardId: expect.any(String), projectId: expect.any(String) })
})

it('drags a channel into another group', async () => {
  const { page, say, conversation } = await openChat('en')
  const nav = page.getByRole('navigation', { name: say('appChat.spacesAria') })
  // Both places are measured before the mouse goes down, because the list may shift during the
  // drag.
  const from = (await nav.getByRole('button', { name: /^#support/ }).boundingBox())!
  const to = (await nav.getByRole('button', { name: /^#lunch/ }).boundingBox())!
  await page.mouse.move(from.x + 40, from.y + 10)
  await page.mouse.down()
  // Moves 20 pixels in four steps before heading for the target. One jump would give the page a
  // single move event, whereas a drag is recognised from a movement.
  await page.mouse.move(from.x + 40, from.y + 30, { steps: 4 })
  await page.mouse.move(to.x + 40, to.y + 10, { steps: 8 })
  await page.mouse.up()
  // The store is checked first and the page after it: the channel must take on the group of
  // "lunch" and also be drawn in that section.
  await expect.poll(() => conversation('support').categoryId).toBe(conversation('lunch').categoryId)
  await nav
    .locator('section', { hasText: 'Around it' })
    .getByRole('button', { name: /^#support/ })
    .waitFor()
})
