/*
 * Drives the account pages of the web build in a browser, against one cloud that is started once
 * for all tests here. Before a test, `begin` posts the `workspace` scenario and opens `/login`,
 * which replaces the shared `page` and `close`; the cloud itself stays until the end. The journeys
 * go back and forth between the page and the mails the cloud has recorded, whose links open in the
 * same page. The grouped journeys run in both languages, while the last test runs in English alone
 * and also records what the page posts.
 */
import path from 'node:path'
import type { Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, inject, it } from 'vitest'
import { sentMails } from '../../cloud/server/sent-mails.ts'
import { SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import { startCloud, type RunningCloud } from '../../cloud/server/server.ts'
import { visit } from '../support/cloud-visitor.ts'
import { openInBrowser } from '../support/browser.ts'
import { checkAccessibility, takePicture } from '../support/pictures.ts'
import type { Language } from '../support/program.ts'
import { textIn, textsIn } from '../support/texts.ts'

let cloud: RunningCloud
let page: Page
let close: () => Promise<void>

// The folder comes from Vitest's `inject`, so the setup of the run has to provide `build`, with
// the web pages in its `web` folder.
beforeAll(async () => {
  cloud = await startCloud({ webRoot: path.join(inject('build'), 'web') })
})
afterAll(() => cloud.close())
/**
 * The scenario is posted and awaited before the browser opens, so the very first load of `/login`
 * already meets that state.
 */
async function begin(language: Language) {
  await visit(cloud).then((send) => send('POST', '/__control/scenario', { name: 'workspace' }))
  ;({ page, close } = await openInBrowser(`${cloud.webUrl}/login`, language))
}
afterEach(() => close())

const open = (address: string) => page.goto(cloud.webUrl + address)
/**
 * Only the path is compared, so a query or hash doesn't matter: `/settings#securite` counts as
 * `/settings`.
 */
const isAt = (pathname: string) => page.waitForURL((url) => url.pathname === pathname)
const press = (name: string) => page.getByRole('main').getByRole('button', { name, exact: true }).click()
const follow = (name: string) => page.getByRole('main').getByRole('link', { name, exact: true }).click()

/** The page moves on by itself after a while: here it waits for the word, so that it can be looked at. */
async function holdMovingOn() {
  // This replaces the timer of the document that is open now. Loading another page drops it, so it
  // has to be called after the last `open` and before the press that starts the timer.
  await page.evaluate(() => {
    const wait = window.setTimeout
    // Only a delay of exactly 2500 ms is held: its callback then waits for the `move-on` event. A
    // timer of 300 ms, say, goes to the browser's own function as usual. If the page's delay
    // changes, this number must change with it.
    const held = (run: () => void, ms?: number) => (ms === 2500 ? (addEventListener('move-on', run), 0) : wait(run, ms))
    window.setTimeout = held as typeof window.setTimeout
  })
  return () => page.evaluate(() => dispatchEvent(new Event('move-on')))
}

/** Opens the newest mail that somebody got about a page. */
const openMail = (to: string, about: string) =>
  page.goto(
    sentMails(cloud.cloud)
      .filter((mail) => mail.to === to && mail.link.includes(about))
      .at(-1)!.link,
  )

describe.each<Language>(['en', 'fr'])('in %s, in a browser', (language) => {
  const say = textsIn(language)
  // Waiting for the main heading keeps the picture from showing a page that is still empty.
  const look = async (name: string) => {
    await page.getByRole('heading', { level: 1 }).waitFor()
    await takePicture(page, `${name}-${language}`)
    await checkAccessibility(page, name)
  }
  const signIn = async (email: string, password = SEED_PASSWORD) => {
    await page.getByLabel(say('auth.login.email')).fill(email)
    await page.getByLabel(say('auth.login.password')).fill(password)
    await press(say('auth.login.submit'))
  }
  beforeEach(() => begin(language))

  it('creates an account from an invitation, confirms the e-mail and joins the workspace', async () => {
    await open('/invite/camille-en')
    await look('invitation')
    await follow(say('invite.createAccount'))
    await page.getByLabel(say('auth.register.email')).fill('camille@example.test')
    await page.getByLabel(say('auth.register.name')).fill('Camille Roux')
    await page.getByLabel(say('auth.register.password')).fill('a new password')
    await page.getByRole('checkbox').check()
    await look('register')
    await press(say('auth.register.submit'))
    // The button shows that registering is over and has led back to the invitation. `openMail`
    // reads the list of mails once, without waiting, and would fail on a mail not yet sent.
    await page.getByRole('button', { name: say('invite.joinWorkspace') }).waitFor()

    await openMail('camille@example.test', '/verify-email')
    await page.getByText(say('auth.verifyEmail.successTitle')).waitFor()
    await look('verify-email')
    // The link in the mail has led away from the invitation, so it is opened again to join.
    await open('/invite/camille-en')
    await page.getByRole('button', { name: say('invite.joinWorkspace') }).waitFor()
    const moveOn = await holdMovingOn()
    await press(say('invite.joinWorkspace'))
    await page.getByText(say('invite.redirecting')).waitFor()
    await look('invitation-accepted')
    await moveOn()
    await isAt('/o/acme/w/default')
  })

  it('chooses a new password and signs in with it, and reads there that another one is set', async () => {
    // The wish to reach `/settings` has to survive the forgotten password, the mail and the new
    // password: the sign-in at the end of that path must still land there.
    await open('/login?redirect=/settings')
    await follow(say('auth.login.forgotPassword'))
    await page.getByLabel(say('auth.forgotPassword.email')).fill('lea@acme.test')
    await look('forgot-password')
    await press(say('auth.forgotPassword.submit'))
    await page.getByText(say('auth.forgotPassword.successTitle')).waitFor()

    await openMail('lea@acme.test', '/reset-password')
    await page.getByLabel(say('auth.resetPassword.newPassword')).fill('a new password')
    await page.getByLabel(say('auth.resetPassword.confirmPassword')).fill('a new password')
    await look('reset-password')
    await press(say('auth.resetPassword.submit'))
    await isAt('/login')
    // The old password must be refused first. Otherwise the sign-in after it would not prove that
    // the password was replaced.
    await signIn('lea@acme.test', SEED_PASSWORD)
    await page.getByRole('alert').waitFor()
    await signIn('lea@acme.test', 'a new password')
    await isAt('/settings')

    // She reads French, whatever the sign-in page spoke.
    const hers = textsIn('fr')
    await open('/settings#securite')
    await page.getByLabel(hers('settings.currentPassword'), { exact: true }).fill('a new password')
    await page.getByLabel(hers('settings.newPassword'), { exact: true }).fill('another password')
    await page.getByLabel(hers('settings.confirmNewPassword'), { exact: true }).fill('another password')
    await press(hers('settings.changePassword'))
    // Changing the password in the settings ends at the sign-in page, which must say why in her
    // language.
    await isAt('/login')
    await page.getByText(hers('settings.passwordChanged')).waitFor()
  })

  it('lets an outside program in, and ends the news by e-mail', async () => {
    await open('/oauth/authorize?request=consent-open')
    // The account is chosen to match the language of the run, since the texts after signing in
    // follow the person.
    await signIn(language === 'fr' ? 'lea@acme.test' : 'ada@acme.test')
    await page.getByText(say('mcpOAuth.rights.title'), { exact: true }).waitFor()
    await look('consent')
    await press(say('mcpOAuth.action.approve'))
    await page.getByText('The program has access now.').waitFor()

    await open('/unsubscribe?token=news-user-ada')
    await look('unsubscribe')
    await press(say('unsubscribe.confirm'))
    await page.getByText(say('unsubscribe.success')).waitFor()

    const other = language === 'en' ? 'fr' : 'en'
    // Switching the language must keep the result on the page: the same success is expected in the
    // other language, without confirming again.
    await press(other.toUpperCase())
    await page.getByText(textIn(other, 'unsubscribe.success')).waitFor()
    await page.getByRole('button', { name: other.toUpperCase(), pressed: true }).waitFor()
  })
})

it('lets no crafted link lead elsewhere, nor an invitation do anything but join', async () => {
  await begin('en')
  const say = textsIn('en')
  const asked: string[] = []
  // Listening starts before the invitation opens, so no request is missed. The posts of the
  // sign-in land here too and are filtered out below.
  page.on('request', (request) => {
    if (request.method() === 'POST') asked.push(new URL(request.url()).pathname)
  })
  const signIn = async () => {
    await page.getByLabel(say('auth.login.email')).fill('ada@acme.test')
    await page.getByLabel(say('auth.login.password')).fill(SEED_PASSWORD)
    await press(say('auth.login.submit'))
  }
  // `%2F` is an encoded slash and `%3F` an encoded question mark. If the page decoded the token
  // while building its request, the path would climb out of `/invitations/` and the rest would
  // turn into a query.
  const token = '..%2Forgs%2Facme%2Ftool-calls%2F1%2Fapprove%3Fx%3D'
  await open(`/invite/${token}`)
  await follow(say('invite.signIn'))
  await signIn()
  await press(say('invite.joinWorkspace'))
  await page.getByText(say('invite.notFoundHint')).waitFor()
  // Exactly one such request may exist, with the token still encoded in it.
  expect(asked.filter((pathname) => /invitations|orgs/.test(pathname))).toEqual([`/invitations/${token}/accept`])

  // All three begin with a slash like a path of the app, yet a browser can read them as another
  // host: `//` starts a host, `/./` shrinks to `/`, and a backslash counts as a slash.
  for (const elsewhere of ['//elsewhere.test/x', '/.//elsewhere.test/x', String.raw`/\elsewhere.test/x`]) {
    // Without clearing both, the session of the round before could skip the sign-in form.
    await page.context().clearCookies()
    await page.evaluate(() => localStorage.clear())
    await open(`/login?redirect=${encodeURIComponent(elsewhere)}`)
    await signIn()
    await isAt('/o/acme/w/default')
  }
})
