/*
 * Works out what one person can do with a run from its status, its waiting gates and that person's
 * rights. Each action wraps an API call in act from the run hook, together with the name of its
 * outcome. A key that is absent means not allowed or not fitting, and the views draw their buttons
 * by that.
 */
import {
  approvePipelineRun,
  cancelPipelineRun,
  cancelPipelineTestRun,
  recoverPipelineRun,
  rejectPipelineRun,
  resumePipelineRun,
  retryPipelineRun,
  type PipelineRun,
} from '../../../api/pipeline-runs.ts'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { pendingGateIndices } from './run-state.ts'
import type { usePipelineRun } from './usePipelineRun.ts'

export interface Gate {
  index: number
  /** The run as a whole has no step that asks. */
  label: string
  /** Missing for who is not asked. */
  decide: ((isApproved: boolean) => void) | undefined
}

export interface RunActions {
  gates: Gate[]
  decideRun?: (isApproved: boolean) => void
  cancel?: () => void
  retry?: () => void
  resume?: () => void
  retryStep?: () => void
}

interface Person {
  userId: string | undefined
  canApprove: boolean
  canRun: boolean
}

/**
 * Lacks test_running, which has a cancel call of its own below.
 */
const CANCELLABLE = new Set(['running', 'waiting_approval', 'waiting_input', 'waiting_recovery'])

/** What this person can do with a run as it stands. What is missing has no button. */
export function runActionsOf(
  run: PipelineRun,
  steps: readonly PipelineStep[],
  { userId, canApprove, canRun }: Person,
  act: ReturnType<typeof usePipelineRun>['act'],
): RunActions {
  const { id, status, isTestRun } = run
  // Without an index the answer is about the run as a whole and carries an empty object. The test
  // is for undefined, so step 0 is sent as { stepIndex: 0 }.
  const decide = (isApproved: boolean, stepIndex?: number) => {
    const decision = stepIndex === undefined ? {} : { stepIndex }
    void (isApproved
      ? act(() => approvePipelineRun(id, decision), 'approved', stepIndex)
      : act(() => rejectPipelineRun(id, decision), 'rejected', stepIndex))
  }
  const gates = pendingGateIndices(run, steps).map((index): Gate => {
    const step = steps[index]
    // Needs both the permission and a place among the gate's approvers. Otherwise the gate stays
    // in the list with no decide, so that it can still be shown as waiting.
    const isAsked =
      canApprove && userId !== undefined && step?.type === 'approval_gate' && step.approverIds?.includes(userId)
    return {
      index,
      label: step?.label ?? '',
      decide: isAsked ? (isApproved) => decide(isApproved, index) : undefined,
    }
  })
  // Test runs can be cancelled, but not retried, resumed or recovered.
  const isReal = canRun && !isTestRun
  // Spreading false adds no key, so an action that does not apply is absent rather than undefined.
  // The two cancel entries exclude each other by status. The decision on the whole run is offered
  // only if no gate was found; otherwise each answer has to name its gate.
  return {
    gates,
    ...(canApprove &&
      status === 'waiting_approval' &&
      !gates.length && { decideRun: (isApproved) => decide(isApproved) }),
    ...(canRun &&
      status === 'test_running' && { cancel: () => void act(() => cancelPipelineTestRun(id), 'cancelled') }),
    ...(canRun && CANCELLABLE.has(status) && { cancel: () => void act(() => cancelPipelineRun(id), 'cancelled') }),
    ...(isReal && status === 'failed' && { retry: () => void act(() => retryPipelineRun(id), 'retrying') }),
    ...(isReal && status === 'waiting_input' && { resume: () => void act(() => resumePipelineRun(id), 'resuming') }),
    ...(isReal &&
      status === 'waiting_recovery' && {
        retryStep: () => void act(() => recoverPipelineRun(id, { action: 'retry_same' }), 'retrying'),
      }),
  }
}
