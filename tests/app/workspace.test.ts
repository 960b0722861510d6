/*
 * Runs the program against a cloud that the tests can reach into, and checks on the page what a
 * person would then see: a session that ends, a cloud that refuses or hangs, a slow start, a visit
 * in a plain browser. The tests share the variable `program`, which is filled by `beforeEach` or
 * by the test itself and disposed of after each test. Faults are set on the cloud first, then the
 * page is opened or left to notice.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { sessions } from '../../cloud/server/accounts.ts'
import { openInBrowser } from '../support/browser.ts'
import { Program } from '../support/program.ts'
import { signInByForm } from '../support/sign-in.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
const say = textsIn('en')
afterEach(() => program.dispose())

/**
 * The address lives in the hash, and only its first sign is cut off: `#/o/acme?note=x#y` gives
 * `/o/acme?note=x#y`, with the second `#` kept.
 */
const address = () => program.page.evaluate(() => location.hash.slice(1))

describe('the open workspace', () => {
  beforeEach(async () => {
    program = await Program.start({ as: 'ada' })
  })

  it('gives way to the sign-in within 5 s when the cloud ends the session, and comes back', async () => {
    await program.goTo('/o/acme/w/default/team?note=x#y')
    await program.page.getByText(say('team.subtitle')).waitFor()
    const { cloud } = program.cloud
    // The sessions go before the connection is dropped, so whatever the page sends after the drop
    // finds none.
    for (const { id } of sessions(cloud).all()) sessions(cloud).remove(id)
    cloud.realtime.drop()

    const email = program.page.getByLabel(say('auth.login.email'))
    await email.waitFor({ timeout: 5000 })
    await expect.poll(() => email.inputValue()).toBe('ada@acme.test')
    await program.page.getByText(say('auth.login.sessionExpired')).waitFor()
    await program.look('session-expired')
    await signInByForm(program.page)
    await expect.poll(address).toBe('/o/acme/w/default/team?note=x#y')
  })

  it('waits for a cloud that is down, and shows the page before one that never answers', async () => {
    await program.quit()
    const { faults } = program.cloud.cloud
    // With `Infinity` the fault holds until `clear`, so the error stays until the test itself lets
    // the cloud answer.
    faults.add({ kind: 'refuse', status: 503, times: Infinity })
    const page = await program.open()
    await page.getByText(say('rootResolver.errorTitle')).waitFor()
    await program.look('cloud-down')
    faults.clear()
    await page.getByRole('button', { name: say('common.retry') }).click()
    await page.getByText('Studio', { exact: true }).waitFor()

    await program.quit()
    faults.add({ kind: 'hang', times: Infinity })
    await program.open()
    await program.page.getByRole('status').waitFor()
    const firstPaint = await program.page.evaluate(
      () => performance.getEntriesByName('first-contentful-paint')[0]?.startTime,
    )
    // Without a paint entry the value is undefined, and the comparison fails as well.
    expect(firstPaint).toBeLessThan(3000)
  })
})

it('speaks the language of the account from the first picture on', async () => {
  program = await Program.start({ language: 'fr', as: 'ada' })
  // An init script runs before the page's own scripts, but only from the next load on, which is
  // why the page is reloaded.
  await program.page.addInitScript(() => {
    const seen: string[] = []
    Object.assign(window, { seen })
    new MutationObserver(() => {
      const label = document.querySelector('[role=status]')?.getAttribute('aria-label')
      if (label) seen.push(label)
    }).observe(document, { subtree: true, childList: true })
  })
  await program.page.reload()
  await program.page.getByText('Studio', { exact: true }).waitFor()
  const seen = await program.page.evaluate(() => (window as unknown as { seen: string[] }).seen)
  expect(new Set(seen)).toEqual(new Set([say('common.loading')]))
})

it('is a web page too, with paths of its own', async () => {
  program = await Program.start()
  const { page, close } = await openInBrowser(`${program.cloud.webUrl}/o/acme-labs/w/default/team?view=list#c`)
  try {
    await signInByForm(page)
    await page.waitForURL(`${program.cloud.webUrl}/o/acme/w/default/team?view=list#c`)
    // After this the page has to come up from its address without the form being filled in again.
    await page.reload()
    await page.getByText('Studio', { exact: true }).waitFor()
    await expect.poll(() => page.title()).toBe('Team · Studio · Quillon')
  } finally {
    await close()
  }
})
