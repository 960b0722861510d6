/*
 * Derives the state of each step, and a status label for the whole workflow, from a pipeline and
 * the list of pending approvals. Both look up the run through the same helper, so the dots and the
 * badge describe the same run.
 */
import type { PendingPipelineApproval } from '../../../../api/pipeline-runs.ts'
import type { Pipeline } from '../../../../api/pipelines.ts'

export interface PipelineStage {
  name: string
  state: 'done' | 'current' | 'blocked' | 'todo'
}

type Approvals = readonly PendingPipelineApproval[]
/**
 * The first approval with the pipeline's id wins. No match means that no run is known here.
 */
const runOf = ({ id }: Pipeline, approvals: Approvals) => approvals.find(({ pipelineId }) => pipelineId === id)

/** Where the run of a workflow stands that somebody has to decide on. */
export function pipelineStageStates(pipeline: Pipeline, approvals: Approvals): PipelineStage[] {
  const run = runOf(pipeline, approvals)
  return pipeline.steps.map(({ label }, n) => ({
    name: label ?? '',
    state:
      !run || n > run.currentStep
        ? 'todo'
        : n < run.currentStep
          ? 'done'
          : run.status === 'waiting_approval'
            ? 'blocked'
            : 'current',
  }))
}

/** How a workflow stands, and the look that says so. */
export function pipelineStatusBadge(pipeline: Pipeline, approvals: Approvals) {
  const run = runOf(pipeline, approvals)
  // A waiting run comes before everything else, even on a disabled pipeline.
  if (run?.status === 'waiting_approval') return { label: 'dashboard.hz.statusGate', variant: 'accent' } as const
  // The order matters: a running pipeline says so even when disabled, and past runs count only for
  // one that is enabled.
  const label =
    run?.status === 'running'
      ? 'dashboard.hz.statusRunning'
      : !pipeline.enabled
        ? 'dashboard.hz.unavailable'
        : pipeline._count?.runs
          ? 'dashboard.hz.statusReady'
          : 'dashboard.hz.statusNeverRun'
  return { label, variant: 'default' } as const
}
