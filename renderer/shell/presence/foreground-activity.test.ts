/*
 * Runs useForegroundActivity on a fake clock with prepared answers, and counts the requests in
 * sent. One test covers the reports of presence, the others the notices for the desktop.
 */
import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { answer, fakeCloud, sent } from '../../../tests/support/api-calls.ts'
import { useForegroundActivity } from './foreground-activity.ts'

fakeCloud()
/** The browser marks only its own events as a person's. */
let act: () => Promise<unknown>
const notify = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(document, 'hasFocus').mockReturnValue(true)
  const listen = vi.spyOn(window, 'addEventListener')
  renderHook(() => useForegroundActivity('acme', 'studio', true))
  // The hook's own listener is caught here and called directly, because a dispatched event has
  // isTrusted false and would be ignored.
  const [, listener] = listen.mock.calls.find(([event]) => event === 'keydown')!
  act = () => {
    ;(listener as (event: object) => void)({ isTrusted: true })
    // Lets pending promises finish without moving the clock.
    return vi.advanceTimersByTimeAsync(0)
  }
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

it('says at most once a minute that somebody is at work, and again at once when that failed', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // The failed first request leaves lastAt alone, so the second act asks again. The third falls
  // within the minute after the success.
  answer({ status: 500 }, { body: {} })
  await act()
  await act()
  await act()
  expect(sent).toHaveLength(2)
  vi.setSystemTime(Date.now() + 61_000)
  await act()
  expect(sent).toHaveLength(3)
  window.dispatchEvent(new KeyboardEvent('keydown'))
  expect(sent).toHaveLength(3)
})

it('hands at most a hundred notices to the desktop, beside the checks of the badge', async () => {
  window.quillon = { ...window.quillon!, delegation: { notify, onOpen: () => () => {} } }
  // The bridge is looked up when the effect runs, so the hook is rendered again once delegation is
  // there.
  renderHook(() => useForegroundActivity('acme', 'studio', true))
  const items = Array.from({ length: 150 }, (_, at) => ({ id: `pell:${at}` }))
  answer({ body: { workspaceId: 'w', items } })
  // The interval of 30 s starts after a wait of 15 s, so the first check comes at 45 s.
  await vi.advanceTimersByTimeAsync(44_000)
  expect(sent).toEqual([])
  await vi.advanceTimersByTimeAsync(1000)
  expect(notify).toHaveBeenCalledWith({ workspaceId: 'w', itemIds: items.slice(0, 100).map(({ id }) => id) })
})

it('takes an answer without a list of notices for none', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  window.quillon = { ...window.quillon!, delegation: { notify, onOpen: () => () => {} } }
  notify.mockClear()
  renderHook(() => useForegroundActivity('acme', 'studio', true))
  answer({ body: { workspaceId: 'w', items: {} } })
  await vi.advanceTimersByTimeAsync(45_000)
  expect(sent).toHaveLength(1)
  // No warning means that nothing threw: announcePending would have caught it and warned.
  expect([notify.mock.calls, warn.mock.calls]).toEqual([[], []])
})
