/*
 * Loads one run together with its events, approvals and agent questions, polls it while its status
 * asks for that, and offers the actions that people can take on it. Test runs use their stored
 * events; other runs are told from their step results and the live missions of their agents. Each
 * action goes through `send`, which carries it out, notes the time and reads the run again. That
 * time is compared with the age of the data, to block further actions and keep polling until fresh
 * data has come.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { PipelineRunNotFoundError } from '../../../api/errors.ts'
import { getAgentMissionDetail } from '../../../api/missions.ts'
import {
  approvePipelineTestApproval,
  getPipelineRun,
  listPipelineTestPendingApprovals,
  listStoredPipelineTestEvents,
  rejectPipelineTestApproval,
  type PipelineRun,
  type PipelineRunStatus,
} from '../../../api/pipeline-runs.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { currentLanguage, useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { DELEGATION_REFRESH_EVENT } from '../../../shell/delegation/delegation-count.ts'
import { changeOnce, type After } from '../../../ui/forms/change-once.ts'
import { useToldOnce } from '../state/useToldOnce.ts'
import { afterDecision, type Decision } from '../test-run/decisions.ts'
import type { PipelineTestEvent } from '../test-run/events.ts'
import { missionProgressToAgentEvents, runToTestEvents } from './run-events.ts'
import { buildRunTestState, stepsOf } from './run-state.ts'
import { INITIAL_TEST_RUN_STATE, type PendingTestApproval } from '../test-run/state.ts'

/**
 * A status missing here, such as `completed`, ends the polling unless a decision is newer than the
 * data.
 */
const RUN_POLL_INTERVALS: Partial<Record<PipelineRunStatus, number>> = {
  running: 2000,
  test_running: 2000,
  waiting_approval: 2000,
  waiting_input: 5000,
  waiting_recovery: 5000,
}

/** A step whose agent may go on only once somebody has allowed what it wants to do. */
export interface AgentQuestion {
  step: number
  missionId: string
}

/**
 * What one reading yields. It is cached as a whole, so the events and approvals belong to the run
 * beside them.
 */
interface LoadedRun {
  run: PipelineRun
  events: readonly PipelineTestEvent[]
  pendingApprovals: readonly PendingTestApproval[]
  questions: readonly AgentQuestion[]
  /** Why what some agent does right now is missing. */
  missionError: unknown
}

/** What the agents of a run are doing. Those whose work can't be read don't hide the others. */
async function readActiveMissions(orgSlug: string, wsSlug: string, run: PipelineRun) {
  // The keys are step numbers written as text: '2' becomes 2. Entries with another key or an id
  // that isn't text are dropped before anything is requested.
  const missions = Object.entries(run.dagState?.activeAgentMissionRuns ?? {})
    .map(([step, id]) => ({ step: Number(step), id: id as unknown }))
    .filter(
      (known): known is { step: number; id: string } => Number.isFinite(known.step) && typeof known.id === 'string',
    )
    .toSorted((one, other) => one.step - other.step)
  // allSettled keeps the order of its input, so `at` finds the mission for each detail below.
  // Filtering the details first would break that match.
  const details = await Promise.allSettled(missions.map(({ id }) => getAgentMissionDetail(orgSlug, wsSlug, id)))
  return {
    events: details.flatMap((detail, at) =>
      detail.status === 'fulfilled' ? missionProgressToAgentEvents(run, missions[at]!.step, detail.value.progress) : [],
    ),
    questions: details.flatMap((detail, at): AgentQuestion[] =>
      detail.status === 'fulfilled' && detail.value.status === 'awaiting_approval'
        ? [{ step: missions[at]!.step, missionId: missions[at]!.id }]
        : [],
    ),
    missionError: details.find((detail) => detail.status === 'rejected')?.reason as unknown,
  }
}

async function loadRun(orgSlug: string, wsSlug: string, runId: string): Promise<LoadedRun> {
  const run = await getPipelineRun(runId)
  if (run.isTestRun) {
    // Pending approvals are requested only while the test is running; otherwise the empty list
    // stands in without a request.
    const [stored, pendingApprovals] = await Promise.all([
      listStoredPipelineTestEvents(runId),
      run.status === 'test_running' ? listPipelineTestPendingApprovals(runId) : [],
    ])
    // A test without stored events is told from its step results instead.
    return {
      run,
      events: stored.length ? stored : runToTestEvents(run),
      pendingApprovals,
      questions: [],
      missionError: null,
    }
  }
  const { events, questions, missionError } = await readActiveMissions(orgSlug, wsSlug, run)
  // Live events go behind the stored ones, so the fold meets what an agent does now last.
  return {
    run,
    events: [...runToTestEvents(run), ...events],
    pendingApprovals: [],
    questions,
    missionError: missionError ?? null,
  }
}

/** One run of a workflow, read again for as long as it goes on, and what can be done with it. Another run has a hook of its own. */
export function usePipelineRun(runId: string) {
  const t = useText()
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const { addNotification } = useNotifications()
  const [selectedStepIndex, selectStep] = useState<number | null>(null)
  // Covers the sending and the reading after it, so `acting` holds throughout.
  const [isSending, setSending] = useState(false)
  /** When something was last decided: what was read before shows a gate that is behind us. */
  const [decidedAt, setDecidedAt] = useState(0)
  const query = useQuery({
    // Some of its words are made here, in the language of the reader.
    queryKey: ['pipeline-run-events', orgSlug, wsSlug, runId, currentLanguage()],
    queryFn: () => loadRun(orgSlug, wsSlug, runId),
    staleTime: 0,
    refetchInterval({ state: { data, dataUpdatedAt, error } }) {
      if (!data || error instanceof PipelineRunNotFoundError) return false
      // A status that isn't polled, such as `failed`, is still read every two seconds after a
      // retry, until data newer than the decision has come.
      return RUN_POLL_INTERVALS[data.run.status] ?? (dataUpdatedAt < decidedAt && 2000)
    },
  })

  const notFound = query.error instanceof PipelineRunNotFoundError
  const loadError = query.error && !notFound ? safeErrorMessage(query.error, t('common.loadingError')) : null
  // A run that isn't found hides what was read of it earlier. After any other error the last data
  // stays on the page beside the message.
  const loaded = notFound ? undefined : query.data
  useToldOnce(loadError)
  const missionError = loaded?.missionError
  useToldOnce(missionError ? safeErrorMessage(missionError, t('pipelines.runPage.activeMissionDetailsError')) : null)

  const run = loaded?.run ?? null
  const events = loaded?.events ?? []
  // The selection lives in this hook and not in the events, so it is laid over the state at each
  // render.
  const state = loaded
    ? { ...buildRunTestState(loaded.events, loaded.run, loaded.pendingApprovals), selectedStepIndex }
    : INITIAL_TEST_RUN_STATE

  const send = async (operation: () => Promise<unknown>, done: TextKey, after: Omit<After<PipelineRun>, 'read'>) => {
    setSending(true)
    try {
      await changeOnce(operation, {
        ...after,
        // By default refetch resolves even when reading fails. With throwOnError a failure
        // rejects, so old data isn't taken for the outcome, and `data!` holds.
        read: async () => (await query.refetch({ throwOnError: true })).data!.run,
      })
      addNotification({ type: 'success', message: t(done) })
      // Set before the last reading, so everything read earlier counts as outdated and `acting`
      // stays true until newer data arrives.
      setDecidedAt(Date.now())
      window.dispatchEvent(new Event(DELEGATION_REFRESH_EVENT))
      // Ends a reading that began before.
      await query.refetch()
    } catch (error) {
      // decidedAt stays as it was when the operation fails, so the same decision can be tried
      // again at once.
      addNotification({ type: 'error', message: safeErrorMessage(error, t('common.error')) })
    }
    // Reached after success and failure alike, since the catch doesn't throw again.
    setSending(false)
  }
  return {
    run,
    loading: query.isPending,
    loadError,
    notFound,
    /** Until the run is known as it is after a decision, nothing else can be decided. */
    acting: isSending || query.dataUpdatedAt < decidedAt,
    state,
    steps: run ? stepsOf(run) : [],
    questions: loaded?.questions ?? [],
    selectedStepEvents:
      selectedStepIndex === null ? [] : events.filter(({ stepIndex }) => stepIndex === selectedStepIndex),
    selectStep,
    // Wrapped, so that an argument from the caller, such as a click event, doesn't reach refetch
    // as its options.
    reload: () => query.refetch(),
    /** Sends what somebody decided. The words for it are `pipelines.runPage.<key>`. */
    act: (operation: () => Promise<unknown>, key: Decision | 'cancelled' | 'retrying' | 'resuming', gate?: number) =>
      send(
        operation,
        `pipelines.runPage.${key}`,
        key === 'approved' || key === 'rejected'
          ? afterDecision(key, gate)
          : {
              // Cancelling is done once the run says `cancelled`. Retrying and resuming are done
              // once the status differs from the one at the time of this render, as when `failed`
              // becomes `running`; a run cancelled meanwhile doesn't count.
              isDone: ({ status }) =>
                key === 'cancelled' ? status === key : status !== run?.status && status !== 'cancelled',
            },
      ),
    // `gate` is the step index of the approval. Both branches hand it to afterDecision along with
    // the decision, so the check concerns this gate and not another.
    resolveTestApproval: (gate: number, decision: Decision) =>
      decision === 'approved'
        ? send(
            () => approvePipelineTestApproval(runId, gate),
            'pipelines.testRun.approvalApplied',
            afterDecision(decision, gate),
          )
        : send(
            () => rejectPipelineTestApproval(runId, gate),
            'pipelines.testRun.rejectionApplied',
            afterDecision(decision, gate),
          ),
  }
}
