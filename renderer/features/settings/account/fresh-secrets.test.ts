import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { deferred } from '../../../../tests/support/deferred.ts'
import { runSignOutReset } from '../../../core/sign-out.ts'
import { useFreshCodes } from './fresh-codes.ts'
import { freshToken, makeToken } from './fresh-token.ts'

const cloud = vi.hoisted(() => ({
  ids: [] as string[],
  revoked: [] as string[],
  answer: (): Promise<{ secret: string }> => Promise.reject(new Error('lost')),
}))
vi.mock('../../../api/api-tokens.ts', () => ({
  listApiTokens: async () => cloud.ids.map((id) => ({ id, name: 'Script' })),
  createApiToken: () => cloud.answer(),
  revokeApiToken: async (id: string) => void cloud.revoked.push(id),
}))
const wanted = { name: 'Script', scopes: [], expiresAt: null }

it('shows a value that came late to nobody but its person, whose failed attempt costs nobody else a token', async () => {
  await expect(makeToken(wanted)).rejects.toThrow('lost')
  runSignOutReset()
  cloud.ids = ['of the next person']
  const late = deferred<{ secret: string }>()
  cloud.answer = () => late.promise
  const making = makeToken(wanted)
  await vi.waitFor(() => expect(cloud.revoked).toEqual([]))
  runSignOutReset()
  late.resolve({ secret: 's' })
  await making
  expect([freshToken.get(), cloud.revoked]).toEqual([null, []])
})

it('keeps backup codes while another screen is open, for their person alone', () => {
  const page = renderHook(() => useFreshCodes())
  const [, keep] = page.result.current
  page.unmount()
  keep(['AAAA-1'])
  expect(renderHook(() => useFreshCodes()).result.current[0]).toEqual(['AAAA-1'])
  runSignOutReset()
  keep(['AAAA-1'])
  expect(renderHook(() => useFreshCodes()).result.current[0]).toBeNull()
})
