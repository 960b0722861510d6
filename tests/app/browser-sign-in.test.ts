/*
 * Signs the desktop window in by way of the system's browser, once per language. A scripted
 * xdg-open records the address that the program wants opened, and the test opens that address in a
 * browser of its own, where the person logs in and confirms. The scripted tools have to exist
 * before the program starts, because it gets them through its environment. Success shows in the
 * window, which goes on without another click there.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import { openInBrowser } from '../support/browser.ts'
import { DesktopTools } from '../support/desktop-tools.ts'
import { checkAccessibility, takePicture } from '../support/pictures.ts'
import { Program, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
let tools: DesktopTools
afterEach(() => program.dispose())

/** The address that the program has the system's browser open. */
const openedAddress = async () => {
  // The program calls the opener some time after the click, hence the polling. The last call
  // counts, so after several attempts the newest address is used.
  await expect.poll(() => tools.calls('xdg-open').length, { timeout: 10_000 }).toBeGreaterThan(0)
  return tools.calls('xdg-open').at(-1)!
}

/** The main process sends the browser on to the usual address of the local web application: here it is this cloud's. */
const openAsSystemBrowser = async (language: Language) =>
  openInBrowser(await openedAddress(), language, [
    `--host-resolver-rules=MAP localhost:5173 127.0.0.1:${new URL(program.cloud.webUrl!).port}`,
  ])

describe.each<Language>(['en', 'fr'])('in %s', (language) => {
  const say = textsIn(language)
  // Each language has an account of its own, and its address is looked for on the confirming page
  // below.
  const email = language === 'fr' ? 'lea@acme.test' : 'ada@acme.test'
  beforeEach(async () => {
    tools = new DesktopTools()
    // The command does nothing but succeed: no browser opens by itself, and the call stays on
    // record.
    tools.script('xdg-open', 'true')
    program = await Program.start({ language, env: tools.env })
  })

  it('signs the window in from the browser, by the account that the person confirms there', async () => {
    const { page: window } = program
    const offer = window.getByRole('button', { name: say('auth.desktop.continueInBrowser') })
    await offer.click()
    await window.getByText(say('auth.desktop.waitingForBrowser')).waitFor()
    await program.look('browser-sign-in-waiting')
    await window.getByRole('button', { name: say('common.cancel') }).click()
    // Who no longer waits is signed in all the same once the browser is done.
    await offer.waitFor()

    // Nothing was clicked again after the cancelling, so this is still the address from the first
    // attempt.
    const { page, close } = await openAsSystemBrowser(language)
    try {
      await page.getByLabel(say('auth.login.email')).fill(email)
      await page.getByLabel(say('auth.login.password')).fill(SEED_PASSWORD)
      await page.getByRole('button', { name: say('auth.login.submit'), exact: true }).click()
      // The page names the account before it is confirmed. Waiting for it keeps the picture from
      // being taken while the login is still going on.
      await page.getByText(email).waitFor()
      await takePicture(page, `desktop-auth-${language}`)
      await checkAccessibility(page, 'desktop-auth')
      await page.getByRole('button', { name: say('desktopAuth.continue') }).click()
      await page.getByText(say('desktopAuth.connected.title')).waitFor()
      await takePicture(page, `desktop-connected-${language}`)
      await checkAccessibility(page, 'desktop-connected')
    } finally {
      // Runs after a failed step as well, so no browser stays open behind a failing test.
      await close()
    }
    await window.getByText('Studio', { exact: true }).waitFor()
  })
})
