/*
 * Follows one queue of events through batching, a pause, a sign-out and the closing of the page,
 * with a faked clock and an `apiFetch` that notes each batch and then fails. The module's state
 * lasts through the test, so the order of steps matters.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { runSignOutReset } from './sign-out.ts'
import { installTelemetry, pauseTelemetry, setTelemetryWorkspace, trackEvent } from './telemetry.ts'

const batches = vi.hoisted(() => [] as { event: string; workspaceId?: string }[][])
vi.mock('./api-fetch.ts', () => ({
  apiFetch: async (_path: string, { body }: { body: string }) => {
    batches.push((JSON.parse(body) as { events: { event: string }[] }).events)
    throw new Error('offline')
  },
}))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('sends events together, and none while support looks on', () => {
  trackEvent('too early')
  installTelemetry()
  setTelemetryWorkspace('w1')
  for (let index = 1; index <= 21; index++) trackEvent(`e${index}`)
  // The 20th event sends the batch at once, and e21 waits for the 10 s timer.
  expect(batches.map((batch) => batch.length)).toEqual([20])
  expect(batches[0]![0]).toEqual({ event: 'e1', workspaceId: 'w1' })
  vi.advanceTimersByTime(10_000)
  expect(batches.map((batch) => batch.length)).toEqual([20, 1])

  pauseTelemetry(true)
  trackEvent('secret')
  pauseTelemetry(false)
  // The pause has dropped `secret` and the reset drops this one, so `last` travels alone.
  trackEvent('of the person before')
  runSignOutReset()
  trackEvent('last')
  window.dispatchEvent(new Event('pagehide'))
  expect(batches.at(-1)!.map(({ event }) => event)).toEqual(['last'])
})
