/*
 * Tests `watchFeedback` on a fake clock with prepared answers, collecting each reported pair of
 * counts in `heard`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { answer, fakeCloud, sent } from '../../../tests/support/api-calls.ts'
import { watchFeedback, type FeedbackCounts } from './feedback-watch.ts'

fakeCloud()
let heard: [FeedbackCounts, FeedbackCounts | null][]
let end: () => void
const watch = (isAdmin: boolean) => void (end = watchFeedback(isAdmin, (now, before) => void heard.push([now, before])))
/**
 * Advancing by 0 ms lets waiting promises finish without reaching the next poll.
 */
const settled = () => vi.advanceTimersByTimeAsync(0)

beforeEach(() => {
  vi.useFakeTimers()
  heard = []
})
afterEach(() => {
  // Ends the watch while the fake clock that holds its interval is still in place.
  end()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

it('asks for both inboxes of an administrator, and keeps a count that cannot be had', async () => {
  // The first look takes 2 and 3. In the second the user count fails and stays 2, while the
  // administrator count becomes 4.
  answer({ body: { unread: 2 } }, { body: { unread: 3 } }, { status: 500 }, { body: { unread: 4 } })
  watch(true)
  await settled()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(heard).toEqual([
    [{ user: 2, admin: 3 }, null],
    [
      { user: 2, admin: 4 },
      { user: 2, admin: 3 },
    ],
  ])
})

it('rests while nobody can see the window, and looks once when somebody does', async () => {
  answer({ body: { unread: 1 } })
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  watch(false)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(sent).toEqual([])
  hidden.mockReturnValue(false)
  document.dispatchEvent(new Event('visibilitychange'))
  // Both events start a look, but the second aborts the first before it reports, hence one entry.
  window.dispatchEvent(new Event('focus'))
  await settled()
  expect(heard).toEqual([[{ user: 1, admin: 0 }, null]])
})
