import type {
  ChartDataMode,
  ChartResult,
  ChartSeries,
  ChartSpec,
  ChartType,
  GroupKey,
  MetricSource,
} from '../../../api/cockpit-figures.ts'
import type { WidgetConfig } from '../../../api/cockpit-views.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'

const TIME: ReadonlySet<ChartType> = new Set(['line', 'multiline', 'comboBarLine', 'burndown', 'calendarHeatmap'])
const CIRCULAR: ReadonlySet<ChartType> = new Set(['donut', 'pie', 'multiPie', 'polarArea'])
const POINT: ReadonlySet<ChartType> = new Set(['scatter', 'bubble'])
const SVG: ReadonlySet<ChartType> = new Set(['heatmap', 'treemap', 'calendarHeatmap'])

export const isCircularChart = (type: ChartType) => CIRCULAR.has(type)
export const isPointChart = (type: ChartType) => POINT.has(type)
/** Drawn by the page itself, without the charting library. */
export const isSvgChart = (type: ChartType) => SVG.has(type)
export const isSpecialChart = (type: ChartType) => isSvgChart(type) || type === 'gauge' || type === 'funnel'
export const isCartesianChart = (type: ChartType) => !isCircularChart(type) && !isSpecialChart(type) && type !== 'radar'

export function chartDataMode(type: ChartType): ChartDataMode {
  if (type === 'floatingBar') return 'range'
  if (isPointChart(type)) return 'point'
  return TIME.has(type) ? 'time' : 'categorical'
}

export const chartTypeLabelKey = (type: ChartType) => `cockpit.chart.types.${type}` as TextKey
export const chartTypeDescKey = (type: ChartType) => `cockpit.chart.types.desc.${type}` as TextKey
export const sourceLabelKey = (source: MetricSource) => `cockpit.chart.sources.${source}` as TextKey

export const CHART_DEFAULT_GROUP_BY: Record<MetricSource, GroupKey> = {
  missions: 'status',
  cards: 'status',
  agents: 'autonomyMode',
  documents: 'indexStatus',
  pipelines: 'status',
}

/** In a project's cockpit a series counts what is the project's. Agents belong to none. */
export const seriesScope = (source: MetricSource, lockProjectId: string | undefined): Pick<ChartSeries, 'scope'> =>
  lockProjectId && source !== 'agents' ? { scope: { level: 'project', projectId: lockProjectId } } : {}

function defaultSeries(type: ChartType, lockProjectId: string | undefined): ChartSeries[] {
  const source: MetricSource = lockProjectId ? 'cards' : 'missions'
  const scope = seriesScope(source, lockProjectId)
  const isGrouped = chartDataMode(type) === 'categorical' && type !== 'gauge'
  const main: ChartSeries = {
    id: `${source}-main`,
    label: text(sourceLabelKey(source)),
    source,
    measure: 'count',
    ...(isGrouped && { groupBy: CHART_DEFAULT_GROUP_BY[source] }),
    ...scope,
  }
  const cards: ChartSeries = {
    id: 'secondary',
    label: text(sourceLabelKey('cards')),
    source: 'cards',
    measure: 'count',
    ...scope,
  }
  if (isPointChart(type)) {
    const axes = [
      ['x', 'cards'],
      ['y', 'agents'],
      ['r', 'documents'],
    ] as const
    return axes.map(([role, of]) => ({
      id: role,
      label: text(sourceLabelKey(of)),
      source: of,
      role,
      ...seriesScope(of, lockProjectId),
    }))
  }
  if (type === 'burndown' || type === 'calendarHeatmap') return [{ ...main, id: 'remaining', role: 'value' }]
  if (type === 'comboBarLine')
    return [
      { ...main, id: 'primary', role: 'bar' },
      { ...cards, role: 'line', axis: 'y1' },
    ]
  if (chartDataMode(type) === 'time')
    return [
      { ...main, id: 'primary', role: 'value' },
      { ...cards, role: 'value' },
    ]
  if (type === 'gauge') return [{ ...main, measure: 'percent' }]
  if (type === 'heatmap')
    return [
      { ...main, id: 'row-1' },
      { ...cards, id: 'row-2', groupBy: 'status' },
    ]
  return [main]
}

/** What a chart of this kind begins with. */
export function buildDefaultChartSpec(chartType: ChartType = 'bar', lockProjectId?: string): ChartSpec {
  const dataMode = chartDataMode(chartType)
  return {
    chartType,
    label: text(chartTypeLabelKey(chartType)),
    dataMode,
    palette: 'quillon',
    legend: 'auto',
    tooltip: 'detailed',
    density: 'auto',
    stacked: chartType === 'stackedBar',
    smooth: ['line', 'multiline', 'comboBarLine'].includes(chartType),
    showGrid: true,
    showPoints: chartType !== 'line',
    ...(dataMode === 'time' && { timeBucket: 'day', timeRange: '30d' }),
    series: defaultSeries(chartType, lockProjectId),
  }
}

/** A stored chart may lack anything. */
export function normalizeChartSpec(config: WidgetConfig | undefined): ChartSpec {
  const stored = (config ?? {}) as Partial<ChartSpec>
  const standard = buildDefaultChartSpec(stored.chartType)
  return {
    ...standard,
    ...stored,
    chartType: standard.chartType,
    dataMode: stored.dataMode ?? standard.dataMode,
    label: stored.label?.trim() || standard.label,
    series: Array.isArray(stored.series) && stored.series.length ? stored.series : standard.series,
  }
}

export const isPercentChart = ({ series }: Pick<ChartSpec, 'series'>) =>
  series.length > 0 && series.every(({ measure }) => measure === 'percent')

export const isEmptyChartResult = (result: ChartResult | null | undefined) =>
  !result || result.datasets.every(({ data }) => data.length === 0)

/** "1.2k" or "12 M", as the reader's language shortens them. */
export const formatCompactNumber = (value: number) =>
  Number.isFinite(value) ? formatNumber(value, { notation: 'compact', maximumFractionDigits: 1 }) : ''
export const formatChartValue = (value: number, isPercent: boolean) =>
  isPercent ? formatNumber(value / 100, { style: 'percent', maximumFractionDigits: 1 }) : formatCompactNumber(value)

export const truncateLabel = (label: string, most: number) =>
  label.length > most ? `${label.slice(0, most - 1)}…` : label
