/*
 * Takes campaigns from the composer to the mails that went out, and connects the accounts that
 * carry them. The tests work in the desktop program, but for the last, which opens the web address
 * in a separate browser. What happened is judged by the cloud's own stores, above all by its sent
 * mails, since the page alone can't tell whether something went out twice. Lost and refused
 * answers are set up before the click they are to hit, and cleared where a later step needs the
 * cloud to answer again.
 */
import { afterEach, expect, it } from 'vitest'
import { announcements } from '../../cloud/people/announcements.ts'
import { campaigns, commsConnections } from '../../cloud/people/campaigns.ts'
import { PEOPLE } from '../../cloud/seed/ids.ts'
import { accounts } from '../../cloud/server/accounts.ts'
import { sentMails } from '../../cloud/server/sent-mails.ts'
import { openInBrowser } from '../support/browser.ts'
import { DesktopTools } from '../support/desktop-tools.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { signInByForm } from '../support/sign-in.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const TAB = '/super-admin?tab=communications'
const AT = '/admin/communications'
const say = textsIn('en')
const name = (key: Parameters<typeof say>[0]) => ({ name: say(key), exact: true })
/** A button of one of the accounts, which says of which. */
const tool = (key: Parameters<typeof say>[0]) => ({ name: new RegExp(`^${say(key)} `) })
/**
 * Matches the subject exactly, so the French mails and the translated ones, whose subject begins
 * with [en], are counted apart.
 */
const mailsAbout = (subject: string) => sentMails(program.cloud.cloud).filter((mail) => mail.subject === subject)

it.each<Language>(['en', 'fr'])(
  'shows the campaigns, the composer and the panels: %s',
  async (language) => {
    program = await Program.start({ language })
    accounts(program.cloud.cloud).get(PEOPLE[SPEAKERS[language]])!.isSuperAdmin = true
    await program.signIn(SPEAKERS[language])
    const { page } = program
    const words = textsIn(language)
    await program.goTo(TAB)
    await page.getByText('Office hours in January').waitFor()
    await program.look('communications')
    const configure = page.getByRole('button', { name: words('admin.communications.connections.configure') })
    for (const [panel, button] of Object.entries({ email: configure.first(), discord: configure.last() })) {
      await button.click()
      await page.getByRole('dialog').waitFor()
      await page.waitForTimeout(700)
      await program.look(`communications-${panel}`, '[role=dialog]')
      await page.keyboard.press('Escape')
      await page.getByRole('dialog').waitFor({ state: 'detached' })
    }
    await page
      .getByRole('button', { name: words('admin.communications.newCampaign') })
      .first()
      .click()
    for (const channel of ['x', 'discord', 'announcement'] as const)
      await page.getByRole('switch', { name: words(`admin.communications.composer.${channel}`), exact: true }).click()
    await program.look('communications-composer')
    await program.goTo(TAB)
    // With `times` at Infinity a repeated request is refused as well, so the page ends at its
    // retry button instead of recovering. The fault is set between opening the tab and the reload,
    // which makes the page load anew under it.
    program.cloud.cloud.faults.add({ kind: 'refuse', status: 500, path: AT, times: Infinity })
    await page.reload()
    await page
      .getByRole('button', { name: words('common.retry') })
      .first()
      .waitFor()
    await program.look('communications-failed')
  },
  120_000,
)

it('sends a campaign once to each, in their language, though every answer is lost', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  await program.goTo(`${TAB}&campaign=new`)
  const field = (key: Parameters<typeof say>[0]) => page.getByLabel(say(key), { exact: true }).first()
  await field('admin.communications.composer.subjectFr').fill('Bonne nouvelle')
  const translate = page.getByRole('button', { name: say('ui.translate.from', { language: 'FR' }) })
  await translate.first().click()
  const subject = field('admin.communications.composer.subject')
  await expect.poll(() => subject.inputValue()).toBe('[en] Bonne nouvelle')

  await page.getByRole('switch', name('admin.communications.composer.announcement')).click()
  const part = page.getByRole('region', name('admin.communications.composer.announcement'))
  await part.getByLabel(say('admin.communications.composer.announcementTitleFr')).fill('Bannière')
  const text = part.getByLabel(say('admin.communications.composer.announcementBodyFr'))
  await text.fill('Avant\nAprès')
  // Position 5 is the end of `Avant`, before the line break. The picture goes in there on a line
  // of its own, and the original break then stands in front of `Après`, which gives the blank line
  // in the expected text.
  await text.evaluate((area: HTMLTextAreaElement) => area.setSelectionRange(5, 5))
  const picture = await page.screenshot({ clip: { x: 0, y: 0, width: 8, height: 8 } })
  const picker = part.locator('input[type=file]').first()
  await picker.setInputFiles({ name: 'a.png', mimeType: 'image/png', buffer: picture })
  await expect.poll(() => text.inputValue()).toMatch(/^Avant\n!\[image\]\(http\S+\)\n\nAprès$/)

  // The POST gets through but its answer is lost, twice. The page has to ask again, and the check
  // for `before + 1` below shows that the repeats made no further campaign.
  cloud.faults.add({ kind: 'lose', method: 'POST', path: `${AT}/campaigns`, times: 2 })
  const before = campaigns(cloud).all().length
  const sendNow = page.getByRole('button', name('admin.communications.composer.sendNow'))
  await sendNow.click()
  // The dialog names what is missing, here the French text of the e-mail, and still lets the
  // campaign go.
  await page.getByRole('alertdialog').getByText('text of the e-mail (French)').waitFor()
  await page.getByRole('alertdialog').getByRole('button', name('admin.communications.composer.sendNow')).click()
  await page.getByText(say('admin.communications.composer.sent')).waitFor()
  await expect.poll(() => campaigns(cloud).all().at(-1)!.status, { timeout: 10_000 }).toBe('sent')
  expect(campaigns(cloud).all()).toHaveLength(before + 1)
  const readers = [...mailsAbout('Bonne nouvelle'), ...mailsAbout('[en] Bonne nouvelle')].map(({ to }) => to)
  // Joins the readers of both languages: a set as large as the list means that nobody got the mail
  // twice, nor once in each language.
  expect(new Set(readers).size).toBe(readers.length)
  expect(mailsAbout('Bonne nouvelle').map(({ to }) => to)).toContain('lea@acme.test')
  expect(mailsAbout('[en] Bonne nouvelle').map(({ to }) => to)).toContain('ada@acme.test')

  // The page was built for a cloud at another address than this one's.
  const address = await page.evaluate(() => document.querySelector<HTMLMetaElement>('[name=quillon-cloud]')!.content)
  const news = announcements(cloud).all().at(-1)!
  for (const words of [news, news.inFrench!]) words.body = words.body.replace(program.cloud.url, address)
  await program.signIn('marc')
  const banner = page.getByRole('status').filter({ hasText: 'Bannière' })
  const shown = banner.locator('img')
  // `naturalWidth` stays 0 for a picture that hasn't loaded or can't be shown, so a number above 0
  // proves more than the element being there.
  await expect.poll(() => shown.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
  await program.goTo(TAB)
  await page.waitForURL((url) => !url.hash.includes('super-admin'))
})

it('keeps what was written, and sends it no second time when nobody knows whether it went out', async () => {
  program = await Program.start({ as: 'ada' })
  const { cloud } = program.cloud
  const draft = campaigns(cloud).find(({ status }) => status === 'draft')!
  await program.goTo(`${TAB}&campaign=${draft.id}`)
  await program.page.getByLabel(say('admin.communications.composer.subject')).fill('Half-written')
  const storage = () => program.page.evaluate(() => JSON.stringify(localStorage))
  await expect.poll(storage).toContain('Half-written')
  await program.goTo('/super-admin?tab=security')
  // The composer must be gone before the storage is read again; otherwise this would not show that
  // leaving it keeps the text.
  await program.page.getByText(say('admin.communications.composer.pageDesc')).waitFor({ state: 'detached' })
  expect(await storage()).toContain('Half-written')
  await program.quit()
  const page = await program.open()
  await page.waitForURL(/#\/o\//)
  expect(await storage()).toContain('Half-written')
  await program.goTo(TAB)
  await page.getByRole('button', name('admin.communications.unsavedContinue')).click()
  await expect
    .poll(() => page.getByLabel(say('admin.communications.composer.subject')).inputValue())
    .toBe('Half-written')

  // The number of readers belongs to the audience that was counted.
  await page.getByRole('button', name('admin.communications.composer.previewAudience')).click()
  const count = page.getByText(/^\d+ people$/)
  await count.waitFor()
  await page.getByLabel(say('admin.communications.composer.activeWithinDays')).fill('5')
  await count.waitFor({ state: 'detached' })

  const send = async () => {
    await page.getByRole('button', name('admin.communications.composer.sendNow')).click()
    await page.getByRole('alertdialog').getByRole('button', name('admin.communications.composer.sendNow')).click()
  }
  cloud.faults.add({ kind: 'lose', path: `${AT}/campaigns/${draft.id}/send` })
  // The lost answer leaves the page unsure, and the refused list keeps it from looking up what
  // became of the campaign. Both are set before `send`, and together they make the case that
  // nobody knows.
  cloud.faults.add({ kind: 'refuse', status: 500, method: 'GET', path: `${AT}/campaigns`, times: Infinity })
  await send()
  await page.getByText(say('api.networkError')).waitFor()
  await expect.poll(() => mailsAbout('Half-written').length, { timeout: 10_000 }).toBeGreaterThan(0)
  // The mails went out though the page shows a network error. This number is the measure: after
  // the second `send`, which reports success, it has to be the same.
  const sent = mailsAbout('Half-written').length
  cloud.faults.clear()
  // The first dialog must be gone, because `send` looks for its second button in whichever dialog
  // is open.
  await page.getByRole('alertdialog').waitFor({ state: 'detached' })
  await send()
  await page.getByText(say('admin.communications.composer.sent')).waitFor()
  expect(mailsAbout('Half-written')).toHaveLength(sent)
})

it('connects a mailbox by its address, and Discord in the browser', async () => {
  const tools = new DesktopTools()
  tools.script('xdg-open', 'true')
  program = await Program.start({ as: 'ada', env: tools.env })
  const { page } = program
  const { cloud } = program.cloud
  // Starts with no account connected, so that `connect.first()` is the mailbox and
  // `connect.last()` is Discord.
  for (const { id } of commsConnections(cloud).all()) commsConnections(cloud).remove(id)
  await program.goTo(TAB)
  const connect = page.getByRole('button', tool('admin.communications.connections.connect'))
  await connect.first().click()
  const panel = page.getByRole('dialog')
  const field = (key: Parameters<typeof say>[0]) => panel.getByLabel(say(key), { exact: true })
  await field('admin.communications.connections.fromEmail').fill('news@gmail.com')
  expect(await field('admin.communications.connections.user').inputValue()).toBe('news@gmail.com')
  await field('admin.communications.connections.password').fill('secret')
  await panel.getByRole('button', name('common.save')).click()
  await panel.waitFor({ state: 'detached' })
  // Host and port were not typed but follow from the domain of the address, gmail.com giving
  // smtp.gmail.com and 587. A list of one also shows that saving made a single connection.
  expect(commsConnections(cloud).all()).toMatchObject([{ host: 'smtp.gmail.com', port: 587, hasPassword: true }])

  await page.getByRole('button', tool('admin.communications.connections.configure')).click()
  // A new host asks for the password again, though one is saved: here it goes from smtp.gmail.com
  // to smtp.acme.test with the password field left alone.
  await field('admin.communications.connections.host').fill('smtp.acme.test')
  await panel.getByRole('button', name('common.save')).click()
  await panel.getByText(say('admin.communications.connections.passwordRequired')).waitFor()
  await panel.getByRole('button', name('common.cancel')).click()
  await panel.waitFor({ state: 'detached' })

  await connect.last().click()
  await expect.poll(() => tools.calls('xdg-open').length, { timeout: 10_000 }).toBe(1)
  // The test plays the browser: it fetches the address that the program wanted to open, and after
  // that the channels can be chosen.
  await fetch(tools.calls('xdg-open')[0]!)
  await panel.getByRole('button', { name: 'releases' }).click()
  await page.getByText(say('admin.communications.connections.discordChannelSaved')).waitFor()
  await page.keyboard.press('Escape')
  await panel.waitFor({ state: 'detached' })
  await page.getByRole('button', tool('admin.communications.connections.test')).last().click()
  await page.getByText(say('admin.communications.connections.testOkDiscord', { channel: 'releases' })).waitFor()
})

it('connects X from a browser in a window of its own, and takes pasted pictures', async () => {
  program = await Program.start({ scenario: 'with-x' })
  const { cloud, webUrl } = program.cloud
  const { page, close } = await openInBrowser(`${webUrl}/login`)
  // `afterEach` ends the program but not this browser, so it is closed here even when a check
  // fails.
  try {
    await signInByForm(page)
    await page.goto(webUrl + TAB)
    // The cloud takes its time: the window is there from the click on.
    cloud.faults.add({ kind: 'delay', delayMs: 1500, method: 'POST', path: `${AT}/connections/x/connect-session` })
    // Listens before the click, because the window opens at once and the event could be missed
    // afterwards.
    const opened = page.context().waitForEvent('page')
    await page.getByRole('button', tool('admin.communications.connections.connect')).click()
    // The address comes with the delayed answer, so a window already there at about:blank was
    // opened by the click itself. Browsers tend to block windows that are opened long after it.
    expect((await opened).url()).toBe('about:blank')
    await page.getByText(say('admin.communications.connections.oauthConnected')).waitFor()
    expect(commsConnections(cloud).find(({ provider }) => provider === 'x')).toMatchObject({ externalName: '@quillon' })

    await page.goto(`${webUrl}${TAB}&campaign=new`)
    const picture = [...(await page.screenshot({ clip: { x: 0, y: 0, width: 8, height: 8 } }))]
    const body = page.getByLabel(say('admin.communications.composer.body'), { exact: true })
    await body.fill('Before after')
    await body.evaluate((area: HTMLTextAreaElement, bytes) => {
      area.setSelectionRange(7, 7)
      const clipboardData = new DataTransfer()
      clipboardData.items.add(new File([new Uint8Array(bytes)], 'a.png', { type: 'image/png' }))
      area.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
    }, picture)
    await body.press('End')
    // Typed without waiting for the picture's address: when it arrives, it mustn't overwrite these
    // words or move them in front of `after`.
    await body.pressSequentially(', and more')
    await expect.poll(() => body.inputValue()).toMatch(/^Before \n?!\[image\]\(http\S+\)\s+after, and more$/)
  } finally {
    await close()
  }
})
