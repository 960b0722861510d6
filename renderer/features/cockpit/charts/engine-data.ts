/*
 * Turns a spec and its result into the labels and datasets that Chart.js draws.
 * `buildChartEngineData` is the way in: gauges and funnels have builders of their own, and for
 * other kinds each dataset goes through `datasetOf` with one shared `Look`. Fills and strokes are
 * often gradients made while drawing, so the plain colour travels along in `swatch` or `swatches`
 * for the legend and the plugins. `gaugeReading` also serves the plugin that writes the number
 * into the gauge, so that arc and number agree.
 */
import type { ChartData, ChartDataset as EngineDataset, ChartTypeRegistry } from 'chart.js'
import type { ChartDataset, ChartResult, ChartSpec, ChartType, TimeBucket } from '../../../api/cockpit-figures.ts'
import { text } from '../../../core/i18n.ts'
import { formatDate } from '../../../ui/format/date-format.ts'
import { isCircularChart, isPercentChart, isPointChart } from '../logic/chart-spec.ts'
import { lightenColor, seriesColour, tokenColour, withAlpha } from '../../../ui/figures/colours.ts'
import { verticalFillGradient, sliceRadialGradient, horizontalStrokeGradient } from './gradients.ts'

type Kind = keyof ChartTypeRegistry

/** What a series carries beside what the library knows. */
export interface OwnFields {
  /** Its colour, where the library has a gradient. */
  swatch?: string
  /** The colour of each of its values. */
  swatches?: readonly string[]
  /** What each of its values stands for, where another one is drawn. */
  shown?: readonly number[]
}
export type ChartEngineData = ChartData<Kind, unknown[], string>

/**
 * Kinds without an entry, such as `hbar`, `funnel` and `comboBarLine`, fall back to bars. The
 * lines of a combo name their own type in `line`.
 */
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
  // Without a zone this is local time, and noon keeps the day that the label names. A bare date
  // would be read as midnight UTC and could show the day before.
  const time = new Date(`${label}T12:00:00`)
  // A label that is no date comes back as it is.
  if (Number.isNaN(time.getTime())) return label
  // Days and weeks both show day and month. Some languages end a short month with a dot, which is
  // cut off.
  return formatDate(time, bucket === 'month' ? { month: 'short' } : { day: '2-digit', month: 'short' }).replace(
    /\.$/,
    '',
  )
}

/** What the cloud sends is drawn as it comes, unless it is no colour: a gradient would fail on it. */
const colourOf = (at: number, chosen: string | undefined) =>
  seriesColour(at, chosen && CSS.supports('color', chosen) ? chosen : undefined)

/**
 * A missing dataset, a missing value and one that is no number all count as 0.
 */
const numberAt = (dataset: ChartDataset | undefined, at: number) => Number(dataset?.data[at]) || 0

export function gaugeReading(spec: ChartSpec, result: ChartResult) {
  const raw = numberAt(result.datasets[0], 0)
  const isPercent = isPercentChart(spec)
  const target = spec.series[0]?.target ?? 0
  // A target above 0 wins, even over percent. Otherwise the scale leaves room above the value: 50
  // gives 65, and 0 gives 1.3, so that it never has length zero.
  const max = target > 0 ? target : isPercent ? 100 : Math.max(raw, 1) * 1.3
  // The value stays on the scale: 120 with a target of 100 reads 100, in the arc and in the number
  // written below it.
  return { value: Math.min(max, Math.max(0, raw)), max, isPercent, colour: colourOf(0, result.datasets[0]?.color) }
}

function buildGaugeData(spec: ChartSpec, result: ChartResult): ChartEngineData {
  const { value, max, colour } = gaugeReading(spec, result)
  const track = withAlpha(tokenColour('slate'), 0.12)
  // Two slices share the ring, the value and the rest: 40 of 65 gives 40 and 25. The tiny minimum
  // keeps the second slice above zero when the gauge is full.
  return {
    labels: ['', ''],
    datasets: [
      {
        data: [value, Math.max(0.0001, max - value)],
        backgroundColor: [lightenColor(colour, 0.08), track],
        hoverBackgroundColor: [lightenColor(colour, 0.16), track],
        borderWidth: 0,
        borderRadius: 8,
      },
    ],
  }
}

/** Bars around the middle, the largest on top. `shown` has what each of them stands for. */
function buildFunnelData({ label }: ChartSpec, { labels, datasets }: ChartResult): ChartEngineData {
  const names = labels.length ? labels : datasets.map((dataset) => dataset.label)
  // Name and value are paired before sorting, so they move together. Colours go by the sorted
  // place, not by the place in the result.
  const bars = names
    .map((name, at) => ({ name, value: numberAt(datasets[0], at) }))
    .toSorted((one, other) => other.value - one.value)
  // A pair is drawn as a floating bar: 80 becomes -40 to 40, centred on zero. The pair no longer
  // tells the value, so `shown` keeps the 80.
  const dataset = {
    label,
    data: bars.map(({ value }) => [-value / 2, value / 2]),
    backgroundColor: bars.map((_, at) => withAlpha(seriesColour(at), 0.9)),
    hoverBackgroundColor: bars.map((_, at) => seriesColour(at)),
    borderRadius: 5,
    borderSkipped: false,
    swatches: bars.map((_, at) => seriesColour(at)),
    shown: bars.map(({ value }) => value),
  }
  return { labels: bars.map(({ name }) => name), datasets: [dataset as unknown as EngineDataset<Kind, unknown[]>] }
}

/**
 * What all datasets of one chart share. `labels` is their number, which decides how many slice
 * colours are made.
 */
interface Look {
  spec: ChartSpec
  isCompact: boolean
  isAlone: boolean
  labels: number
}

/**
 * The axis ids of lying bars. They have to match the scale keys that `scalesOf` in
 * `engine-options.ts` builds.
 */
const LYING = { y: 'x', y1: 'x1' }

const isLineOf = ({ chartType }: ChartSpec, { role }: ChartDataset) =>
  ['line', 'multiline', 'burndown'].includes(chartType) || role === 'line'

/** Slices of a ring, a pie or a polar chart, each in a colour of its own. */
function slices(at: number, { spec: { chartType }, isCompact, labels }: Look) {
  // Each further ring starts one colour later. There is at least one colour, because the gradient
  // falls back on the first.
  const colours = Array.from({ length: Math.max(1, labels) }, (_, n) => seriesColour(n + at))
  const isPolar = chartType === 'polarArea'
  const isPie = chartType === 'pie'
  return {
    swatches: colours,
    backgroundColor: sliceRadialGradient(colours, isPolar ? 0.5 : isCompact ? 0.9 : 0.96, isPolar ? 0.12 : 0.16),
    hoverBackgroundColor: sliceRadialGradient(colours, isPolar ? 0.6 : 1, 0.22),
    borderWidth: 0,
    borderRadius: isPie ? 9 : 6,
    spacing: isPie ? 0 : isCompact ? 2 : 4,
    hoverOffset: isPie ? 0 : isCompact ? 5 : 9,
  }
}

function line(colour: string, at: number, { spec, isCompact, isAlone }: Look) {
  const { chartType, smooth, showPoints } = spec
  // In a combo the chart itself is of kind `bar`, so a line has to name its type. The area below
  // is filled for the first series of a plain `line` chart alone.
  return {
    ...(chartType === 'comboBarLine' && { type: 'line' }),
    borderColor: horizontalStrokeGradient(colour),
    backgroundColor: verticalFillGradient(colour, isAlone ? 0.3 : 0.18, 0),
    fill: chartType === 'line' && at === 0 ? 'origin' : false,
    borderWidth: 2.75,
    tension: smooth ? 0.4 : 0.22,
    pointRadius: isCompact || !showPoints ? 0 : 3,
    pointHoverRadius: isCompact ? 3 : 5,
    pointBackgroundColor: colour,
    pointBorderColor: tokenColour('surface'),
    pointBorderWidth: 2,
  }
}

/**
 * The order of the checks matters: slices and radar leave before an axis is chosen, points before
 * lines, and what remains is drawn as bars.
 */
function datasetOf(dataset: ChartDataset, at: number, look: Look) {
  const { spec, isCompact } = look
  const { chartType, stacked } = spec
  const colour = colourOf(at, dataset.color)
  const common = { id: dataset.id, label: dataset.label, data: dataset.data, swatch: colour }
  if (isCircularChart(chartType)) return { ...common, ...slices(at, look) }
  if (chartType === 'radar')
    return {
      ...common,
      backgroundColor: withAlpha(colour, 0.16),
      hoverBackgroundColor: withAlpha(colour, 0.22),
      borderColor: colour,
      borderWidth: 2,
      pointRadius: isCompact || !spec.showPoints ? 0 : 3,
      pointBackgroundColor: colour,
    }
  // Small charts draw no second axis: what counted by it would be read off the first.
  const axis = isCompact ? 'y' : (dataset.axis ?? 'y')
  // Bars that lie down count along the other one: at the left stand their names.
  const onAxis = { ...common, ...(chartType === 'hbar' ? { xAxisID: LYING[axis] } : { yAxisID: axis }) }
  if (isPointChart(chartType)) {
    const radius = isCompact ? 4 : 5
    return {
      ...onAxis,
      backgroundColor: withAlpha(colour, 0.6),
      hoverBackgroundColor: colour,
      borderColor: colour,
      // One on the edge of the chart is drawn whole.
      clip: false,
      pointRadius: radius,
      pointHoverRadius: radius + 2,
    }
  }
  if (isLineOf(spec, dataset)) return { ...onAxis, ...line(colour, at, look) }
  // When stacking, datasets without a stack of their own share `main`. A stack named by the
  // dataset is kept either way.
  const isStacked = stacked || chartType === 'stackedBar'
  return {
    ...onAxis,
    ...(isStacked ? { stack: dataset.stack ?? 'main' } : dataset.stack && { stack: dataset.stack }),
    backgroundColor: verticalFillGradient(colour, 0.92, 0.6),
    hoverBackgroundColor: verticalFillGradient(colour, 0.98, 0.7),
    borderRadius: 4,
  }
}

/** How the work would go down if it went down evenly. */
function idealLine(first: ChartDataset) {
  const start = numberAt(first, 0)
  const steps = first.data.length - 1
  // Starting at 10 with five values there are four steps: 10, 7.5, 5, 2.5, 0. A single value has
  // no steps and would divide by zero, so it stays at the start.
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
    swatch: tokenColour('slate'),
  }
}

export function buildChartEngineData(spec: ChartSpec, result: ChartResult, isCompact: boolean): ChartEngineData {
  if (spec.chartType === 'gauge') return buildGaugeData(spec, result)
  if (spec.chartType === 'funnel') return buildFunnelData(spec, result)
  const { timeBucket } = result
  const names = result.labels.length ? result.labels : result.datasets.map(({ label }) => label)
  // Points carry their own x and y and need no names. Bucket labels become short dates, others
  // stay as they are.
  const labels = isPointChart(spec.chartType)
    ? []
    : timeBucket
      ? names.map((name) => formatBucketLabel(name, timeBucket))
      : names
  const look = { spec, isCompact, isAlone: result.datasets.length < 2, labels: labels.length }
  const datasets = result.datasets.map((dataset, at) => datasetOf(dataset, at, look))
  const [first] = result.datasets
  // The ideal line comes last, so the real datasets keep their places and with them their colours.
  const all = spec.chartType === 'burndown' && first ? [...datasets, idealLine(first)] : datasets
  return { labels, datasets: all as unknown as EngineDataset<Kind, unknown[]>[] }
}
