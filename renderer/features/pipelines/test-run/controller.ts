import {
  approvePipelineTestApproval,
  cancelPipelineTestRun,
  getLastPipelineTestRun,
  getPipelineRun,
  rejectPipelineTestApproval,
  testRunPipeline,
  testRunResolvedPipeline,
  type LastPipelineTestRun,
  type PipelineTestPreset,
} from '../../../api/pipeline-runs.ts'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { meaningOf, safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { createStore } from '../../../core/store.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { NewToast, ToastType } from '../../../core/toasts.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { afterDecision, type Decision } from './decisions.ts'
import { testEventPayload, type PipelineTestEvent } from './events.ts'
import { followTestRun } from './following.ts'
import { endSteps, foldTestEvents, INITIAL_TEST_RUN_STATE, shownStatuses, type PipelineTestState } from './state.ts'
import { presetOf, rebuildTestRunState, startedWith } from './stored-run.ts'

/** A frame: a run that is told anew brings thousands of events at once. */
const GATHERED_MS = 16
const TOASTS = new Set<unknown>(['success', 'info', 'warning', 'danger', 'critical'])

interface Place {
  orgSlug: string
  wsSlug: string
  /** Missing where the workflow was never saved: the one that applies to the card is tried. */
  pipelineId: string | undefined
}

export interface TestRunView {
  state: PipelineTestState
  /** The steps of this very run, whatever has become of the workflow since. Null while they are not known. */
  steps: readonly PipelineStep[] | null
  /** What it was started with, to start it once more. */
  preset: PipelineTestPreset | null
  /** There is an earlier run to look at. */
  hasPersistedRun: boolean
  isStarting: boolean
  isResolving: boolean
}

const FRESH: TestRunView = {
  state: INITIAL_TEST_RUN_STATE,
  steps: null,
  preset: null,
  hasPersistedRun: false,
  isStarting: false,
  isResolving: false,
}

/** What the graph shows of a run: it changes far less often than the run has something to say. */
export interface TestMarks extends Pick<PipelineTestState, 'phase' | 'stepStatuses' | 'selectedStepIndex'> {
  steps: TestRunView['steps']
}
const marksOf = ({ steps, state }: TestRunView): TestMarks => ({
  phase: state.phase,
  stepStatuses: shownStatuses(state),
  selectedStepIndex: state.selectedStepIndex,
  steps,
})
const areSameMarks = (one: TestMarks, other: TestMarks) =>
  one.phase === other.phase &&
  one.steps === other.steps &&
  one.selectedStepIndex === other.selectedStepIndex &&
  one.stepStatuses.size === other.stepStatuses.size &&
  [...one.stepStatuses].every(([step, status]) => other.stepStatuses.get(step) === status)

const since = (startedAt: number | null) => (startedAt === null ? 0 : Math.max(0, Date.now() - startedAt))

/** Null for a message that really came: the program tells of that by itself. */
function toastOf(event: PipelineTestEvent): NewToast | null {
  const { severity, message, deliveredChannels } = testEventPayload(event)
  if (Array.isArray(deliveredChannels) && deliveredChannels.includes('in_app')) return null
  return {
    type: TOASTS.has(severity) ? (severity as ToastType) : 'info',
    message: typeof message === 'string' ? message : '',
  }
}

/** Tries a workflow, and follows what comes of it for as long as it is shown. */
export function createTestRun({ orgSlug, wsSlug, pipelineId }: Place, tell: (toast: NewToast) => void) {
  const store = createStore(FRESH)
  const marks = createStore(marksOf(FRESH))
  store.subscribe(() =>
    marks.set((old) => {
      const next = marksOf(store.get())
      return areSameMarks(old, next) ? old : next
    }),
  )
  let isShown = false
  let isCancelling = false
  /** Counts the runs that were shown, so that an answer about an earlier one is known as such. */
  let generation = 0
  let following: AbortController | null = null
  let gathered: PipelineTestEvent[] = []
  /** The ended run that was shown last: it opens again at once. */
  let kept: Pick<TestRunView, 'state' | 'steps' | 'preset'> | null = null
  let timer: ReturnType<typeof setTimeout> | undefined

  const patch = (change: Partial<TestRunView>) => store.set((old) => ({ ...old, ...change }))
  const patchState = (change: Partial<PipelineTestState>) =>
    store.set((old) => ({ ...old, state: { ...old.state, ...change } }))
  const fail = (error: unknown, fallback: TextKey) => safeErrorMessage(error, text(fallback))

  const takeGathered = () => {
    clearTimeout(timer)
    timer = undefined
    const events = gathered
    gathered = []
    if (!events.length) return
    store.set((old) => {
      const started = events.findLast(({ type }) => type === 'test_started')
      const state = foldTestEvents(old.state, events)
      return {
        ...old,
        state,
        preset: (started && presetOf(testEventPayload(started)['testInput'], old.preset)) ?? old.preset,
        hasPersistedRun: old.hasPersistedRun || state.phase !== 'running',
      }
    })
    for (const event of events) {
      const toast = event.type === 'notification_preview' && toastOf(event)
      if (toast) tell(toast)
    }
  }
  const stop = () => {
    following?.abort()
    following = null
    takeGathered()
  }
  const follow = () => {
    const { runId, events, phase, connectionLost } = store.get().state
    if (!isShown || following || phase !== 'running' || !runId || connectionLost) return
    const own = new AbortController()
    following = own
    const take = (event: PipelineTestEvent) => {
      gathered.push(event)
      timer ??= setTimeout(takeGathered, GATHERED_MS)
    }
    void followTestRun(runId, events, take, own.signal).then((lost) => {
      if (following !== own) return
      stop()
      const { startedAt } = store.get().state
      if (!lost) return
      const error = fail(lost.error, 'pipelines.testRun.connectionLost')
      patchState({ connectionLost: true, error, duration: since(startedAt) })
    })
  }
  /** Shows another run, or none. */
  const show = (change: Partial<TestRunView> & Pick<TestRunView, 'state'>) => {
    stop()
    generation++
    patch(change)
    follow()
  }

  const readLast = () => (pipelineId ? getLastPipelineTestRun(orgSlug, wsSlug, pipelineId) : Promise.resolve(null))
  /** Takes up a run that the cloud has kept, with the steps that it had. */
  const open = async (last: LastPipelineTestRun, isWanted: () => boolean) => {
    const run = await getPipelineRun(last.runId).catch(() => null)
    if (!isWanted()) return
    const steps = run?.definitionSnapshot?.steps ?? run?.pipeline.steps ?? null
    const preset = presetOf(last.testInput, run && startedWith(run)) ?? store.get().preset
    const startedAt = last.startedAt ? Date.parse(last.startedAt) : Date.now()
    const begun = { ...INITIAL_TEST_RUN_STATE, phase: 'running', runId: last.runId, startedAt } as const
    // What was said before is no news: it raises no messages, and the stream goes on behind it.
    const told = last.events.filter(({ index }) => index !== undefined)
    const state = last.status === 'test_running' ? foldTestEvents(begun, told) : rebuildTestRunState(last)
    show({ state, steps, preset, hasPersistedRun: state.phase !== 'running' })
  }
  const isUntouched = (at: number) => () => {
    const { state, isStarting } = store.get()
    return isShown && at === generation && state.phase === 'idle' && !isStarting
  }
  const findLast = async () => {
    const isWanted = isUntouched(generation)
    const last = await readLast().catch(() => undefined)
    if (last === undefined || !isWanted()) return
    if (last?.status === 'test_running') return open(last, isWanted)
    patch({ hasPersistedRun: Boolean(last?.events.length), preset: presetOf(last?.testInput) })
  }

  /** A test that has begun though nobody heard of it: the answer to its start was lost. */
  const findBegun = async (reading: Promise<LastPipelineTestRun | null>) => {
    const before = await reading
    const last = await readLast()
    return last?.runId === before?.runId ? null : last
  }
  const start = async (preset: PipelineTestPreset) => {
    if (store.get().isStarting) return
    patch({ isStarting: true, preset })
    // Asked for a moment earlier: the clocks of two computers would not tell which test came last.
    const before = readLast()
    before.catch(() => undefined)
    try {
      const { runId } = await (pipelineId
        ? testRunPipeline(orgSlug, wsSlug, pipelineId, preset)
        : testRunResolvedPipeline(orgSlug, wsSlug, preset))
      const state = { ...INITIAL_TEST_RUN_STATE, phase: 'running', runId, startedAt: Date.now() } as const
      show({ state, steps: preset.steps ?? null, hasPersistedRun: false })
    } catch (error) {
      // After a plain refusal, one that has begun is somebody else's.
      const begun = meaningOf(error) === 'unanswered' && (await lookBriefly(findBegun(before)))
      if (begun) return await open(begun, () => isShown)
      // The run before it did not fail: it is no longer shown.
      const message = fail(error, 'pipelines.testRun.testRunError')
      show({ state: { ...INITIAL_TEST_RUN_STATE, phase: 'failed', error: message }, steps: null })
    } finally {
      patch({ isStarting: false })
    }
  }

  return {
    get: store.get,
    subscribe: store.subscribe,
    marks,

    /** Follows the run that goes on, here or in the cloud, until the returned function is called. */
    enter() {
      isShown = true
      follow()
      if (store.get().state.phase === 'idle') void findLast()
      return () => {
        isShown = false
        stop()
      }
    },

    openPresetSelector() {
      const { phase } = store.get().state
      if (phase !== 'running' && phase !== 'configuring')
        show({ state: { ...INITIAL_TEST_RUN_STATE, phase: 'configuring' }, steps: null })
    },
    start,
    /** Once more on the same card, with the same answers. */
    rerun(change: Partial<PipelineTestPreset> = {}) {
      const { preset } = store.get()
      if (preset) void start({ ...preset, ...change })
    },

    async cancel() {
      const { runId } = store.get().state
      if (!runId || isCancelling) return
      isCancelling = true
      const at = generation
      try {
        await cancelPipelineTestRun(runId)
        if (at !== generation) return
        stop()
        const { startedAt, duration, stepStatuses } = store.get().state
        patchState({
          phase: 'cancelled',
          stepStatuses: endSteps(stepStatuses, 'cancelled'),
          pendingApprovals: [],
          error: null,
          connectionLost: false,
          duration: duration ?? since(startedAt),
        })
        patch({ hasPersistedRun: true })
      } catch (error) {
        if (at === generation) patchState({ error: fail(error, 'pipelines.testRun.cancelFailed') })
      } finally {
        isCancelling = false
      }
    },
    reconnect() {
      if (!store.get().state.connectionLost) return
      patchState({ connectionLost: false, error: null, duration: null })
      follow()
    },

    async resolveApproval(stepIndex: number, decision: Decision) {
      const { state, isResolving } = store.get()
      if (!state.runId || isResolving) return
      const at = generation
      patch({ isResolving: true })
      try {
        const send = decision === 'approved' ? approvePipelineTestApproval : rejectPipelineTestApproval
        const { runId } = state
        await changeOnce(() => send(runId, stepIndex), {
          ...afterDecision(decision, stepIndex),
          read: () => getPipelineRun(runId),
        })
        // A gate in a loop may have asked again meanwhile.
        const answered = state.pendingApprovals.find((approval) => approval.stepIndex === stepIndex)
        if (at === generation)
          patchState({
            pendingApprovals: store.get().state.pendingApprovals.filter((approval) => approval !== answered),
            error: null,
          })
      } catch (error) {
        if (at === generation) patchState({ error: fail(error, 'common.error') })
      } finally {
        patch({ isResolving: false })
      }
    },

    /** Forgets the run, which goes on in the cloud. */
    reset() {
      const { state, steps, preset } = store.get()
      const hasEnded = state.runId !== null && state.phase !== 'running'
      kept = hasEnded ? { state: { ...state, selectedStepIndex: null }, steps, preset } : null
      show({ state: INITIAL_TEST_RUN_STATE, steps: null, preset: null })
    },
    selectStep: (selectedStepIndex: number | null) => patchState({ selectedStepIndex }),
    async loadLastRun() {
      const known = kept
      if (known) show(known)
      const at = generation
      try {
        const last = await readLast()
        // Somebody else may have tried it since.
        if (!last?.events.length || last.runId === known?.state.runId) return
        const isWanted = () => isShown && at === generation && !store.get().isStarting
        await open(last, known ? isWanted : isUntouched(at))
      } catch (error) {
        if (!known) tell({ type: 'error', message: fail(error, 'pipelines.api.fetchError') })
      }
    },
  }
}
export type TestRun = ReturnType<typeof createTestRun>
