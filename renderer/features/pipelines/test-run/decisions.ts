import type { PipelineRun } from '../../../api/pipeline-runs.ts'
import { text } from '../../../core/i18n.ts'

export type Decision = 'approved' | 'rejected'

/** How a gate was decided, or the last one where none is named. Nothing while it waits: a loop asks again and again. */
function decisionAt({ status, dagState, stepResults = [] }: PipelineRun, gate?: number): unknown {
  const isOpen = gate === undefined ? status === 'waiting_approval' : dagState?.pendingApprovalIndices?.includes(gate)
  if (isOpen) return undefined
  const decided = stepResults.findLast(
    ({ type, stepIndex }) => type === 'approval_gate' && (gate === undefined || stepIndex === gate),
  )
  return decided?.data?.['decision']
}

/** For `changeOnce`: two people may stand at one gate, and who comes too late reads what the other has decided. */
export const afterDecision = (wanted: Decision, gate?: number) => ({
  isDone: (run: PipelineRun) => decisionAt(run, gate) === wanted,
  overtakenBy(run: PipelineRun) {
    const decision = decisionAt(run, gate)
    if (decision === 'approved') return text('pipelines.testRun.approvedBefore')
    return decision === 'rejected' ? text('pipelines.testRun.rejectedBefore') : undefined
  },
})
