import { streamPipelineTestEvents } from '../../../api/progress-streams.ts'
import { pause } from '../../../core/pause.ts'
import { isTerminalTestEvent, normalizeTestEvent, type PipelineTestEvent } from './events.ts'

const LONGEST_SILENCE = 3

/**
 * Hands on what a run says until its last event, over connections that break off. An event that is held already is
 * skipped. Answers with the failure when it gives up: the run itself goes on.
 */
export async function followTestRun(
  runId: string,
  held: readonly PipelineTestEvent[],
  take: (event: PipelineTestEvent) => void,
  signal: AbortSignal,
): Promise<{ error: unknown } | null> {
  const known = new Set(held.map(({ index }) => index))
  let last = held.reduce((most, { index = 0 }) => Math.max(most, index), 0)
  for (let silent = 0; ;) {
    let hasHeard = false
    let error: unknown
    try {
      for await (const sent of streamPipelineTestEvents(runId, last, signal)) {
        if (signal.aborted) return null
        const event = normalizeTestEvent(sent)
        if (event.index !== undefined) {
          if (known.has(event.index)) continue
          known.add(event.index)
          last = Math.max(last, event.index)
        }
        hasHeard = true
        take(event)
        if (isTerminalTestEvent(event.type)) return null
      }
    } catch (failure) {
      error = failure
    }
    if (signal.aborted) return null
    silent = hasHeard ? 1 : silent + 1
    if (silent > LONGEST_SILENCE) return { error }
    await pause(Math.min(500 * silent, 1500), signal)
    if (signal.aborted) return null
  }
}
