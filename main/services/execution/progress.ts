import { setTimeout as sleep } from 'node:timers/promises'
import type { MissionEvent } from '../../../shared/missions.ts'
import { isSessionRefusal, isTransientCloudFailure } from './calls.ts'

export const PROGRESS_EVENT_RETRY_DELAYS_MS = [1_000, 2_000, 4_000, 8_000, 15_000]
const MAX_SUMMARY = 1_200

/** True after the time, false as soon as the signal fires. */
export const waitUnlessAborted = (ms: number, signal: AbortSignal): Promise<boolean> =>
  sleep(ms, true, { signal }).catch(() => false)

const isPassing = (error: unknown) => isTransientCloudFailure(error) || isSessionRefusal(error)

/**
 * Posts the progress of one run, in order. A run whose work gets done must neither fail nor wait for long because the
 * cloud is away: the first event that meets an outage is tried for half a minute, those after it only try whether the
 * cloud is back, and nobody waits for them. A refusal fails the run.
 */
export function progressEventPoster(
  post: (event: MissionEvent) => Promise<void>,
  signal: AbortSignal,
  retryDelaysMs: readonly number[] = PROGRESS_EVENT_RETRY_DELAYS_MS,
): (event: MissionEvent) => Promise<void> {
  let isDown = false
  let isTrying = false
  let refusal: unknown

  const tryOnce = async (event: MissionEvent) => {
    isTrying = true
    try {
      await post(event)
      isDown = false
    } catch (error) {
      if (!isPassing(error)) refusal = error
    } finally {
      isTrying = false
    }
  }

  return async (event) => {
    // What a stopped run still had to say would reach the cloud after the word of its end.
    if (signal.aborted) return
    if (refusal) throw refusal
    if (isDown) {
      if (!isTrying) void tryOnce(event)
      return
    }
    for (const delay of [...retryDelaysMs, undefined]) {
      try {
        return await post(event)
      } catch (error) {
        if (!isPassing(error)) throw error
        if (delay === undefined) {
          console.warn(
            '[local-execution] Quillon Cloud is not receiving progress events; the run continues without them.',
            error,
          )
          isDown = true
        } else if (!(await waitUnlessAborted(delay, signal))) return
      }
    }
  }
}

/** One line that says what a runner is doing. */
export function summarizeLocalRunEvent({ event, data }: MissionEvent): string {
  const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')
  const rawType = textOf(data['rawType'])
  const message = textOf(data['message'])
  const prefix = rawType ? `${event}:${rawType}` : event
  return message ? `${prefix} - ${message}`.slice(0, MAX_SUMMARY) : prefix
}
