import { Hourglass, Play, Workflow } from 'lucide-react'
import type { Pipeline } from '../../../api/pipelines.ts'
import { useText } from '../../../core/i18n.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { useAttentionCount } from './catalogue.ts'
import { MetricPill } from './PipelineParts.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  pipelines: readonly Pipeline[]
}

/** The page in three figures. Apart, because they change with each run that its rows ask for. */
export function PageFigures({ orgSlug, wsSlug, pipelines }: Props) {
  const t = useText()
  const attention = useAttentionCount(orgSlug, wsSlug, pipelines)
  const runs = pipelines.reduce((sum, { _count }) => sum + (_count?.runs ?? 0), 0)
  return (
    <span className="mr-3 flex items-center gap-4 @max-4xl:hidden">
      <MetricPill
        icon={Workflow}
        label={t('pipelines.metrics.active')}
        value={formatNumber(pipelines.filter(({ enabled }) => enabled).length)}
        tooltip={t('pipelines.metrics.activeHint')}
      />
      <MetricPill
        icon={Play}
        label={t('pipelines.metrics.runs')}
        value={formatNumber(runs)}
        tooltip={t('pipelines.metrics.runsHint')}
      />
      <MetricPill
        icon={Hourglass}
        label={t('pipelines.metrics.attention')}
        value={formatNumber(attention)}
        tooltip={t('pipelines.metrics.attentionHint')}
      />
    </span>
  )
}
