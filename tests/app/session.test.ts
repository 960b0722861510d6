/*
 * Covers the life of a session: signing in with a password and a second factor, keeping it over a
 * restart, replacing it through the browser, and losing it. Calls go through the bridge that the
 * page sees on window.quillon, while the test's own requests play the browser. The cloud's session
 * store and fault list let it compare a cloud that fails with one that has truly ended the
 * session.
 */
import { readFileSync, statSync } from 'node:fs'
import { afterEach, expect, it, vi } from 'vitest'
import { sessions } from '../../cloud/server/accounts.ts'
import { SEED_PASSWORD, SEED_TOTP_SECRET } from '../../cloud/seed/ids.ts'
import { totp } from '../../cloud/people/totp.ts'
import { DesktopTools } from '../support/desktop-tools.ts'
import { Program } from '../support/program.ts'
import { textIn } from '../support/texts.ts'

let program: Program | undefined
// Reset as well as disposed of, so a test whose start fails does not dispose of the previous
// program again.
afterEach(async () => {
  await program?.dispose()
  program = undefined
})

const login = (email: string) =>
  program!.page.evaluate(
    ([name, password]) => window.quillon!.session.login({ email: name!, password: password! }),
    [email, SEED_PASSWORD],
  )
const getSession = () => program!.page.evaluate(() => window.quillon!.session.get())
const signInPage = () => program!.page.getByLabel(textIn('en', 'auth.login.password')).first()

it('signs in with a second factor, stays signed in over a restart, and signs another account in by the browser', async () => {
  const tools = new DesktopTools()
  tools.script('xdg-open', 'true')
  program = await Program.start({ env: tools.env })
  const complete = (code: string) =>
    program!.page.evaluate((input) => window.quillon!.session.complete2fa({ code: input }), code)
  const waiting = { user: null, pendingTwoFactor: { email: 'iris@acme.test' } }
  expect(await login('iris@acme.test')).toMatchObject(waiting)
  // A wrong code is rejected but keeps the sign-in waiting, so the right code can follow without
  // the password.
  await expect(complete('000000')).rejects.toThrow()
  expect(await getSession()).toMatchObject(waiting)
  expect(await complete(totp(SEED_TOTP_SECRET))).toMatchObject({ user: { email: 'iris@acme.test' } })

  await program.quit()
  await program.open()
  expect(await getSession()).toMatchObject({ user: { email: 'iris@acme.test' }, connection: { phase: 'connected' } })
  const file = program.dataFile('cloud-session.v1.json')
  // The mask drops the file type bits; what remains must be read and write for the owner alone.
  expect(statSync(file).mode & 0o777).toBe(0o600)
  const payload = Buffer.from((JSON.parse(readFileSync(file, 'utf8')) as { payload: string }).payload, 'base64')
  const [{ id: token } = { id: '' }] = sessions(program.cloud.cloud).all()
  // Even after undoing the base64, neither the address nor the session's id may be readable in the
  // file.
  expect([payload.includes('iris@'), payload.includes(token)]).toEqual([false, false])

  // Not awaited yet, because it settles only after the callback has been visited further down.
  const signedIn = program.page.evaluate(() => window.quillon!.session.browserLogin())
  // Rejecting makes waitFor try again until the scripted xdg-open has been called; its first
  // recorded call is the address to visit.
  const start = await vi.waitFor(
    () => tools.calls('xdg-open')[0] ?? Promise.reject(new Error('no browser yet')),
    10_000,
  )
  // The browser of a person who is signed in there and confirms.
  const reply = await fetch(`${program.cloud.url}/auth/login`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ email: 'lea@acme.test', password: SEED_PASSWORD }),
  })
  // Only the name=value part before the first semicolon is sent back; the rest of the header is
  // attributes meant for the browser.
  const headers = { cookie: reply.headers.get('set-cookie')!.split(';')[0]! }
  // Redirects are not followed, so that each Location header can be read and visited as a step of
  // its own.
  const visit = async (url: string) =>
    (await fetch(url, { headers, redirect: 'manual' })).headers.get('location') ?? 'nowhere'
  await visit(start)
  const callback = await visit(start)
  expect(await visit(callback)).toBe('http://localhost:5173/desktop-connected')
  expect(await signedIn).toMatchObject({ user: { email: 'lea@acme.test' } })
  // The callback serves one sign-in; afterwards nothing answers there, and fetch rejects when it
  // cannot connect.
  await expect(fetch(callback)).rejects.toThrow()
})

it('shows the signed-in user while the cloud fails or is silent, and the sign-in once the cloud refuses', async () => {
  program = await Program.start()
  await login('ada@acme.test')
  const { faults } = program.cloud.cloud
  // A cloud that answers 503 and one that never answers must look alike: the user stays known, the
  // phase is offline, and no password field appears within the ten seconds.
  for (const kind of ['refuse', 'hang'] as const) {
    faults.clear()
    faults.add({ path: '/auth/me', kind, status: 503, times: 1000 })
    const before = performance.now()
    await program.page.reload()
    expect(await getSession()).toMatchObject({ user: { email: 'ada@acme.test' }, connection: { phase: 'offline' } })
    expect(performance.now() - before).toBeLessThan(10_000)
    expect(await signInPage().count()).toBe(0)
  }
  faults.clear()
  // Removing the sessions makes the cloud refuse for real, and only then does the sign-in page
  // come back.
  for (const { id } of sessions(program.cloud.cloud).all()) sessions(program.cloud.cloud).remove(id)
  await program.page.reload()
  await signInPage().waitFor()
})
