/*
 * Turns the stored config of a widget into a chart spec, asks for its data and shows the one state
 * that fits: incomplete, failed, loading, empty or drawn. The spec also feeds the eyebrow above,
 * which therefore stays in place through all those states. Density and width decide how much of
 * the eyebrow is shown.
 */
import { TriangleAlert } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { chartTypeLabelKey, isEmptyChartResult, normalizeChartSpec } from '../../logic/chart-spec.ts'
import { ChartLoadingSkeleton } from '../../charts/ChartLoadingSkeleton.tsx'
import { ChartPicture } from '../../charts/ChartPicture.tsx'
import { chartTypeIcon } from '../../charts/icons.ts'
import { useChart } from '../../charts/useChart.ts'
import { isCompactDensity, isXsDensity, useWidgetDensity, useWidgetHeight, useWidgetWidth } from '../../kit/density.tsx'
import { WidgetEmptyState, WidgetErrorState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'

/**
 * From this width on the data mode has a badge; below it the mode joins the facts under the label.
 */
const BADGE_WIDTH = 320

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
  // Checked only in body, after useChart has run, because hooks must run in the same order on each
  // render.
  const canAsk = Boolean(data.orgSlug && data.wsSlug)
  const { data: result, isError, refetch } = useChart(data, spec)
  const Icon = chartTypeIcon(spec.chartType)
  const type = t(chartTypeLabelKey(spec.chartType))
  const mode = t(`cockpit.chart.modes.${spec.dataMode}`)
  // The name of a chart needs the line for itself where there is little room.
  const hasBadge = room.width >= BADGE_WIDTH
  // Entries that do not apply are false and are filtered out before joining. The type is left out
  // when the label already says it, so it is not read twice.
  const facts = [
    spec.label !== type && type,
    t('cockpit.chart.seriesShort', { count: spec.series.length }),
    !hasBadge && mode,
  ]
  // The order of the checks matters: each one relies on the earlier cases being gone.
  const body = () => {
    if (!canAsk)
      return (
        <WidgetEmptyState
          icon={Icon}
          title={t('cockpit.chart.incompleteTitle')}
          hint={t('cockpit.chart.incompleteDesc')}
        />
      )
    // A failed refetch does not take away a chart that is already there; the error shows only
    // without a result.
    if (isError && !result)
      return (
        <WidgetErrorState
          title={t('cockpit.chart.errorTitle')}
          hint={t('cockpit.chart.errorDesc')}
          onRetry={() => void refetch()}
        />
      )
    // Undefined means that nothing has arrived yet. A null result is an answer without data and
    // goes on to the empty state, so the two must not be merged.
    if (result === undefined) return <ChartLoadingSkeleton type={spec.chartType} label={spec.label} />
    if (!result || isEmptyChartResult(result))
      return <WidgetEmptyState icon={Icon} title={t('cockpit.chart.emptyTitle')} hint={t('cockpit.chart.emptyDesc')} />
    return <ChartPicture spec={spec} result={result} room={room} />
  }
  return (
    <div data-chart-type={spec.chartType} data-density={density} className="flex min-h-0 flex-1 flex-col">
      <WidgetEyebrow
        icon={Icon}
        label={spec.label}
        sub={!room.isTiny && facts.filter(Boolean).join(' · ')}
        trailing={
          !room.isTiny && (
            <>
              {Boolean(result?.warnings?.length) && (
                <Badge variant="warning">
                  <TriangleAlert aria-hidden />
                  {t('cockpit.chart.warning')}
                </Badge>
              )}
              {hasBadge && <Badge>{mode}</Badge>}
            </>
          )
        }
      />
      {body()}
    </div>
  )
}
