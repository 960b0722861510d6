import type { PendingPipelineApproval } from '../../../../api/pipeline-runs.ts'
import type { Pipeline } from '../../../../api/pipelines.ts'
import type { BadgeVariant } from '../../../../ui/Badge.tsx'

export interface PipelineStage {
  name: string
  state: 'done' | 'current' | 'blocked' | 'todo'
}

type Approvals = readonly PendingPipelineApproval[]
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

export function pipelineStatusBadge(pipeline: Pipeline, approvals: Approvals) {
  const run = runOf(pipeline, approvals)
  const of = (label: string, variant: BadgeVariant = 'default') => ({
    label: `dashboard.hz.${label}` as const,
    variant,
  })
  if (run?.status === 'waiting_approval') return of('statusGate', 'accent')
  if (run?.status === 'running') return of('statusRunning')
  if (!pipeline.enabled) return of('unavailable')
  return of(pipeline._count?.runs ? 'statusReady' : 'statusNeverRun')
}
