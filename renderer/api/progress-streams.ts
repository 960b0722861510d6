import { hasBridgeApiFetch } from '../core/bridge.ts'
import type { StreamEvent } from '../core/event-streams.ts'
import { text } from '../core/i18n.ts'
import { callJson, inWorkspace, path, streamEvents } from './client.ts'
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
) => follow(inWorkspace(orgSlug, wsSlug)`/project-drafts/${draftId}/execute/progress`, lastIndex, signal)

export const reconnectUnlockProgress = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  lastIndex = 0,
  signal?: AbortSignal,
) => follow(inWorkspace(orgSlug, wsSlug)`/projects/${projectId}/unlock-next-phase/progress`, lastIndex, signal)

export const streamPipelineTestEvents = (runId: string, lastIndex = 0, signal?: AbortSignal) =>
  follow(path`/pipeline-runs/${runId}/test-events`, lastIndex, signal)

const POLLED_EVERY_MS = 1500
const MOST_POLLS = 1200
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

const pause = (signal: AbortSignal | undefined) =>
  new Promise<void>((done) => {
    if (signal?.aborted) return done()
    const end = () => {
      clearTimeout(timer)
      signal?.removeEventListener('abort', end)
      done()
    }
    const timer = setTimeout(end, POLLED_EVERY_MS)
    signal?.addEventListener('abort', end)
  })

/** The detail of a run has all of its events: the new ones are those behind the last known position. */
async function* pollMission(address: string, lastIndex: number, signal?: AbortSignal): AsyncGenerator<StreamEvent> {
  let position = Math.max(0, lastIndex)
  for (let poll = 0; poll < MOST_POLLS && !signal?.aborted; poll++) {
    const run = await callJson<MissionRun>('GET', address, 'api.sseReconnectError', { signal })
    for (const event of (run.progress ?? []).slice(position)) {
      position++
      yield event as StreamEvent
      if (LAST_EVENTS.has(event.event)) return
    }
    const end = endOf(run)
    if (end) return yield end
    await pause(signal)
  }
}

/** What an agent does on a mission. On the desktop the run is read again and again, elsewhere it is a stream. */
export function reconnectMissionProgress(
  orgSlug: string,
  wsSlug: string,
  missionId: string,
  lastIndex = 0,
  signal?: AbortSignal,
): AsyncGenerator<StreamEvent> {
  const at = inWorkspace(orgSlug, wsSlug)
  return hasBridgeApiFetch()
    ? pollMission(at`/agent-runtime/missions/${missionId}/detail`, lastIndex, signal)
    : follow(at`/agent-runtime/missions/${missionId}/progress`, lastIndex, signal)
}
