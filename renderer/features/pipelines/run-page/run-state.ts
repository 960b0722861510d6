/*
 * Builds the state that the test view shows for a stored run. The events are folded first, then
 * the present knowledge of the run is laid over the result: phase, times, approvals and open gates
 * replace what was told, and step statuses are corrected in a fixed sequence. Nothing passed in is
 * changed.
 */
import type { PipelineRun, PipelineRunStatus } from '../../../api/pipeline-runs.ts'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import type { PipelineTestEvent } from '../test-run/events.ts'
import {
  foldTestEvents,
  INITIAL_TEST_RUN_STATE,
  type PendingTestApproval,
  type PipelineStepStatus,
  type PipelineTestPhase,
  type PipelineTestState,
} from '../test-run/state.ts'

/**
 * A run at a gate still counts as running; its gates are told by openGates. A status without an
 * entry, such as `waiting_recovery`, becomes `idle`.
 */
const PHASES: Partial<Record<PipelineRunStatus, PipelineTestPhase>> = {
  running: 'running',
  test_running: 'running',
  waiting_approval: 'running',
  waiting_input: 'waiting_input',
  completed: 'completed',
  failed: 'failed',
  cancelled: 'cancelled',
}
export const runStatusToPhase = (status: PipelineRunStatus): PipelineTestPhase => PHASES[status] ?? 'idle'

/**
 * Null means that the run has no end yet, which lets RunTime go on counting. An end before the
 * start gives 0.
 */
const durationOf = ({ startedAt, completedAt }: PipelineRun) =>
  completedAt ? Math.max(0, Date.parse(completedAt) - Date.parse(startedAt)) : null

/**
 * One shared array, so that runs without steps get the same reference each time.
 */
const NONE: readonly PipelineStep[] = []
/** As they were when the run began. */
export const stepsOf = ({ definitionSnapshot, pipeline }: PipelineRun): readonly PipelineStep[] =>
  definitionSnapshot?.steps ?? (pipeline as PipelineRun['pipeline'] | undefined)?.steps ?? NONE

/** The run as a test would show it: what its events say, and above that what the cloud knows of it now. */
export function buildRunTestState(
  events: readonly PipelineTestEvent[],
  run: PipelineRun,
  pendingApprovals: readonly PendingTestApproval[],
): PipelineTestState {
  const { id: runId, status, startedAt, stepResults = [], dagState } = run
  const told = foldTestEvents({ ...INITIAL_TEST_RUN_STATE, ...(dagState && { dagState }) }, events)
  const phase = runStatusToPhase(status)
  // A copy, so that marking doesn't reach into the folded state.
  const statuses = new Map(told.stepStatuses)
  // Sets a status unless the present one is in `closed`. A step without any status is set too, and
  // a later call can overrule an earlier one, so the order of the calls counts.
  const mark = (steps: readonly number[], now: PipelineStepStatus, closed: readonly (string | undefined)[]) => {
    for (const step of steps) if (!closed.includes(statuses.get(step))) statuses.set(step, now)
  }
  const decided = ['failed', 'skipped', 'completed']
  mark(
    pendingApprovals.map(({ stepIndex }) => stepIndex),
    'running',
    decided,
  )
  mark(dagState?.activeSteps ?? [], 'running', [...decided, 'waiting_input'])
  if (status === 'waiting_approval') mark(dagState?.pendingApprovalIndices ?? [], 'running', decided)
  // Nothing is closed here: waiting for input overrules even a step that was told as completed.
  mark(dagState?.waitingInputStepIndices ?? [], 'waiting_input', [])
  const waiting = stepResults.filter((result) => result.status === 'waiting_input')
  mark(
    waiting.map(({ stepIndex }) => stepIndex),
    'waiting_input',
    [],
  )

  return {
    ...told,
    phase,
    runId,
    pendingApprovals,
    stepStatuses: statuses,
    openGates: pendingGateIndices(run, stepsOf(run)),
    startedAt: Date.parse(startedAt),
    duration: durationOf(run),
    error: phase === 'failed' ? told.error : null,
  }
}

/** The gates at which a run waits for somebody. */
export function pendingGateIndices(run: PipelineRun, steps: readonly PipelineStep[]): number[] {
  const { status, stepResults, dagState, currentStep } = run
  if (status !== 'waiting_approval') return []
  const isOpen = (index: number) =>
    steps[index]?.type === 'approval_gate' && !stepResults?.some(({ stepIndex }) => stepIndex === index)
  // A gate with any result is behind the run. If no listed index is open, the current step is
  // tried and then the one before: with currentStep 3 and an open gate at 2, the answer is [2].
  const known = [...(dagState?.pendingApprovalIndices ?? []), ...(dagState?.activeSteps ?? [])].filter(isOpen)
  // Older runs remember no more than where they stand.
  const found = known.length ? known : [currentStep, currentStep - 1].filter(isOpen).slice(0, 1)
  // A gate may stand in both lists: [4, 2, 4] becomes [2, 4].
  return [...new Set(found)].toSorted((one, other) => one - other)
}
