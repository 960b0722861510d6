import { Workflow } from 'lucide-react'
import type { PendingPipelineApproval } from '../../../../api/pipeline-runs.ts'
import type { Pipeline } from '../../../../api/pipelines.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { FitToHeightList } from '../../kit/FitToHeightList.tsx'
import { readWidgetLimit } from '../../kit/options.ts'
import { WidgetEmptyState } from '../../kit/states.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { HorizonSectionHeader, PipelineStageDots, ROW, SkeletonRows } from './parts.tsx'
import { pipelineStageStates, pipelineStatusBadge } from './pipeline-stages.ts'

interface RowProps {
  pipeline: Pipeline
  approvals: readonly PendingPipelineApproval[]
  onClick: (() => void) | undefined
}

function PipelineRow({ pipeline, approvals, onClick }: RowProps) {
  const t = useText()
  const stages = pipelineStageStates(pipeline, approvals)
  const badge = pipelineStatusBadge(pipeline, approvals)
  const blocked = stages.find(({ state }) => state === 'blocked')
  const current = stages.find(({ state }) => state === 'current')
  const look = blocked ? 'text-amber' : current ? 'text-blue' : 'text-faint'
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
    </li>
  )
}

/** The workflows, and those that wait for somebody. */
export default function PipelineStatusWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const { pipelines = [], pendingApprovals = [], tier2Loading } = data
  const { openDashboardPanel } = actions
  const open = openDashboardPanel && (() => openDashboardPanel('pipelines'))
  if (!pipelines.length)
    return tier2Loading ? (
      <SkeletonRows height="h-14" />
    ) : (
      <WidgetEmptyState icon={Workflow} title={t('dashboard.hz.noPipelines')} />
    )
  return (
    <>
      <HorizonSectionHeader
        icon={Workflow}
        hue="amber"
        label={t('dashboard.hz.pipelinesSection')}
        count={`${pipelines.filter(({ enabled }) => enabled).length}`}
        ariaLabel={t('dashboard.hz.openPipelinesPanel')}
        onClick={open}
      />
      <FitToHeightList as="ul" className="grid gap-2">
        {pipelines.slice(0, readWidgetLimit(config, 6)).map((pipeline) => (
          <PipelineRow key={pipeline.id} pipeline={pipeline} approvals={pendingApprovals} onClick={open} />
        ))}
      </FitToHeightList>
    </>
  )
}
