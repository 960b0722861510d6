import type { ChartSeries, ChartSpec, ChartType, MetricSource, TimeRange } from '../../../api/cockpit-figures.ts'
import { text } from '../../../core/i18n.ts'
import { withChange, type Change } from '../logic/with-change.ts'
import {
  buildDefaultChartSpec,
  CHART_DEFAULT_GROUP_BY,
  isPointChart,
  seriesScope,
  sourceLabelKey,
} from '../logic/chart-spec.ts'

/** The steps that suit a period. */
const BUCKETS: Record<TimeRange, ChartSpec['timeBucket']> = {
  '7d': 'day',
  '30d': 'day',
  '90d': 'week',
  '365d': 'month',
}

export const updateSeriesAt = (spec: ChartSpec, at: number, change: Change<ChartSeries>): ChartSpec => ({
  ...spec,
  series: spec.series.map((one, n) => (n === at ? withChange(one, change) : one)),
})

/** A chart counts something: its last series stays. */
export const removeSeriesAt = (spec: ChartSpec, at: number): ChartSpec =>
  spec.series.length < 2 ? spec : { ...spec, series: spec.series.filter((_, n) => n !== at) }

export function appendChartSeries(spec: ChartSpec, lockProjectId: string | undefined): ChartSpec {
  const { series, dataMode, chartType } = spec
  const isOdd = series.length % 2 === 1
  const source = isOdd ? 'agents' : 'cards'
  const added: ChartSeries = {
    id: `${source}-${Date.now().toString(36)}`,
    label: text(sourceLabelKey(source)),
    source,
    measure: 'count',
    ...(dataMode === 'categorical' && { groupBy: CHART_DEFAULT_GROUP_BY[source] }),
    role: chartType === 'comboBarLine' && isOdd ? 'line' : 'value',
    ...seriesScope(source, lockProjectId),
  }
  return { ...spec, series: [...series, added] }
}

export function withSeriesSource(spec: ChartSpec, at: number, source: MetricSource, lockProjectId: string | undefined) {
  const isGrouped = spec.dataMode === 'categorical' || !isPointChart(spec.chartType)
  return updateSeriesAt(spec, at, {
    source,
    label: text(sourceLabelKey(source)),
    groupBy: isGrouped ? CHART_DEFAULT_GROUP_BY[source] : undefined,
    scope: undefined,
    ...seriesScope(source, lockProjectId),
  })
}

export const withTimeRange = (spec: ChartSpec, timeRange: TimeRange): ChartSpec => ({
  ...spec,
  timeRange,
  timeBucket: BUCKETS[timeRange]!,
})

/**
 * A kind of chart begins with its own series, and keeps how the old one looked. The current kind does too: it is the way
 * back to where it began.
 */
export function withChartType(spec: ChartSpec, type: ChartType, lockProjectId: string | undefined): ChartSpec {
  const next = buildDefaultChartSpec(type, lockProjectId)
  // "Bars" would be no name for a pie.
  const isOwnName = spec.label.trim() && spec.label !== buildDefaultChartSpec(spec.chartType).label
  return {
    ...next,
    palette: spec.palette ?? next.palette,
    legend: spec.legend ?? next.legend,
    tooltip: spec.tooltip ?? next.tooltip,
    ...(isOwnName && { label: spec.label }),
  }
}
