/*
 * Checks the scene without drawing it: the numbers of figures by panel width, the pull of the
 * pointer on each body, and when the ticker keeps a timer and when it lets go.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { arrangeFigures } from './figures.ts'
import { poseOf } from './motion.ts'
import { startTicker } from './ticker.ts'

// Puts the clock and document.hidden back even after a failed test.
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it.each([
  [600, 5, [15, 20, 14]],
  [1000, 8, [60, 65, 40]],
])('shows on a panel of %i pixels %i orbs among the dust', (width, orbs, points) => {
  const { bodies, dust } = arrangeFigures(width, 700)
  expect(bodies.filter(({ kind }) => kind === 'orb')).toHaveLength(orbs)
  expect(dust.map((layer) => layer.points.length)).toEqual(points)
})

it('draws lights towards the pointer, never past it', () => {
  const { bodies } = arrangeFigures(1440, 900, () => 0.5)
  // Too far off to pull at anything, so poseOf gives the place where the body rests.
  const away = { x: 1e6, y: 1e6 }
  for (const body of bodies) {
    const rest = poseOf(body, 3, away, 1)
    // At 10 pixels the pull on a glow would be about 52, so the cap at the distance puts it
    // exactly on the pointer.
    expect(poseOf(body, 3, { x: rest.x + 10, y: rest.y }, 1).x).toBeCloseTo(rest.x + 10)
  }
})

it('comes to rest without a sign of life, at once on a hidden page, and wakes up again', () => {
  vi.useFakeTimers()
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(false)
  const draw = vi.fn<(seconds: number) => void>()
  const stop = startTicker(draw, 30)
  vi.advanceTimersByTime(10_000)
  expect(draw.mock.calls.length).toBeGreaterThan(200)
  vi.advanceTimersByTime(30_000)
  expect(vi.getTimerCount()).toBe(0)

  window.dispatchEvent(new Event('pointermove'))
  expect(vi.getTimerCount()).toBe(1)
  hidden.mockReturnValue(true)
  document.dispatchEvent(new Event('visibilitychange'))
  // Activity on a hidden page must not start the timer again.
  window.dispatchEvent(new Event('keydown'))
  expect(vi.getTimerCount()).toBe(0)
  hidden.mockReturnValue(false)
  document.dispatchEvent(new Event('visibilitychange'))
  expect(vi.getTimerCount()).toBe(1)
  stop()
  window.dispatchEvent(new Event('keydown'))
  expect(vi.getTimerCount()).toBe(0)
})
