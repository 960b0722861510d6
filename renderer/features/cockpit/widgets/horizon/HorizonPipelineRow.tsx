/*
 * Shows one pipeline as a list row: name, status badge, the steps as dots and how many are done.
 * Steps and badge are both derived from the same pipeline and approvals, so a pending approval can
 * change either. The row itself only picks colours and the step worth naming.
 */
import { Workflow } from 'lucide-react'
import type { PendingPipelineApproval } from '../../../../api/pipeline-runs.ts'
import type { Pipeline } from '../../../../api/pipelines.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { PipelineStageDots, ROW } from './parts.tsx'
import { pipelineStageStates, pipelineStatusBadge } from './pipeline-stages.ts'

interface Props {
  pipeline: Pipeline
  /**
   * Handed on whole, not filtered for this pipeline here.
   */
  approvals: readonly PendingPipelineApproval[]
  /** Without it the row leads nowhere. */
  onClick?: (() => void) | undefined
  showDescription?: boolean
}

/** A workflow with its steps, and whether it waits for somebody. */
export function HorizonPipelineRow({ pipeline, approvals, onClick, showDescription = false }: Props) {
  const t = useText()
  const stages = pipelineStageStates(pipeline, approvals)
  const badge = pipelineStatusBadge(pipeline, approvals)
  // Only the first step in either state is used, so the order of the stages decides which one is
  // named.
  const blocked = stages.find(({ state }) => state === 'blocked')
  const current = stages.find(({ state }) => state === 'current')
  // A blocked step outranks a current one, in the colour here as in the name below.
  const look = blocked ? 'text-amber' : current ? 'text-blue' : 'text-faint'
  // The button's before layer stretches over its nearest positioned ancestor, which makes the row
  // clickable without wrapping it in a button. If no step is blocked or current, the badge's text
  // takes the place of the step's name. With two of five steps done the count reads 2/5; without
  // steps, dots and count are left out.
  return (
    <li className={ROW}>
      <span className="flex items-center gap-2">
        <Workflow size={14} aria-hidden className={badge.variant === 'accent' ? 'text-amber' : 'text-slate'} />
        {onClick ? (
          <button
            type="button"
            onClick={onClick}
            className="min-w-0 flex-1 truncate text-left font-medium before:absolute before:inset-0 before:rounded-lg"
          >
            {pipeline.name}
          </button>
        ) : (
          <span className="min-w-0 flex-1 truncate font-medium">{pipeline.name}</span>
        )}
        <Badge variant={badge.variant}>{t(badge.label)}</Badge>
      </span>
      {stages.length > 0 && (
        <>
          <PipelineStageDots stages={stages} />
          <span className="flex items-center gap-2 text-xs">
            <span className={`min-w-0 flex-1 truncate ${look}`}>{(blocked ?? current)?.name ?? t(badge.label)}</span>
            <span className="text-muted tabular-nums">
              {`${stages.filter(({ state }) => state === 'done').length}/${stages.length}`}
            </span>
          </span>
        </>
      )}
      {showDescription && pipeline.description && (
        <span className="truncate text-xs text-muted">{pipeline.description}</span>
      )}
    </li>
  )
}
