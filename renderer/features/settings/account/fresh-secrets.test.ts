/*
 * Checks that new tokens and backup codes reach their person alone, and that lost answers leave no
 * stray tokens. A small fake cloud stands in for the API: tests queue faults in it, call
 * `makeToken`, then look at which tokens remain in use. The stores outlive a test, so each one
 * starts with a sign-out reset.
 */
import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { RefusedError } from '../../../api/errors.ts'
import { runSignOutReset } from '../../../core/sign-out.ts'
import { useFreshCodes } from './fresh-codes.ts'
import { freshToken, makeToken } from './fresh-token.ts'

interface Token {
  id: string
  name: string
  revokedAt?: string
}
/**
 * Hoisted because Vitest moves `vi.mock` above the imports, where an ordinary constant wouldn't
 * exist yet.
 */
const cloud = vi.hoisted(() => ({
  tokens: [] as Token[],
  /** What happens to each call, after which all goes well. */
  faults: [] as ('lost' | 'refused')[],
  isDown: false,
}))
vi.mock('../../../api/api-tokens.ts', () => ({
  listApiTokens: async () => {
    if (cloud.isDown) throw new Error('out of reach')
    // Copies, so that a later revocation doesn't alter a list already handed out.
    return cloud.tokens.map((token) => ({ ...token }))
  },
  createApiToken: async (name: string) => {
    const fault = cloud.faults.shift()
    // Refused before anything is stored, whereas 'lost' below fails after the token was made.
    if (fault === 'refused') throw new RefusedError('no', 400)
    const id = `t${cloud.tokens.length}`
    cloud.tokens.push({ id, name })
    if (fault === 'lost') throw new Error('lost')
    return { id, name, secret: `secret of ${id}` }
  },
  revokeApiToken: async (id: string) => void (cloud.tokens.find((token) => token.id === id)!.revokedAt = 'now'),
}))
const wanted = { name: 'CI', scopes: [], expiresAt: null }
const inUse = () => cloud.tokens.filter(({ revokedAt }) => !revokedAt).map(({ id }) => id)

beforeEach(() => {
  runSignOutReset()
  // Changes the object in place, since the mock keeps hold of this very one.
  Object.assign(cloud, { tokens: [], faults: [], isDown: false })
})
afterEach(() => void vi.useRealTimers())

it('makes another token at once where the value of the first got lost, and leaves no useless one', async () => {
  cloud.faults = ['lost']
  await makeToken(wanted)
  // t0 was made but its value got lost, so it was revoked; the second try made t1.
  expect([freshToken.get()?.secret, inUse()]).toEqual(['secret of t1', ['t1']])
  runSignOutReset()
  cloud.faults = ['lost', 'lost']
  await expect(makeToken(wanted)).rejects.toThrow('value')
  // t2 and t3 used up both tries and were revoked. t1 has the same name but stays.
  expect(inUse()).toEqual(['t1'])
})

it.each<[string, 'lost' | 'refused', number]>([
  ['hours after an attempt without an answer', 'lost', 3_600_000],
  ['right after a refusal', 'refused', 0],
])('revokes no token of the same name that was made elsewhere %s', async (_, fault, later) => {
  // Only the date is faked, so promises and timers run as usual.
  vi.useFakeTimers({ toFake: ['Date'] })
  cloud.faults = [fault]
  const first = makeToken(wanted)
  cloud.isDown = fault === 'lost'
  await expect(first).rejects.toThrow()
  cloud.isDown = false
  cloud.tokens.push({ id: 'in use', name: 'CI' })
  vi.setSystemTime(Date.now() + later)
  await makeToken(wanted)
  expect(inUse()).toContain('in use')
})

it('shows a value that came late to nobody but its person', async () => {
  const late = makeToken(wanted)
  // Signs out while the token is still being made, so its value arrives in another era.
  runSignOutReset()
  await late
  expect(freshToken.get()).toBeNull()
})

it('keeps backup codes while another screen is open, for their person alone', () => {
  const page = renderHook(() => useFreshCodes())
  const [, keep] = page.result.current
  page.unmount()
  // Works after the unmount because the codes live in a store outside the component.
  keep(['AAAA-1'])
  expect(renderHook(() => useFreshCodes()).result.current[0]).toEqual(['AAAA-1'])
  runSignOutReset()
  keep(['AAAA-1'])
  expect(renderHook(() => useFreshCodes()).result.current[0]).toBeNull()
})
