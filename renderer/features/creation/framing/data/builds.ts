import { executeProjectDraft, getProjectDraft } from '../../../../api/project-drafts.ts'
import { reconnectDraftProgress } from '../../../../api/progress-streams.ts'
import type { AiTask } from '../../../../contexts/ai-tasks/task.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import type { StreamEvent } from '../../../../core/event-streams.ts'
import { text } from '../../../../core/i18n.ts'
import { pause } from '../../../../core/pause.ts'
import { registerSignOutReset } from '../../../../core/sign-out.ts'
import { createStore, type Store } from '../../../../core/store.ts'
import { NEW_BUILD, phasesOf, takeBuildEvent, type BuildState } from '../logic/build-progress.ts'

const FIRST_PAUSE_MS = 1000
const LONGEST_PAUSE_MS = 10_000

/** The person's list of AI work, which outlives the wizard. */
export interface Tray {
  registerTask(task: AiTask): void
  updateTask(id: string, patch: Partial<AiTask>): void
}

interface BuildPlace {
  orgSlug: string
  wsSlug: string
  draftId: string
  /** The project that is to be filled; a new one without it. */
  projectId: string | null
  /** What the project is called. */
  name: string
}

export interface Build {
  state: Pick<Store<BuildState>, 'get' | 'subscribe'>
  /** It was cut off in the cloud, and has to be begun anew. */
  isInterrupted(): boolean
  /** While somebody watches, nobody else need say that it is done. */
  watch(): () => void
}

/** By draft. They go on when the wizard is left, and are found again when somebody returns. */
const running = new Map<string, Build>()
let session = new AbortController()
registerSignOutReset(() => {
  session.abort()
  session = new AbortController()
  running.clear()
})

/** A project that stands already. */
export const finishedBuild = (projectId: string, phaseNames: readonly string[]): Build => ({
  state: createStore<BuildState>({
    ...NEW_BUILD,
    stage: 'complete',
    progress: 100,
    projectId,
    phases: phasesOf(phaseNames),
  }),
  isInterrupted: () => false,
  watch: () => () => {},
})

/**
 * Has the cloud build the project, or follows it when that has begun: after a reload, for a colleague, or after a
 * stream that broke off. Only the draft says how it ended when the events don't.
 */
export function followBuild(place: BuildPlace, tray: Tray, hasBegun: boolean): Build {
  const { orgSlug, wsSlug, draftId, projectId, name } = place
  const known = running.get(draftId)
  if (known) return known

  const state = createStore(NEW_BUILD)
  const { signal } = session
  const taskId = `draft-${draftId}`
  const interrupted = text('wizard.error.executionInterrupted')
  let eventIndex = 0
  let watchers = 0
  let isInterrupted = false

  const end = (changes: Partial<BuildState>, patch: Partial<AiTask>) => {
    running.delete(draftId)
    tray.updateTask(taskId, { ...patch, eventIndex, notifyOnComplete: watchers === 0 })
    state.set((now) => ({ ...now, ...changes }))
  }
  const finish = (next: BuildState) =>
    end(next, {
      status: 'complete',
      terminalState: 'completed',
      progress: 100,
      projectId: next.projectId,
      label: text('aiTasks.projectCreated'),
    })
  const fail = (error: unknown) => {
    const message = safeErrorMessage(error, text('wizard.exec.unknownError'))
    isInterrupted = message === interrupted
    end({ stage: 'error', error: message }, { status: 'error', terminalState: 'failed' })
  }

  /** Whether it was the last one. */
  const take = ({ event, data }: StreamEvent) => {
    eventIndex++
    const fields = (data ?? {}) as Record<string, unknown>
    if (event === 'error' || event === 'cancelled') {
      fail(new Error(typeof fields['message'] === 'string' ? fields['message'] : ''))
      return true
    }
    const next = takeBuildEvent(state.get(), event, fields)
    if (next.stage === 'complete') {
      finish(next)
      return true
    }
    state.set(next)
    // After a reload the list follows by itself, from where it was.
    if (!hasBegun) tray.updateTask(taskId, { progress: next.progress, eventIndex })
    return false
  }

  /** Whether the draft says that it is over. */
  const isOver = async (problem: unknown) => {
    const draft = await getProjectDraft(orgSlug, wsSlug, draftId).catch(() => null)
    if (signal.aborted) return true
    if (!draft) return false
    if (draft.status === 'completed') {
      const phases = phasesOf((draft.roadmap?.phases ?? []).map(({ name }) => name))
      finish({ ...state.get(), stage: 'complete', progress: 100, projectId: draft.projectId ?? '', phases })
      return true
    }
    const isCutOff = problem instanceof Error && problem.message === interrupted
    if (draft.status === 'generating' && !isCutOff) return false
    fail(problem ?? new Error(interrupted))
    return true
  }

  const play = async () => {
    let events = hasBegun
      ? reconnectDraftProgress(orgSlug, wsSlug, draftId, 0, signal)
      : executeProjectDraft(orgSlug, wsSlug, draftId, projectId, signal)
    for (let wait = FIRST_PAUSE_MS; !signal.aborted; wait = Math.min(wait * 2, LONGEST_PAUSE_MS)) {
      const before = eventIndex
      let problem: unknown
      try {
        for await (const event of events) if (take(event)) return
      } catch (error) {
        problem = error
      }
      if (signal.aborted || (await isOver(problem))) return
      if (eventIndex > before) wait = FIRST_PAUSE_MS
      await pause(wait, signal)
      events = reconnectDraftProgress(orgSlug, wsSlug, draftId, eventIndex, signal)
    }
  }

  if (!hasBegun)
    tray.registerTask({
      id: taskId,
      type: 'wizard',
      label: text('wizard.exec.creatingProject'),
      subjectTitle: name,
      status: 'running',
      progress: 0,
      orgSlug,
      wsSlug,
      entityId: draftId,
      eventIndex: 0,
    })

  const build: Build = {
    state,
    isInterrupted: () => isInterrupted,
    watch() {
      watchers++
      // The list is stored as it stands when the window closes, and may be all that is open next time.
      const leave = () => tray.updateTask(taskId, { notifyOnComplete: true })
      window.addEventListener('pagehide', leave)
      tray.updateTask(taskId, { notifyOnComplete: false })
      return () => {
        window.removeEventListener('pagehide', leave)
        watchers--
        if (!watchers && state.get().stage === 'running') leave()
      }
    },
  }
  running.set(draftId, build)
  void play()
  return build
}
