import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { clearSocketTokenCache, createAuthenticatedSocket, getSocketToken } from './realtime.ts'

const cloud = vi.hoisted(() => ({
  tokens: 0,
  lifeMs: 0,
  sockets: [] as { drop(reason: string): void; connects: number; handshake(): Promise<unknown> }[],
}))
vi.mock('./auth.ts', () => ({
  fetchSocketToken: async () => ({
    token: `t${++cloud.tokens}`,
    expiresAt: Number.isNaN(cloud.lifeMs) ? 'soon' : new Date(Date.now() + cloud.lifeMs).toISOString(),
  }),
}))
vi.mock('socket.io-client', () => ({
  io: (_url: string, { auth }: { auth(supply: (data: unknown) => void): void }) => {
    let onDrop = (_reason: string) => {}
    const link = {
      connects: 1,
      drop: (reason: string) => onDrop(reason),
      handshake: () => new Promise((supply) => auth(supply)),
    }
    cloud.sockets.push(link)
    return { on: (_event: string, listener: typeof onDrop) => (onDrop = listener), connect: () => (link.connects += 1) }
  },
}))

beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(cloud, { tokens: 0, lifeMs: 600_000, sockets: [] })
  clearSocketTokenCache()
})
afterEach(() => void vi.useRealTimers())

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
  clearSocketTokenCache()
  await late
  expect(await getSocketToken()).toBe('t3')
})

it('comes back with a new token after the service dropped it, once a minute, unless it was given up', async () => {
  let closed = false
  createAuthenticatedSocket('/scope', () => closed)
  const [link] = cloud.sockets
  const drop = async (reason = 'io server disconnect') => {
    link!.drop(reason)
    await vi.advanceTimersByTimeAsync(30_000)
  }
  await drop('transport close')
  expect([cloud.tokens, link!.connects]).toEqual([0, 1])
  await drop()
  await drop()
  expect([cloud.tokens, link!.connects]).toEqual([1, 2])
  await drop()
  expect([cloud.tokens, link!.connects]).toEqual([2, 3])
  closed = true
  await vi.advanceTimersByTimeAsync(60_000)
  await drop()
  expect(cloud.tokens).toBe(2)
})
