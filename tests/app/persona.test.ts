/*
 * Follows a new account from the sign-in through the set-up into the app, and uses the persona's
 * menu by keyboard on the way. The account is written into the cloud beforehand, with a verified
 * address, so that the form can sign it in at once. At the end the page must hold no element of
 * hers.
 */
import { afterEach, expect, it } from 'vitest'
import { openAccount } from '../../cloud/people/sign-up.ts'
import { hashPassword } from '../../cloud/server/accounts.ts'
import { Program } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

/**
 * Cleared after each disposal, so that when a start fails the hook finds nothing to dispose of.
 */
let program: Program | undefined
afterEach(async () => {
  await program?.dispose()
  program = undefined
})

const SIGN_IN = { email: 'camille@example.test', password: 'a new password' }

it('comes along from the sign-in through the set-up, answers to the keyboard, and leaves nothing behind', async () => {
  program = await Program.start()
  const { page, cloud } = program
  const passwordHash = hashPassword(SIGN_IN.password)
  openAccount(cloud.cloud, { ...SIGN_IN, name: 'Camille Roux', language: 'en', passwordHash, emailVerified: true })
  const say = textsIn('en')
  /** Opens her menu as somebody without a mouse does. */
  const choose = async (item: string) => {
    const menu = page.getByRole('button', { name: say('pell.fairy.menu.open') })
    await menu.waitFor()
    // The focus is checked before each Tab, and the loop gives up when stops reaches 41, that is
    // after 41 presses without arriving at the button.
    for (let stops = 0; !(await menu.evaluate((button) => button === document.activeElement)); stops++) {
      if (stops > 40) throw new Error('The keyboard does not reach her.')
      await page.keyboard.press('Tab')
    }
    await page.keyboard.press('Enter')
    // Evaluating waits for the menu item to exist, so the first check also covers the time the
    // menu takes to open.
    while (!(await page.getByRole('menuitem', { name: item }).evaluate((it) => it === document.activeElement)))
      await page.keyboard.press('ArrowDown')
    await page.keyboard.press('Enter')
  }

  // The browser of the tests asks for rest.
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await choose(say('pell.fairy.menu.explain'))
  await page.getByText(/^The browser button uses/).waitFor()
  await program.look('persona-sign-in')
  await page.getByLabel(say('auth.login.email')).fill(SIGN_IN.email)
  await page.getByLabel(say('auth.login.password')).fill(SIGN_IN.password)
  await page.keyboard.press('Enter')

  const at = (step: string) => page.locator(`[data-onboarding-step=${step}]`).waitFor()
  await at('brief')
  await choose(say('onboarding.setup.skipStep'))
  await at('business_domain')
  await page.getByRole('button', { name: 'Software' }).click()
  await page.getByRole('button', { name: say('onboarding.setup.next'), exact: true }).click()
  // Waits for the status to be attached rather than visible, since a text meant for screen readers
  // may not be seen.
  await page
    .getByRole('status')
    .filter({ hasText: say('pell.fairy.status.waiting') })
    .waitFor({ state: 'attached' })
  await program.look('persona-set-up')
  await page.getByRole('button', { name: say('onboarding.setup.apply'), exact: true }).click()
  await page.getByRole('button', { name: say('onboarding.setup.enterApp') }).click()
  // Must come before the count, which reads the page once and would still find her while she is
  // leaving.
  await page.locator('.pell-scene').waitFor({ state: 'detached' })
  expect(await page.locator('[class^=pell-], [data-pell-menu]').count()).toBe(0)
}, 120_000)
