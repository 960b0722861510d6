/*
 * Proves how links to the realtime service get their token, recover from drops and refusals, and
 * stop once closed. Two modules are replaced: one hands out numbered tokens, the other records
 * every socket instead of opening it. Both write into `cloud`, through which a test sets the
 * service's condition, fires socket events and reads how often a link connected. Time is faked, so
 * pauses of a minute pass at once and token expiry moves with them.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createAuthenticatedSocket } from './realtime-socket.ts'
import { clearSocketTokenCache, getSocketToken, openRooms } from './realtime.ts'

/**
 * Mock factories are lifted above the imports, so what they share has to be hoisted as well.
 */
const cloud = vi.hoisted(() => ({
  isDown: false,
  tokens: 0,
  lifeMs: 0,
  sockets: [] as {
    tell(event: string, reason?: string): void
    connects: number
    active: boolean
    handshake(): Promise<unknown>
    /**
     * Missing until `openRooms` has called `onAny`, which is why a test waits for it before
     * sending an event.
     */
    hear?: (event: string, payload: unknown) => void
  }[],
}))
vi.mock('./auth.ts', () => ({
  fetchSocketToken: async () => {
    if (cloud.isDown) throw new Error('down')
    // With NaN the date can't be parsed, so the cached expiry is NaN and its comparison with the
    // minute left is false: such a token is never reused.
    const expiresAt = Number.isNaN(cloud.lifeMs) ? 'soon' : new Date(Date.now() + cloud.lifeMs).toISOString()
    return { token: `t${++cloud.tokens}`, expiresAt }
  },
}))
vi.mock('socket.io-client', () => ({
  io: (_url: string, { auth }: { auth(supply: (data: unknown) => void): void }) => {
    // Holds one listener per event, so the handlers of `keepRooms` replace those of
    // `createAuthenticatedSocket` for the same event. The manager's `io.on` writes here too, which
    // lets `tell` fire `reconnect_failed`.
    const listeners = new Map<string, (reason?: string) => void>()
    const link: (typeof cloud.sockets)[number] = {
      connects: 1,
      /** It comes back by itself. */
      active: true,
      tell: (event: string, reason?: string) => listeners.get(event)?.(reason),
      handshake: () => new Promise((supply) => auth(supply)),
    }
    cloud.sockets.push(link)
    const on = (event: string, listener: () => void) => listeners.set(event, listener)
    return {
      on,
      onAny: (hear: (event: string, payload: unknown) => void) => Object.assign(link, { hear }),
      io: { on },
      // A getter, because tests change `link.active` after the socket was made; a copied value
      // would stay true.
      get active() {
        return link.active
      },
      connect: () => (link.connects += 1),
      disconnect() {},
    }
  },
}))

beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(cloud, { isDown: false, tokens: 0, lifeMs: 600_000, sockets: [] })
  // The token cache belongs to the module and would otherwise carry a token from one test into the
  // next.
  clearSocketTokenCache()
})
afterEach(() => void vi.useRealTimers())

// A token is reused only with more than 60,000 ms left: 61,000 gives `t1` again, 59,000 asks for
// `t2`.
it.each([
  [61_000, 't1'],
  [59_000, 't2'],
  [NaN, 't2'],
])('a token with %i ms to live: the next link gets %s', async (lifeMs, next) => {
  cloud.lifeMs = lifeMs
  await getSocketToken()
  expect(await getSocketToken()).toBe(next)
})

it('asks once for links that open together, and anew for another account', async () => {
  for (let index = 0; index < 3; index++) createAuthenticatedSocket('/scope', () => false)
  await Promise.all(cloud.sockets.map((socket) => socket.handshake()))
  expect(cloud.tokens).toBe(1)
  const late = getSocketToken(true)
  // Clearing while `t2` is on its way keeps it out of the cache, so the next caller has to ask for
  // `t3`.
  clearSocketTokenCache()
  await late
  expect(await getSocketToken()).toBe('t3')
})

it('comes back with a new token after the service dropped it, once a minute, unless it was given up', async () => {
  let closed = false
  createAuthenticatedSocket('/scope', () => closed)
  const [link] = cloud.sockets
  link!.active = false
  const drop = async (reason = 'io server disconnect') => {
    link!.tell('disconnect', reason)
    await vi.advanceTimersByTimeAsync(30_000)
  }
  await drop('transport close')
  expect([cloud.tokens, link!.connects]).toEqual([0, 1])
  // No comeback was forced before, so the pause is 0. It is forced at second 30 and the clock then
  // stands at 60, which leaves 30 seconds for the next drop: nothing after 29, a connection after
  // one more.
  await drop()
  expect([cloud.tokens, link!.connects]).toEqual([1, 2])
  link!.tell('disconnect', 'io server disconnect')
  await vi.advanceTimersByTimeAsync(29_000)
  expect([cloud.tokens, link!.connects]).toEqual([1, 2])
  // Nobody may come back to a window that is in view all day.
  await vi.advanceTimersByTimeAsync(1000)
  expect([cloud.tokens, link!.connects]).toEqual([2, 3])
  closed = true
  await vi.advanceTimersByTimeAsync(60_000)
  await drop()
  expect(cloud.tokens).toBe(2)
})

it('takes a refusal for a failed attempt, and its token for a bad one', async () => {
  createAuthenticatedSocket('/scope', () => false)
  const [link] = cloud.sockets
  expect(await link!.handshake()).toEqual({ token: 't1' })
  link!.active = false
  link!.tell('connect_error')
  await vi.advanceTimersByTimeAsync(1000)
  expect(link!.connects).toBe(2)
  expect(await link!.handshake()).toEqual({ token: 't2' })
  // The second refusal in a row doubles the pause to 2000 ms, so one second is not enough. No
  // `connect` came between them to reset the count.
  link!.tell('connect_error')
  await vi.advanceTimersByTimeAsync(1000)
  expect(link!.connects).toBe(2)
  await vi.advanceTimersByTimeAsync(1000)
  expect(link!.connects).toBe(3)
})

it('tries again when somebody comes back to the window, however long it had given up', async () => {
  const opened = openRooms('scope', {}, {})
  await vi.waitFor(() => expect(cloud.sockets).toHaveLength(1))
  const [link] = cloud.sockets
  // As long as it tries by itself, a second greeting would only confuse the service.
  window.dispatchEvent(new Event('focus'))
  expect(link!.connects).toBe(1)
  link!.tell('reconnect_failed')
  window.dispatchEvent(new Event('focus'))
  // The first focus used up `gaveUp` and the link counts as active, so the second one must not
  // connect again.
  window.dispatchEvent(new Event('focus'))
  expect(link!.connects).toBe(2)
  opened.close()
  link!.tell('reconnect_failed')
  window.dispatchEvent(new Event('focus'))
  expect(link!.connects).toBe(2)
})

it('says once that the service is out of reach, and finds it when somebody comes back', async () => {
  cloud.isDown = true
  const states: string[] = []
  const opened = openRooms('scope', {}, { onState: (state) => void states.push(state) })
  await vi.waitFor(() => expect(states).toEqual(['unreachable']))
  window.dispatchEvent(new Event('focus'))
  // Lets the failed attempt end, since `start` returns at once while another is under way.
  await vi.advanceTimersByTimeAsync(10)
  cloud.isDown = false
  window.dispatchEvent(new Event('online'))
  await vi.waitFor(() => expect(cloud.sockets).toHaveLength(1))
  expect(states).toEqual(['unreachable'])
  opened.close()
})

it('comes back by itself to somebody who never leaves the window', async () => {
  cloud.isDown = true
  const opened = openRooms('scope', {}, {})
  // The first attempt fails at the start and sets a timer of 30 seconds. The service is back at
  // 20, so the attempt at 30 opens the socket.
  await vi.advanceTimersByTimeAsync(20_000)
  cloud.isDown = false
  await vi.advanceTimersByTimeAsync(20_000)
  expect(cloud.sockets).toHaveLength(1)
  const [link] = cloud.sockets
  link!.tell('reconnect_failed')
  await vi.advanceTimersByTimeAsync(30_000)
  expect(link!.connects).toBe(2)
  link!.tell('reconnect_failed')
  opened.close()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(link!.connects).toBe(2)
})

it('asks again for what an event tells that nobody can read, and hears the next one', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const told: string[] = []
  const on = { named: ({ name }: { name: string }) => told.push(name) }
  const opened = openRooms('scope', {}, { on, onMissed: () => told.push('all') })
  await vi.waitFor(() => expect(cloud.sockets[0]?.hear).toBeDefined())
  // Null ends in the `catch` whether the check or the handler's destructuring throws. The error
  // stays within its event, so the next one is still heard.
  for (const payload of [null, { name: 'one' }]) cloud.sockets[0]!.hear!('named', payload)
  expect(told).toEqual(['all', 'one'])
  opened.close()
})
