/*
 * Checks that the shared clocks tick on the minute and at midnight, pause while the window is
 * hidden, and give a new reader the present time. Fake time and a mocked `visibilityState` stand
 * in for the computer's clock and the window.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { useNow } from './useNow.ts'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('ticks by the minute and at midnight, and stands still while nobody can see it', () => {
  vi.useFakeTimers({ now: new Date(2026, 0, 1, 23, 58, 30) })
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('visible')
  const { result } = renderHook(() => [new Date(useNow('minute')).getMinutes(), new Date(useNow('day')).getDate()])
  const pass = (seconds: number) => act(() => void vi.advanceTimersByTime(seconds * 1000))
  expect(result.current).toEqual([58, 1])
  // From 23:58:30 the minute timer fires just after 23:59:00, and 31 seconds reach past that.
  pass(31)
  expect(result.current).toEqual([59, 1])
  pass(60)
  expect(result.current).toEqual([0, 2])
  visibility.mockReturnValue('hidden')
  act(() => void document.dispatchEvent(new Event('visibilitychange')))
  pass(600)
  expect(result.current).toEqual([0, 2])
  visibility.mockReturnValue('visible')
  act(() => void document.dispatchEvent(new Event('visibilitychange')))
  // Ten minutes went by unseen, and the minute clock makes them up in one step.
  expect(result.current).toEqual([10, 2])
})

it('shows the present time from the first drawing on, and draws it once', () => {
  vi.useFakeTimers({ now: new Date(2026, 0, 1, 12, 0, 30) })
  // Leaves the shared clock at 12:00 without readers, so the next first reader meets an old value.
  renderHook(() => useNow('minute')).unmount()
  vi.setSystemTime(new Date(2026, 0, 1, 12, 7, 10))
  const drawn: number[] = []
  renderHook(() => drawn.push(new Date(useNow('minute')).getMinutes()))
  // Reading catches up before the first drawing; subscribing then finds under a second passed and
  // sets nothing.
  expect(drawn).toEqual([7])
})
