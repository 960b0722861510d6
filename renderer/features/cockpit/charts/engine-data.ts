import type { ChartData, ChartDataset as EngineDataset, ChartTypeRegistry } from 'chart.js'
import type { ChartDataset, ChartResult, ChartSpec, ChartType, TimeBucket } from '../../../api/cockpit-figures.ts'
import { text } from '../../../core/i18n.ts'
import { formatDate } from '../../../ui/format/date-format.ts'
import { isCircularChart, isPercentChart, isPointChart } from './chart-spec.ts'
import { seriesColour, tokenColour, withAlpha } from '../../../ui/figures/colours.ts'

type Kind = keyof ChartTypeRegistry
export type ChartEngineData = ChartData<Kind, unknown[], string>

const KINDS: Partial<Record<ChartType, Kind>> = {
  donut: 'doughnut',
  multiPie: 'doughnut',
  gauge: 'doughnut',
  pie: 'pie',
  polarArea: 'polarArea',
  radar: 'radar',
  scatter: 'scatter',
  bubble: 'bubble',
  line: 'line',
  multiline: 'line',
  burndown: 'line',
}
/** How the charting library calls it. */
export const engineChartKind = (type: ChartType): Kind => KINDS[type] ?? 'bar'

export function formatBucketLabel(label: string, bucket: TimeBucket): string {
  const time = new Date(`${label}T12:00:00`)
  if (Number.isNaN(time.getTime())) return label
  return formatDate(time, bucket === 'month' ? { month: 'short' } : { day: '2-digit', month: 'short' }).replace(
    /\.$/,
    '',
  )
}

const numberAt = (dataset: ChartDataset | undefined, at: number) => Number(dataset?.data[at]) || 0

export function gaugeReading(spec: ChartSpec, result: ChartResult) {
  const raw = numberAt(result.datasets[0], 0)
  const isPercent = isPercentChart(spec)
  const target = spec.series[0]?.target ?? 0
  const max = target > 0 ? target : isPercent ? 100 : Math.max(raw, 1) * 1.3
  return { value: Math.min(max, Math.max(0, raw)), max, isPercent, colour: seriesColour(0, result.datasets[0]?.color) }
}

function gaugeData(spec: ChartSpec, result: ChartResult): ChartEngineData {
  const { value, max, colour } = gaugeReading(spec, result)
  const track = withAlpha(tokenColour('slate'), 0.12)
  return {
    labels: ['', ''],
    datasets: [
      {
        data: [value, Math.max(0.0001, max - value)],
        backgroundColor: [colour, track],
        borderWidth: 0,
        borderRadius: 8,
      },
    ],
  }
}

/** Bars around the middle, the largest on top. `shown` has what each of them stands for. */
function funnelData({ label }: ChartSpec, { labels, datasets }: ChartResult): ChartEngineData {
  const names = labels.length ? labels : datasets.map((dataset) => dataset.label)
  const bars = names
    .map((name, at) => ({ name, value: numberAt(datasets[0], at) }))
    .toSorted((one, other) => other.value - one.value)
  const dataset = {
    label,
    data: bars.map(({ value }) => [-value / 2, value / 2]),
    backgroundColor: bars.map((_, at) => seriesColour(at)),
    borderRadius: 5,
    borderSkipped: false,
    shown: bars.map(({ value }) => value),
  }
  return { labels: bars.map(({ name }) => name), datasets: [dataset as unknown as EngineDataset<Kind, unknown[]>] }
}

interface Look {
  spec: ChartSpec
  isCompact: boolean
  isAlone: boolean
  labels: number
}

function datasetOf(dataset: ChartDataset, at: number, { spec, isCompact, isAlone, labels }: Look) {
  const { chartType, stacked, smooth, showPoints } = spec
  const colour = seriesColour(at, dataset.color)
  const isCircular = isCircularChart(chartType)
  const isPoint = isPointChart(chartType)
  const isLine = ['line', 'multiline', 'burndown'].includes(chartType) || dataset.role === 'line'
  const isStacked = stacked || chartType === 'stackedBar'
  // Small charts draw no second axis: what counted by it would be read off the first.
  const common = { label: dataset.label, data: dataset.data, yAxisID: (!isCompact && dataset.axis) || 'y' }
  if (isCircular)
    return {
      label: dataset.label,
      data: dataset.data,
      backgroundColor: Array.from({ length: labels }, (_, n) =>
        withAlpha(seriesColour(n + at), chartType === 'polarArea' ? 0.55 : 0.95),
      ),
      borderColor: tokenColour('surface'),
      borderWidth: chartType === 'pie' ? 2 : 0,
      borderRadius: chartType === 'pie' ? 0 : 6,
      spacing: chartType === 'pie' ? 0 : isCompact ? 2 : 3,
      hoverOffset: isCompact ? 4 : 8,
    }
  if (isPoint)
    return { ...common, backgroundColor: withAlpha(colour, 0.6), borderColor: colour, pointRadius: isCompact ? 4 : 5 }
  if (chartType === 'radar')
    return {
      label: dataset.label,
      data: dataset.data,
      backgroundColor: withAlpha(colour, 0.16),
      borderColor: colour,
      borderWidth: 2,
    }
  if (isLine)
    return {
      ...common,
      ...(chartType === 'comboBarLine' && { type: 'line' }),
      borderColor: colour,
      backgroundColor: withAlpha(colour, isAlone ? 0.18 : 0.1),
      fill: chartType === 'line' && at === 0 ? 'origin' : false,
      borderWidth: 2,
      tension: smooth ? 0.4 : 0.1,
      pointRadius: isCompact || !showPoints ? 0 : 2.5,
      pointHoverRadius: isCompact ? 3 : 5,
      pointBackgroundColor: colour,
    }
  return {
    ...common,
    ...(isStacked ? { stack: dataset.stack ?? 'main' } : dataset.stack && { stack: dataset.stack }),
    backgroundColor: withAlpha(colour, 0.8),
    hoverBackgroundColor: colour,
    borderRadius: 4,
  }
}

/** How the work would go down if it went down evenly. */
function idealLine(first: ChartDataset) {
  const start = numberAt(first, 0)
  const steps = first.data.length - 1
  const data = first.data.map((_, at) =>
    steps > 0 ? Math.max(0, Math.round(start * (1 - at / steps) * 10) / 10) : start,
  )
  return {
    label: text('cockpit.chart.ideal'),
    data,
    borderColor: withAlpha(tokenColour('slate'), 0.6),
    borderDash: [5, 5],
    borderWidth: 1.5,
    pointRadius: 0,
    pointHoverRadius: 0,
  }
}

export function buildChartEngineData(spec: ChartSpec, result: ChartResult, isCompact: boolean): ChartEngineData {
  if (spec.chartType === 'gauge') return gaugeData(spec, result)
  if (spec.chartType === 'funnel') return funnelData(spec, result)
  const { timeBucket } = result
  const names = result.labels.length ? result.labels : result.datasets.map(({ label }) => label)
  const labels = isPointChart(spec.chartType)
    ? []
    : timeBucket
      ? names.map((name) => formatBucketLabel(name, timeBucket))
      : names
  const look = { spec, isCompact, isAlone: result.datasets.length < 2, labels: labels.length }
  const datasets = result.datasets.map((dataset, at) => datasetOf(dataset, at, look))
  const [first] = result.datasets
  const all = spec.chartType === 'burndown' && first ? [...datasets, idealLine(first)] : datasets
  return { labels, datasets: all as unknown as EngineDataset<Kind, unknown[]>[] }
}
