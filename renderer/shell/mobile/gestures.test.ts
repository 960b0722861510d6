/*
 * Checks the arithmetic of the drawer and the pull as plain functions, then the touch tracking
 * with made-up window events, and last the timing of a reload under fake timers.
 */
import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { drawerProgress, staysOpen } from './drawer-gesture.ts'
import { pullOffset, refreshAll, usePullToRefresh } from './pull-to-refresh.ts'
import { followTouch } from './touch.ts'

// A width of 100 turns travel into percent. From the edge 0.34 passes the limit of 0.33, while
// exactly 0.33 doesn't; from the open panel -30 leaves 0.7, above 0.66, and -40 leaves 0.6.
it.each([
  ['edge', 34, true],
  ['edge', 33, false],
  ['panel', -30, true],
  ['panel', -40, false],
] as const)('a swipe from the %s over %d %% leaves the drawer open: %s', (swipe, travel, expected) => {
  expect(staysOpen(swipe, drawerProgress(swipe, travel, 100))).toBe(expected)
})

// 200 * 0.45 gives 90, 400 would give 180 but is capped at 110, and an upward pull stays at 0.
it('resists a pull', () => {
  expect([150, 200, 400, -20].map(pullOffset)).toEqual([67.5, 90, 110, 0])
})

it.each([
  [5, 5, false],
  [7, 3, true],
  [3, 9, false],
])('a finger that moves by %d and %d drags sideways: %s', (dx, dy, expected) => {
  // A plain event with `touches` attached is enough, since the tracking reads only the first point
  // and calls `preventDefault`.
  const touch = (type: string, clientX: number, clientY: number) =>
    Object.assign(new Event(type, { cancelable: true }), { touches: [{ clientX, clientY }] })
  const onMove = vi.fn()
  const isMeant = (x: number, y: number) => Math.abs(x) > Math.abs(y)
  followTouch(touch('touchstart', 10, 10) as never, { isMeant, onStart() {}, onMove, onEnd() {} })
  window.dispatchEvent(touch('touchmove', 10 + dx, 10 + dy))
  window.dispatchEvent(touch('touchend', 0, 0))
  // Comes after the finger has left, so a listener that outlived the touch would raise the count.
  window.dispatchEvent(touch('touchmove', 90, 10))
  expect(onMove).toHaveBeenCalledTimes(expected ? 1 : 0)
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  [100, 600],
  [2000, 2000],
  [10_000, 5000],
])('a screen that loads for %d ms keeps the sign for %d ms', async (loads, shown) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  renderHook(() => usePullToRefresh(() => new Promise((done) => void setTimeout(done, loads))))
  // Rejects at once, to show that one failing screen neither ends the wait early nor breaks it.
  renderHook(() => usePullToRefresh(() => Promise.reject(new Error('another screen fails'))))
  let hasEnded = false
  void refreshAll().then(() => (hasEnded = true))
  // Stops one millisecond short of the expected end; the next step goes just past it.
  await vi.advanceTimersByTimeAsync(shown - 1)
  expect(hasEnded).toBe(false)
  await vi.advanceTimersByTimeAsync(2)
  expect(hasEnded).toBe(true)
})
