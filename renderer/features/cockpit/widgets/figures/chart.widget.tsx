import { TriangleAlert } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { chartTypeLabelKey, isEmptyChartResult, normalizeChartSpec } from '../../charts/chart-spec.ts'
import { ChartPicture } from '../../charts/ChartPicture.tsx'
import { chartTypeIcon } from '../../charts/icons.ts'
import { useChart } from '../../charts/useChart.ts'
import { isCompactDensity, isXsDensity, useWidgetDensity, useWidgetHeight, useWidgetWidth } from '../../kit/density.tsx'
import { WidgetEmptyState, WidgetErrorState, WidgetLoadingState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'

/** A chart that somebody has put together. */
export default function ChartWidget({ data, config }: CockpitWidgetProps) {
  const t = useText()
  const density = useWidgetDensity()
  const room = {
    isCompact: isCompactDensity(density),
    isTiny: isXsDensity(density),
    width: useWidgetWidth(),
    height: useWidgetHeight(),
  }
  const spec = normalizeChartSpec(config)
  const canAsk = Boolean(data.orgSlug && data.wsSlug)
  const { data: result, isError, refetch } = useChart(data, spec)
  const Icon = chartTypeIcon(spec.chartType)
  const type = t(chartTypeLabelKey(spec.chartType))
  const body = () => {
    if (!canAsk)
      return (
        <WidgetEmptyState
          icon={Icon}
          title={t('cockpit.chart.incompleteTitle')}
          hint={t('cockpit.chart.incompleteDesc')}
        />
      )
    if (isError && !result)
      return (
        <WidgetErrorState
          title={t('cockpit.chart.errorTitle')}
          hint={t('cockpit.chart.errorDesc')}
          onRetry={() => void refetch()}
        />
      )
    if (result === undefined) return <WidgetLoadingState label={spec.label} />
    if (!result || isEmptyChartResult(result))
      return <WidgetEmptyState icon={Icon} title={t('cockpit.chart.emptyTitle')} hint={t('cockpit.chart.emptyDesc')} />
    return <ChartPicture spec={spec} result={result} room={room} />
  }
  return (
    <div data-chart-type={spec.chartType} className="flex min-h-0 flex-1 flex-col">
      <WidgetEyebrow
        icon={Icon}
        label={spec.label}
        meta={!room.isTiny && spec.label !== type && type}
        trailing={
          !room.isTiny &&
          result?.warnings?.length && (
            <span className="flex items-center gap-1 text-xs text-warning">
              <TriangleAlert size={12} aria-hidden />
              {t('cockpit.chart.warning')}
            </span>
          )
        }
      />
      {body()}
    </div>
  )
}
