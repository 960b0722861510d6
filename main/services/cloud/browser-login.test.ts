/*
 * Drives the browser sign-in against real loopback servers, with a function in place of the system
 * browser. The helper begin starts an attempt and hands that function the start address together
 * with the callback, whose state is already filled in, so a test decides what else the callback
 * carries. The first tests need no cloud, since the API address there just goes into a link. The
 * last group starts the local cloud and goes through the whole connection service.
 */
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { PEOPLE, SEED_PASSWORD } from '../../../cloud/seed/ids.ts'
import { startCloud, type RunningCloud } from '../../../cloud/server/server.ts'
import { connectTo } from '../../../tests/support/cloud-connection.ts'
import { BrowserLoginService } from './browser-login.ts'

/**
 * Redirects are not followed, so that a test can read the 302 and its Location.
 */
const get = (url: string | URL) => fetch(url, { redirect: 'manual' })
/**
 * Any HTTP status would resolve, so a rejection means that nothing listens on the port any more.
 */
const isClosed = async (url: URL) => expect(get(url)).rejects.toThrow()

/** A sign-in whose browser visits what it is told to, and the address at which the program waits. */
function begin(
  browse: (callback: URL, start: URL) => Promise<void>,
  { entry, patienceMs = 15_000 }: { entry?: 'register'; patienceMs?: number } = {},
) {
  // Overwritten as soon as the service opens the browser. The result hands it out as a function,
  // because the port is not known yet when begin returns.
  let callback = new URL('http://nowhere.test')
  const service = new BrowserLoginService(async (url) => {
    const start = new URL(url)
    callback = new URL(start.searchParams.get('callbackUrl')!)
    callback.searchParams.set('state', start.searchParams.get('state')!)
    await browse(callback, start)
  }, patienceMs)
  return { code: service.requestDesktopAuthCode('http://127.0.0.1:9/api', entry), callback: () => callback }
}

it('sends the browser on to the page that says so, and closes its door', async () => {
  const { code, callback } = begin(
    async (url, start) => {
      // Strips the values, since port and state differ each time, and compares the names and their
      // order.
      expect(start.pathname + start.search.replaceAll(/=[^&]*/g, '')).toBe(
        '/auth/desktop/start?callbackUrl&state&entry',
      )
      // Two slashes alone do not parse as a URL, not even with a base, yet the server has to
      // answer them. Neither request ends the attempt.
      for (const path of ['/favicon.ico', '//']) expect((await get(url.origin + path)).status).toBe(404)
      url.searchParams.set('code', 'one-time')
      const reply = await get(url)
      expect([reply.status, reply.headers.get('location'), reply.headers.get('cache-control')]).toEqual([
        302,
        'http://localhost:5173/desktop-connected',
        'no-store',
      ])
    },
    { entry: 'register' },
  )
  expect(await code).toBe('one-time')
  await isClosed(callback())
})

it.each([
  ['the state of another attempt', { code: 'one-time', state: 'foreign' }],
  ['no code', {}],
])('fails at once on a callback with %s', async (_what, fields) => {
  let status = 0
  const { code, callback } = begin(async (url) => {
    // Without fields the right state stays in place, so the missing code alone is what fails.
    for (const [name, value] of Object.entries(fields)) url.searchParams.set(name, value)
    const reply = await get(url)
    expect(await reply.text()).toContain('could not be verified')
    status = reply.status
  })
  const before = performance.now()
  await expect(code).rejects.toThrow('Desktop sign-in could not be verified.')
  // Patience is 15 seconds here, so a rejection within 5 comes from the callback and not from the
  // timer.
  expect(performance.now() - before).toBeLessThan(5000)
  // The attempt may fail before the browser function has read the reply and noted its status.
  await vi.waitFor(() => expect(status).toBe(400), 5000)
  await isClosed(callback())
})

it('gives up after a while, and at once without a browser', async () => {
  await expect(begin(async () => {}, { patienceMs: 100 }).code).rejects.toThrow('Browser sign-in timed out.')
  const none = begin(() => Promise.reject(new Error('no browser')))
  await expect(none.code).rejects.toThrow('no browser')
  await isClosed(none.callback())
})

/** What a browser does in which a person is signed in and says yes. */
async function signedInBrowser(cloudUrl: string, start: string) {
  const reply = await fetch(`${cloudUrl}/auth/login`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ email: 'ada@acme.test', password: SEED_PASSWORD }),
  })
  // The cookie's attributes follow the first semicolon; a request sends back the name and value
  // alone.
  const headers = { cookie: reply.headers.get('set-cookie')!.split(';')[0]! }
  await fetch(start, { headers, redirect: 'manual' })
  const confirmed = await fetch(start, { headers, redirect: 'manual' })
  await get(confirmed.headers.get('location')!)
}

describe('with the local cloud', () => {
  let server: RunningCloud
  beforeAll(async () => {
    server = await startCloud()
  })
  afterAll(() => server.close())

  it('opens the session of whoever is signed in there', async () => {
    const { cloud } = connectTo(server.url, (start) => signedInBrowser(server.url, start))
    expect(await cloud.loginWithBrowser()).toMatchObject({
      user: { id: PEOPLE.ada },
      connection: { phase: 'connected' },
    })
  })

  it('says why it failed', async () => {
    const { cloud, signIn } = connectTo(server.url, () => Promise.reject(new Error('no browser')))
    // With a stored session getSession returns the connection as the failure left it. Without one
    // it would put signed_out in place of the error.
    await signIn()
    await expect(cloud.loginWithBrowser()).rejects.toThrow('no browser')
    expect((await cloud.getSession()).connection).toMatchObject({ phase: 'error', lastError: 'no browser' })
  })
})
