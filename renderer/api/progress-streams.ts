import { hasBridgeApiFetch } from '../core/bridge.ts'
import type { StreamEvent } from '../core/event-streams.ts'
import { text } from '../core/i18n.ts'
import { pause } from '../core/pause.ts'
import { callJson, workspaceApiPath, path, streamEvents } from './client.ts'
import type { MissionRun } from './missions.ts'

/** Goes on with a stream from the event after the last one that arrived. */
const follow = (address: string, lastIndex: number, signal?: AbortSignal) =>
  streamEvents('GET', `${address}?lastIndex=${lastIndex}`, 'api.sseReconnectError', { signal })

export const reconnectDraftProgress = (
  orgSlug: string,
  wsSlug: string,
  draftId: string,
  lastIndex = 0,
  signal?: AbortSignal,
) => follow(workspaceApiPath(orgSlug, wsSlug)`/project-drafts/${draftId}/execute/progress`, lastIndex, signal)

export const reconnectUnlockProgress = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  lastIndex = 0,
  signal?: AbortSignal,
) => follow(workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/unlock-next-phase/progress`, lastIndex, signal)

export const streamPipelineTestEvents = (runId: string, lastIndex = 0, signal?: AbortSignal) =>
  follow(path`/pipeline-runs/${runId}/test-events`, lastIndex, signal)

const POLLED_EVERY_MS = 1500
const LONGEST_PAUSE_MS = 6000
const LAST_EVENTS = new Set(['complete', 'error', 'cancelled'])

/** How a run ended whose events do not say so. */
function endOf({ status, summaryText }: Pick<MissionRun, 'summaryText'> & { status: string }): StreamEvent | undefined {
  const mode = 'desktop_polling'
  switch (status) {
    case 'failed':
      return { event: 'error', data: { message: summaryText || text('aiTasks.missionFailed'), mode } }
    case 'cancelled':
    case 'canceled':
      return { event: 'cancelled', data: { message: summaryText || text('aiTasks.missionCancelled'), mode } }
    case 'completed':
    case 'awaiting_approval':
    case 'budget_exhausted':
      return { event: 'complete', data: { status, summary: summaryText ?? '', mode } }
    default:
      return undefined
  }
}

/** Nobody sees what happens while the window is hidden. */
const untilSeen = (signal: AbortSignal) =>
  new Promise<void>((done) => {
    if (signal.aborted || typeof document === 'undefined' || !document.hidden) return done()
    const listening = new AbortController()
    const end = () => {
      listening.abort()
      done()
    }
    document.addEventListener('visibilitychange', end, listening)
    signal.addEventListener('abort', end, listening)
  })

/** One reader for everybody who follows the same run. */
interface Reader {
  followers: number
  hasRead: boolean
  stop: AbortController
  reading?: Promise<MissionRun> | undefined
}
const readers = new Map<string, Reader>()

/** The run as it is next. A cloud that is out of reach is asked again; one that refuses is not. */
async function readRun(address: string, reader: Reader): Promise<MissionRun> {
  const { signal } = reader.stop
  for (
    let wait = reader.hasRead ? POLLED_EVERY_MS : 0;
    ;
    wait = Math.min(wait * 2 || POLLED_EVERY_MS, LONGEST_PAUSE_MS)
  ) {
    if (wait) await pause(wait, signal)
    await untilSeen(signal)
    signal.throwIfAborted()
    let isRefused = false
    try {
      return await callJson<MissionRun>('GET', address, 'api.sseReconnectError', {
        signal,
        refusal(_, status) {
          isRefused = status < 500 && status !== 408 && status !== 429
          return undefined
        },
      })
    } catch (error) {
      if (isRefused || signal.aborted) throw error
    } finally {
      reader.hasRead = true
    }
  }
}

function joinReader(address: string) {
  const reader: Reader = readers.get(address) ?? { followers: 0, hasRead: false, stop: new AbortController() }
  readers.set(address, reader)
  reader.followers++
  return {
    next: () =>
      (reader.reading ??= readRun(address, reader).finally(() => {
        reader.reading = undefined
      })),
    leave() {
      if (--reader.followers) return
      readers.delete(address)
      reader.stop.abort()
    },
  }
}

/** The detail of a run has all of its events: the new ones are those behind the last known position. */
async function* pollMission(address: string, lastIndex: number, signal?: AbortSignal): AsyncGenerator<StreamEvent> {
  const reader = joinReader(address)
  let leave = () => {}
  const left = new Promise<null>((done) => {
    leave = () => done(null)
  })
  signal?.addEventListener('abort', leave)
  let position = Math.max(0, lastIndex)
  try {
    while (!signal?.aborted) {
      const run = await Promise.race([reader.next(), left])
      if (!run) return
      for (const event of (run.progress ?? []).slice(position)) {
        position++
        yield event as StreamEvent
        if (LAST_EVENTS.has(event.event)) return
      }
      const end = endOf(run)
      if (end) return yield end
    }
  } finally {
    signal?.removeEventListener('abort', leave)
    reader.leave()
  }
}

/** A stream that breaks off says nothing of the run: that is read until it ends. */
async function* streamMission(stream: string, detail: string, lastIndex: number, signal?: AbortSignal) {
  let position = lastIndex
  try {
    for await (const event of follow(stream, lastIndex, signal)) {
      position++
      yield event
      if (LAST_EVENTS.has(event.event)) return
    }
  } catch (error) {
    if (signal?.aborted) throw error
  }
  yield* pollMission(detail, position, signal)
}

/**
 * What an agent does on a mission, until it ends, waits for an approval, or may not be read. On the desktop the run is
 * read again and again, elsewhere it is a stream.
 */
export function reconnectMissionProgress(
  orgSlug: string,
  wsSlug: string,
  missionId: string,
  lastIndex = 0,
  signal?: AbortSignal,
): AsyncGenerator<StreamEvent> {
  const at = workspaceApiPath(orgSlug, wsSlug)
  const detail = at`/agent-runtime/missions/${missionId}/detail`
  return hasBridgeApiFetch()
    ? pollMission(detail, lastIndex, signal)
    : streamMission(at`/agent-runtime/missions/${missionId}/progress`, detail, lastIndex, signal)
}
