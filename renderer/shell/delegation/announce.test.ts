/*
 * Runs announceNewItems against localStorage and a fake notify, and checks which ids are offered
 * and which are stored as seen. The looks of one test build on each other, because they share one
 * user, one workspace and so one storage key, which is emptied before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { DelegationNotifyResult } from '../../../shared/bridge/delegation.ts'
import { announceNewItems } from './announce.ts'

const KEY = 'quillon:delegation:seen:ada:studio'
const seen = () => JSON.parse(localStorage.getItem(KEY) ?? 'null') as string[] | null
const ids = (count: number) => Array.from({ length: count }, (_, at) => `i${at}`)

/**
 * Acknowledges an id that was never offered as well. The stored lists expected below hold only
 * because announceNewItems keeps just those acknowledged ids that it had offered itself.
 */
const notify = vi.fn(async ({ itemIds }: { itemIds: string[] }): Promise<DelegationNotifyResult> => ({
  status: 'shown',
  acknowledgedIds: [...itemIds, 'other'],
}))
const look = (itemIds: string[], signal = new AbortController().signal) =>
  announceNewItems({ notify, onOpen: () => () => {} }, { userId: 'ada', workspaceId: 'studio', itemIds }, signal)

beforeEach(() => {
  localStorage.clear()
  notify.mockClear()
})

it('tells nothing of what waited before the first look, and of everything later once', async () => {
  await look(['a', 'b'])
  expect(notify).not.toHaveBeenCalled()
  await look(['a', 'c'])
  await look(['a', 'c'])
  expect(notify.mock.calls).toEqual([[{ workspaceId: 'studio', itemIds: ['c'] }]])
  expect(seen()).toEqual(['a', 'b', 'c'])
})

it('offers again what was put off, and the rest of a long list later', async () => {
  await look([])
  notify.mockResolvedValueOnce({ status: 'deferred', acknowledgedIds: [] })
  await look(ids(150))
  expect(seen()).toEqual([])
  await look(ids(150))
  await look(ids(150))
  expect(notify.mock.calls.map(([{ itemIds }]) => itemIds.length)).toEqual([100, 100, 50])
  expect(seen()).toEqual(ids(150))
})

it('keeps the newest two thousand, and nothing after it was ended', async () => {
  localStorage.setItem(KEY, JSON.stringify(ids(2000)))
  await look(['new'])
  // 2000 stored ids and one more make 2001, and the cut keeps the last 2000, so 'i0' falls out.
  expect([seen()?.length, seen()?.[0], seen()?.at(-1)]).toEqual([2000, 'i1', 'new'])
  await look(['newer'], AbortSignal.abort())
  expect(seen()).not.toContain('newer')
})
