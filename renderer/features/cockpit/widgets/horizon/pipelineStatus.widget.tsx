/*
 * Lists the workflows under a header that counts the enabled ones. The pending approvals are
 * handed to each row along with its pipeline. The header and the rows share one click handler,
 * which opens the pipelines panel.
 */
import { Workflow } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { FitToHeightList } from '../../kit/FitToHeightList.tsx'
import { readWidgetLimit } from '../../kit/options.ts'
import { WidgetEmptyState, WidgetErrorState } from '../../kit/states.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { HorizonSectionHeader, SkeletonRows } from './parts.tsx'
import { HorizonPipelineRow } from './HorizonPipelineRow.tsx'

/** The workflows, and those that wait for somebody. */
export default function PipelineStatusWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const { pipelines = [], pendingApprovals = [], tier2Loading } = data
  const { openDashboardPanel } = actions
  // Stays undefined when the action is missing, and the header then draws no button.
  const open = openDashboardPanel && (() => openDashboardPanel('pipelines'))
  // Only an empty list gets this far, so pipelines already there stay visible during loading.
  // Loading is tested before the error, and the empty state is left for a list known to have
  // nothing in it.
  if (!pipelines.length)
    return tier2Loading ? (
      <SkeletonRows height="h-14" />
    ) : data.unknown?.includes('pipelines') ? (
      <WidgetErrorState />
    ) : (
      <WidgetEmptyState icon={Workflow} title={t('dashboard.hz.noPipelines')} />
    )
  // The header counts enabled pipelines in the whole list, while the rows are cut to the limit and
  // include disabled ones. The two numbers need not agree.
  return (
    <>
      <HorizonSectionHeader
        icon={Workflow}
        hue="amber"
        label={t('dashboard.hz.pipelinesSection')}
        count={t('dashboard.hz.enabledPipelines', { count: pipelines.filter(({ enabled }) => enabled).length })}
        ariaLabel={t('dashboard.hz.openPipelinesPanel')}
        onClick={open}
      />
      <FitToHeightList as="ul" className="grid gap-2">
        {pipelines.slice(0, readWidgetLimit(config, 6)).map((pipeline) => (
          <HorizonPipelineRow key={pipeline.id} pipeline={pipeline} approvals={pendingApprovals} onClick={open} />
        ))}
      </FitToHeightList>
    </>
  )
}
