/*
 * Runs the opening of a project's next phase and reports it in two places: a store for the
 * project, which the page can read, and the person's tray of AI work. `eventsOf` joins the first
 * stream and its reconnections into one sequence, and `unlockNextPhase` turns each event into
 * progress, lines and an outcome. Signing out aborts the signal that the runs share.
 */
import { reconnectUnlockProgress } from '../../../api/progress-streams.ts'
import { getUnlockNextPhaseStatus, streamUnlockNextPhase } from '../../../api/roadmap.ts'
import type { AiTask } from '../../../contexts/ai-tasks/task.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import type { StreamEvent } from '../../../core/event-streams.ts'
import { text } from '../../../core/i18n.ts'
import { storesByPlace } from '../../../core/kept-stores.ts'
import { pause } from '../../../core/pause.ts'
import { registerSignOutReset } from '../../../core/sign-out.ts'
import type { RoadmapPlace } from './place.ts'

/** The person's list of AI work, which outlives the page. */
interface Tray {
  registerTask(task: AiTask): void
  updateTask(id: string, patch: Partial<AiTask>): void
  /**
   * For a run that stops without an outcome, so that it does not stay in the list as running.
   */
  removeTask(id: string): void
}

interface UnlockState {
  isRunning: boolean
  /** What has been created so far. */
  lines: readonly string[]
  error: string
  /** What became of the cards. */
  summary: string
}

/**
 * Shared by the projects as their first state, so it must not be changed in place; updates build a
 * new object.
 */
const IDLE: UnlockState = { isRunning: false, lines: [], error: '', summary: '' }
const FIRST_PAUSE_MS = 1000
const LONGEST_PAUSE_MS = 10_000

export const unlockOf = storesByPlace(() => IDLE)
/**
 * An aborted signal stays aborted, so a sign-out needs a new controller or later runs would end at
 * their first status check.
 */
let session = new AbortController()
registerSignOutReset(() => {
  // Abort comes first: after the replacement it would hit the new controller and leave the old
  // runs going.
  session.abort()
  session = new AbortController()
})

/**
 * One id for each project, so a new run registers under the id of the one before.
 */
export const unlockTaskId = (projectId: string) => `unlock-${projectId}`

/** Everything that the opening has to say, whatever happens to the connection: the cloud knows whether it goes on. */
async function* eventsOf(
  { orgSlug, wsSlug, projectId }: RoadmapPlace,
  signal: AbortSignal,
): AsyncGenerator<StreamEvent> {
  // Events received over all connections together; a reconnection passes it on to continue after
  // the last one.
  let count = 0
  let isOver = false
  let events = streamUnlockNextPhase(orgSlug, wsSlug, projectId)
  // The wait doubles with every round, also with those that do not pause: 1, 2, 4 and 8 seconds,
  // then 10 from there on.
  for (let wait = FIRST_PAUSE_MS; ; wait = Math.min(wait * 2, LONGEST_PAUSE_MS)) {
    const before = count
    let problem: unknown
    try {
      for await (const event of events) {
        count++
        yield event
        if (event.event === 'complete' || event.event === 'error') return
      }
    } catch (error) {
      problem = error
    }
    // Asked after a break and after a quiet end alike, since neither tells whether the work goes
    // on. A failed question gives null, which leads to another connection once events have
    // arrived.
    const answer = await getUnlockNextPhaseStatus(orgSlug, wsSlug, projectId).catch(() => null)
    if (signal.aborted) return
    // Nothing has come and the cloud does not say that it is running, so the start itself failed.
    // Reconnecting would wait for work that never began.
    if (!count && answer?.status !== 'running') {
      if (problem) throw problem
      return
    }
    if (answer?.status === 'error' || answer?.status === 'idle')
      return yield { event: 'error', data: { code: 'PHASE_UNLOCK_INTERRUPTED' } }
    // "completed" must be heard in two rounds running. After the first, one more connection may
    // still deliver the remaining events; after the second, an end without data is made up, and
    // its summary counts are zeros.
    if (answer?.status === 'completed' && isOver) return yield { event: 'complete', data: {} }
    isOver = answer?.status === 'completed'
    // New events or a finished run are followed up at once; only a round that brought nothing
    // waits.
    if (count === before && !isOver) await pause(wait, signal)
    events = reconnectUnlockProgress(orgSlug, wsSlug, projectId, count, signal)
  }
}

/**
 * Event data is unchecked, so a missing or mistyped count becomes 0.
 */
const numberOf = (value: unknown) => (typeof value === 'number' ? value : 0)
const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

function messageOf({ code, message }: Record<string, unknown>) {
  if (code === 'PHASE_UNLOCK_INTERRUPTED') return text('roadmapView.unlockInterrupted')
  const failed = text('roadmapView.unlockFailed')
  // A known failure gets its fixed text; for any other code the cloud's message goes through
  // `safeErrorMessage`, with the same text to fall back on.
  return code === 'PHASE_UNLOCK_FAILED' ? failed : safeErrorMessage(new Error(textOf(message)), failed)
}

/** Has the cloud create the cards of the next phase. The list of AI work tells how far it is, and that it has ended. */
export async function unlockNextPhase(place: RoadmapPlace, name: string, tray: Tray) {
  const { orgSlug, wsSlug, projectId } = place
  const state = unlockOf(projectId)
  // One run for each project at a time; a second call returns without touching the tray.
  if (state.get().isRunning) return
  state.set({ ...IDLE, isRunning: true })
  const id = unlockTaskId(projectId)
  tray.registerTask({
    id,
    type: 'unlock',
    status: 'running',
    progress: 0,
    eventIndex: 0,
    orgSlug,
    wsSlug,
    entityId: projectId,
    label: text('roadmapView.unlockingLabel', { name }),
    subjectTitle: name,
  })
  let eventIndex = 0
  let progress = 0
  const fail = (error: string) => {
    // The message first: whoever hears of the end looks whether there is one.
    state.set((now) => ({ ...now, error }))
    tray.updateTask(id, { status: 'error', terminalState: 'failed', eventIndex })
  }
  const say = (line: string) => {
    if (line) state.set((now) => ({ ...now, lines: [...now.lines, line] }))
  }
  let hasEnded = false
  try {
    for await (const { event, data } of eventsOf(place, session.signal)) {
      eventIndex++
      const fields = (data ?? {}) as Record<string, unknown>
      if (event === 'phase_started') {
        const phase = textOf(fields['phaseName'])
        progress = Math.max(progress, 10)
        tray.updateTask(id, { progress, eventIndex, ...(phase && { phase }) })
        say(phase && text('roadmapView.unlockingLabel', { name: phase }))
      } else if (event === 'task_created') {
        // Every event counts, not just tasks: a task that comes fifth gives 50, and from the tenth
        // on it stays at 90, which leaves 100 to the real end. `Math.max` keeps it from falling.
        progress = Math.max(progress, Math.min(10 + 8 * eventIndex, 90))
        tray.updateTask(id, { progress, eventIndex })
        say(textOf(fields['taskTitle']))
      } else if (event === 'complete') {
        hasEnded = true
        const summary = text('roadmapView.assignmentSummary', {
          assigned: numberOf(fields['agentsAssigned']),
          pipelines: numberOf(fields['pipelinesAssigned']),
          pending: numberOf(fields['assignmentPending']),
        })
        // As in `fail`, the state is set before the tray hears of the end, so the summary is there
        // for whoever looks then.
        state.set({ ...IDLE, summary })
        const label = text('aiTasks.phaseUnlocked')
        tray.updateTask(id, {
          status: 'complete',
          terminalState: 'completed',
          progress: 100,
          projectId,
          eventIndex,
          label,
        })
      } else if (event === 'error') {
        hasEnded = true
        fail(messageOf(fields))
      }
    }
    // The events ended without "complete" or "error", as after a sign-out or a start that brought
    // nothing.
    if (!hasEnded) tray.removeTask(id)
  } catch (error) {
    console.error('[unlock-frontend] error:', error)
    fail(safeErrorMessage(error, text('roadmapView.unlockFailed')))
  }
  // Keeps `error` and `summary`, so the outcome can still be read after the lines are gone.
  state.set((now) => ({ ...now, isRunning: false, lines: [] }))
}
