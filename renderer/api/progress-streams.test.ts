/*
 * Reads a mission's progress by polling canned replies and compares the events that come out with
 * the requests that went in. The reader pauses between requests, so the clock is faked and
 * `follow` moves it ten seconds ahead. A case has to end within that time.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { reconnectMissionProgress } from './progress-streams.ts'
import { answer, fakeCloud, sent } from '../../tests/support/api-calls.ts'

fakeCloud()
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const events = (...names: string[]) => names.map((event) => ({ event, data: {} }))

async function follow(lastIndex: number, signal?: AbortSignal) {
  const seen: string[] = []
  // Started but not awaited yet: its pauses end only once the timers are advanced below.
  const reading = (async () => {
    for await (const { event } of reconnectMissionProgress('acme', 'main', 'm1', lastIndex, signal)) seen.push(event)
  })()
  await vi.advanceTimersByTimeAsync(10_000)
  await reading
  return seen
}

describe('a mission on the desktop', () => {
  it('tells every event once, from the given one on, until it ends', async () => {
    const first = events('planning', 'step_started', 'step_completed')
    answer(
      { body: { status: 'running', progress: first } },
      { body: { status: 'running', progress: [...first, ...events('finalizing')] } },
      { body: { status: 'running', progress: [...first, ...events('finalizing', 'complete', 'late')] } },
    )
    // Index 2 skips the first two events, and "late" is dropped because "complete" ends the run.
    expect(await follow(2)).toEqual(['step_completed', 'finalizing', 'complete'])
    expect(sent.map(({ path }) => path)).toEqual(Array(3).fill(sent[0]!.path))
  })

  it('ends with the run when no event says so', async () => {
    answer({ body: { status: 'awaiting_approval', progress: null } })
    // The event is made from the status, as `progress` holds none.
    expect(await follow(0)).toEqual(['complete'])
  })

  it('stops asking when nobody listens any more', async () => {
    answer({ body: { status: 'running' } })
    const listening = new AbortController()
    const added = vi.spyOn(listening.signal, 'addEventListener')
    const removed = vi.spyOn(listening.signal, 'removeEventListener')
    setTimeout(() => listening.abort(), 5000)
    expect(await follow(0, listening.signal)).toEqual([])
    // Requests go out at 0, 1.5, 3 and 4.5 seconds; the abort at 5 comes before the next.
    expect(sent).toHaveLength(4)
    expect(removed).toHaveBeenCalledTimes(added.mock.calls.length)
  })
})
