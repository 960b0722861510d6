/*
 * Builds the Chart.js options that go with the data from `engine-data.ts`: scales, legend,
 * tooltip, hover and margins. `buildChartEngineOptions` puts them together from the spec, the
 * result and the room on screen, while `chartAnimation` is exported separately. The axis ids here
 * have to match those on the datasets, or a series would lose its scale. Pointing at a legend name
 * goes through `focusChart`, which stores the focus and redraws, so that the plugins can fade the
 * rest.
 */
import type { Chart, ChartEvent, ChartOptions, LegendItem, ScriptableScaleContext, Tick } from 'chart.js'
import type { ChartPoint, ChartResult, ChartSpec } from '../../../api/cockpit-figures.ts'
import {
  formatChartValue,
  isCartesianChart,
  isCircularChart,
  isPercentChart,
  isPointChart,
  truncateLabel,
} from '../logic/chart-spec.ts'
import { tokenColour, withAlpha } from '../../../ui/figures/colours.ts'
import type { OwnFields } from './engine-data.ts'
import { focusChart } from './plugins.ts'
import { externalChartTooltip } from './tooltip.ts'

export interface ChartRoom {
  isCompact: boolean
  isTiny: boolean
  width: number
  height: number
}

const UNMEASURED_WIDTH = 560
/** Names find room beside a ring. */
export const isWide = ({ width }: ChartRoom) => (width || UNMEASURED_WIDTH) >= 520
/** Names find room above or below a chart. */
export const isHigh = ({ height }: ChartRoom) => height >= 260

const rangeOf = (result: ChartResult, axis: 'x' | 'y') => {
  const values = result.datasets.flatMap(({ data }) => (data as ChartPoint[]).map((point) => point[axis]))
  // Without points the least and the most would be infinite, so the library picks the range.
  if (!values.length) return {}
  const [least, most] = [Math.min(...values), Math.max(...values)]
  // Values from 10 to 60 get a margin of 4 and a range of 6 to 64. If all are 5, the margin is
  // 0.08 and rounding opens the range to 4 to 6.
  const margin = Math.max(1, most - least) * 0.08
  // Nothing counts below zero for the sake of a margin.
  const min = Math.floor(least - margin)
  return { min: least < 0 ? min : Math.max(0, min), max: Math.ceil(most + margin) }
}

/** Room above the highest value, in round numbers. */
function radarMaximum({ datasets }: ChartResult) {
  // A highest value of 40 suggests 48. If nothing is above zero, no maximum is suggested.
  const most = Math.max(0, ...datasets.flatMap(({ data }) => data.map((value) => Number(value) || 0)))
  return most > 0 ? { suggestedMax: Math.ceil(most * 1.18) } : {}
}

const fontOf = (size: number) => ({ size, weight: 600 as const, lineHeight: 1.1 })

function scalesOf(spec: ChartSpec, result: ChartResult, { isCompact, isTiny }: ChartRoom) {
  const { chartType, stacked, showGrid } = spec
  const muted = tokenColour('text-muted')
  const line = tokenColour('slate')
  const font = fontOf(10)
  if (chartType === 'polarArea')
    return {
      r: {
        beginAtZero: true,
        angleLines: { color: withAlpha(line, 0.06) },
        grid: { color: withAlpha(line, 0.14), circular: true },
        pointLabels: { display: false },
        ticks: { display: false },
      },
    }
  if (chartType === 'radar')
    return {
      r: {
        beginAtZero: true,
        ...radarMaximum(result),
        angleLines: { color: withAlpha(line, 0.08) },
        grid: { color: withAlpha(line, 0.1) },
        pointLabels: { color: muted, padding: 6, font: fontOf(isCompact ? 10 : 11) },
        ticks: { display: false },
      },
    }
  // Rings, pies and the like have no axes. Polar and radar charts have returned their round scale
  // above.
  if (!isCartesianChart(chartType)) return {}

  const isPoint = isPointChart(chartType)
  const isFlat = chartType === 'hbar'
  const isStacked = !isPoint && (stacked || chartType === 'stackedBar')
  const isPercent = isPercentChart(spec)
  const grid = {
    display: showGrid && !isCompact,
    drawTicks: false,
    // The line at zero is stronger than the others.
    color: ({ tick }: ScriptableScaleContext) => withAlpha(line, tick?.value === 0 ? 0.2 : 0.06),
  }
  const values = {
    color: muted,
    font,
    precision: 0,
    maxRotation: 0,
    maxTicksLimit: 5,
    // Ticks may come as text, hence the conversion.
    callback: (value: string | number) => formatChartValue(Number(value), isPercent),
  }
  const categories = {
    color: muted,
    font,
    maxRotation: 0,
    autoSkipPadding: 16,
    // The library calls this with the scale as `this`, so it can't be an arrow function. The value
    // is the place of a category, which the scale turns into its name.
    callback(this: { getLabelForValue(value: number): string }, value: string | number, _at: number, _ticks: Tick[]) {
      return truncateLabel(this.getLabelForValue(Number(value)), 11)
    },
  }
  const axis = { display: !isTiny, border: { display: false }, stacked: isStacked }
  // Bars and lines start at zero with 8% to spare. Points do neither, because `rangeOf` sets their
  // limits.
  const valueAxis = { ...axis, ...(isPoint ? {} : { beginAtZero: true, grace: '8%' }), grid, ticks: values }
  const nameAxis = { ...axis, grid: { display: false }, ticks: categories }
  const across = { ...valueAxis, grid: { display: false }, ticks: { ...values, maxTicksLimit: 7 } }
  // For `hbar` the two axes change places, and the second value axis becomes `x1` at the top.
  // Compact charts leave it out, just as `datasetOf` then puts every series on the first.
  return {
    x: isPoint ? { ...across, ...rangeOf(result, 'x') } : isFlat ? valueAxis : nameAxis,
    y: isPoint ? { ...valueAxis, ...rangeOf(result, 'y') } : isFlat ? nameAxis : valueAxis,
    // Wherever something counts by it: nobody could read those values otherwise.
    ...(result.datasets.some(({ axis: own }) => own === 'y1') &&
      !isCompact && {
        [isFlat ? 'x1' : 'y1']: {
          ...valueAxis,
          stacked: false,
          position: isFlat ? 'top' : 'right',
          grid: { display: false },
        },
      }),
  }
}

function hasLegend({ legend, chartType }: ChartSpec, datasets: number, room: ChartRoom) {
  // An explicit choice wins, even in a tiny chart. `auto` asks for enough room and for something
  // to tell apart: slices, or more than one series.
  if (legend !== 'auto') return legend === 'show'
  return !room.isTiny && !room.isCompact && isHigh(room) && (isCircularChart(chartType) || datasets > 1)
}

function point(event: ChartEvent, isAtSomething: boolean) {
  // An event may come without a native one; the cursor is then left alone.
  const { target } = event.native ?? {}
  if (target instanceof HTMLElement) target.style.cursor = isAtSomething ? 'pointer' : ''
}

function legendOf(spec: ChartSpec, result: ChartResult, room: ChartRoom) {
  const isCircular = isCircularChart(spec.chartType)
  const color = tokenColour('text-muted')
  return {
    display: hasLegend(spec, result.datasets.length, room),
    position: isCircular && isWide(room) ? 'right' : 'bottom',
    align: isCircular ? 'center' : 'start',
    labels: {
      color,
      boxWidth: 7,
      boxHeight: 7,
      useBorderRadius: true,
      borderRadius: 3,
      padding: 8,
      font: { size: 11, weight: 600, lineHeight: 1.15 },
      // By itself it would show the end of each gradient, which for lines is nothing.
      ...(!isCircular && {
        // One entry for each dataset, in the plain colour kept in `swatch`. `datasetIndex` has to
        // be set, since `onHover` takes the series from it.
        generateLabels: (chart: Chart) =>
          chart.data.datasets.map((dataset, datasetIndex) => ({
            text: dataset.label ?? '',
            datasetIndex,
            fillStyle: (dataset as OwnFields).swatch,
            fontColor: color,
            lineWidth: 0,
            borderRadius: 3,
            hidden: !chart.isDatasetVisible(datasetIndex),
          })),
      }),
    },
    onHover(event: ChartEvent, { index, datasetIndex }: LegendItem, { chart }: { chart: Chart }) {
      point(event, true)
      // Circular legends list slices and are found by `index`, the others list series and are
      // found by `datasetIndex`.
      focusChart(chart, isCircular ? { arc: index } : { series: datasetIndex })
    },
    onLeave(event: ChartEvent, _item: LegendItem, { chart }: { chart: Chart }) {
      point(event, false)
      // An empty focus brings everything back to full strength.
      focusChart(chart, {})
    },
  }
}

const [ALL_MS, TINY_MS, RING_MS, ONE_MS, STEP_MS] = [600, 240, 760, 320, 45]

/**
 * How a chart grows when it comes: bar by bar, and all of them within 600 ms, however many they are. Later figures take
 * the place of the earlier ones together.
 */
export function chartAnimation({ chartType }: ChartSpec, { labels }: ChartResult, isTiny: boolean, isFirst: boolean) {
  const easing = 'easeOutQuart' as const
  // Checked first, so a tiny ring takes the short time as well.
  if (isTiny) return { duration: TINY_MS, easing }
  if (isCircularChart(chartType) || chartType === 'gauge')
    return { duration: RING_MS, easing, animateRotate: true, animateScale: chartType !== 'gauge' }
  // With 5 labels the step is 45 ms and the last bar ends at 500 ms. With 40 it shrinks to 7 ms,
  // and the last one starts at 273 and ends at 593.
  const step = Math.min(STEP_MS, (ALL_MS - ONE_MS) / Math.max(1, labels.length))
  // The delay is for the first drawing of the data. Hovering and resizing run in other modes and
  // start at once.
  const delay = ({ type, mode, dataIndex = 0 }: { type: string; mode?: string; dataIndex?: number }) =>
    isFirst && type === 'data' && mode === 'default' ? dataIndex * step : 0
  return { duration: ONE_MS, easing, delay }
}

const marginsOf = ({ chartType }: ChartSpec, isCompact: boolean) => {
  if (chartType === 'gauge') return { top: 10, right: 12, bottom: 6, left: 12 }
  if (chartType === 'funnel') return { top: 6, right: 14, bottom: 6, left: 8 }
  return isCircularChart(chartType)
    ? { top: isCompact ? 4 : 8, right: 6, bottom: 6, left: 6 }
    : { top: 8, right: 12, bottom: 2, left: 2 }
}

const funnelScales = () => ({
  x: { display: false },
  y: {
    grid: { display: false },
    border: { display: false },
    ticks: {
      color: tokenColour('text-muted'),
      font: fontOf(11),
      // Uses `this` as the names in `scalesOf` do, with a limit of 14 instead of 11.
      callback(this: { getLabelForValue(value: number): string }, value: string | number) {
        return truncateLabel(this.getLabelForValue(Number(value)), 14)
      },
    },
  },
})

export function buildChartEngineOptions(spec: ChartSpec, result: ChartResult, room: ChartRoom): ChartOptions {
  const { chartType } = spec
  const isGauge = chartType === 'gauge'
  const isFunnel = chartType === 'funnel'
  // Slices and points are picked one by one; elsewhere all series at the same place answer
  // together.
  const mode = isCircularChart(chartType) || isPointChart(chartType) ? 'nearest' : 'index'
  // The library's own tooltip is off and an external one is used, which for a gauge does nothing.
  // A gauge spans 240 degrees from -120, so it opens evenly at the bottom. Lying bars and funnels
  // search along `y`, since their names stand below one another.
  return {
    maintainAspectRatio: false,
    responsive: true,
    resizeDelay: 0,
    indexAxis: chartType === 'hbar' || isFunnel ? 'y' : 'x',
    interaction: { mode, intersect: false, ...((isFunnel || chartType === 'hbar') && { axis: 'y' }) },
    ...(!isGauge && { onHover: (event: ChartEvent, at: unknown[]) => point(event, at.length > 0) }),
    ...(isGauge && { rotation: -120, circumference: 240, cutout: '76%' }),
    ...((chartType === 'donut' || chartType === 'multiPie') && { cutout: '66%' }),
    layout: { padding: marginsOf(spec, room.isCompact) },
    plugins: {
      legend: isGauge || isFunnel ? { display: false } : legendOf(spec, result, room),
      tooltip: {
        enabled: false,
        external: isGauge ? () => {} : externalChartTooltip(isPointChart(chartType), isPercentChart(spec)),
      },
    },
    scales: isFunnel ? funnelScales() : scalesOf(spec, result, room),
  } as ChartOptions
}
