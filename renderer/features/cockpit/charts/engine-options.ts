import type { ChartOptions, ScriptableScaleContext, Tick } from 'chart.js'
import type { ChartPoint, ChartResult, ChartSpec } from '../../../api/cockpit-figures.ts'
import {
  formatChartValue,
  isCartesianChart,
  isCircularChart,
  isPercentChart,
  isPointChart,
  truncateLabel,
} from './chart-spec.ts'
import { tokenColour, withAlpha } from '../../../ui/figures/colours.ts'
import { showChartTooltip } from './tooltip.ts'

export interface ChartRoom {
  isCompact: boolean
  isTiny: boolean
  width: number
  height: number
}

const rangeOf = (result: ChartResult, axis: 'x' | 'y') => {
  const values = result.datasets.flatMap(({ data }) => (data as ChartPoint[]).map((point) => point[axis]))
  if (!values.length) return {}
  const [least, most] = [Math.min(...values), Math.max(...values)]
  const margin = Math.max(1, most - least) * 0.08
  // Nothing counts below zero for the sake of a margin.
  const min = Math.floor(least - margin)
  return { min: least < 0 ? min : Math.max(0, min), max: Math.ceil(most + margin) }
}

function scalesOf(spec: ChartSpec, result: ChartResult, { isCompact, isTiny }: ChartRoom) {
  const { chartType, stacked, showGrid } = spec
  const muted = tokenColour('text-muted')
  const line = tokenColour('slate')
  const font = { size: 10, weight: 500 as const }
  if (chartType === 'polarArea' || chartType === 'radar')
    return {
      r: {
        beginAtZero: true,
        angleLines: { color: withAlpha(line, 0.1) },
        grid: { color: withAlpha(line, 0.14), circular: chartType === 'polarArea' },
        pointLabels: { display: chartType === 'radar', color: muted, font },
        ticks: { display: false },
      },
    }
  if (!isCartesianChart(chartType)) return {}

  const isPoint = isPointChart(chartType)
  const isFlat = chartType === 'hbar'
  const isStacked = !isPoint && (stacked || chartType === 'stackedBar')
  const isPercent = isPercentChart(spec)
  const grid = {
    display: showGrid && !isCompact,
    drawTicks: false,
    color: ({ tick }: ScriptableScaleContext) => withAlpha(line, tick?.value === 0 ? 0.24 : 0.08),
  }
  const values = {
    color: muted,
    font,
    precision: 0,
    maxTicksLimit: 5,
    callback: (value: string | number) => formatChartValue(Number(value), isPercent),
  }
  const categories = {
    color: muted,
    font,
    maxRotation: 0,
    autoSkipPadding: 16,
    callback(this: { getLabelForValue(value: number): string }, value: string | number, _at: number, _ticks: Tick[]) {
      return truncateLabel(this.getLabelForValue(Number(value)), 11)
    },
  }
  const axis = { display: !isTiny, border: { display: false }, stacked: isStacked }
  const valueAxis = { ...axis, ...(isPoint ? {} : { beginAtZero: true, grace: '8%' }), grid, ticks: values }
  const nameAxis = { ...axis, grid: { display: false }, ticks: categories }
  return {
    x: isPoint ? { ...valueAxis, ...rangeOf(result, 'x') } : isFlat ? valueAxis : nameAxis,
    y: isPoint ? { ...valueAxis, ...rangeOf(result, 'y') } : isFlat ? nameAxis : valueAxis,
    ...(chartType === 'comboBarLine' && {
      y1: { ...valueAxis, display: !isTiny && !isCompact, position: 'right', grid: { display: false } },
    }),
  }
}

function hasLegend({ legend, chartType }: ChartSpec, datasets: number, { isCompact, isTiny, height }: ChartRoom) {
  if (legend !== 'auto') return legend === 'show'
  return !isTiny && !isCompact && height >= 260 && (isCircularChart(chartType) || datasets > 1)
}

export function buildChartEngineOptions(spec: ChartSpec, result: ChartResult, room: ChartRoom): ChartOptions {
  const { chartType } = spec
  const isCircular = isCircularChart(chartType)
  const isGauge = chartType === 'gauge'
  const isFunnel = chartType === 'funnel'
  const mode = isCircular || isPointChart(chartType) ? 'nearest' : 'index'
  const font = { size: 10, weight: 500 as const }
  const funnelScales = {
    x: { display: false },
    y: {
      grid: { display: false },
      border: { display: false },
      ticks: { color: tokenColour('text-muted'), font },
    },
  }
  return {
    maintainAspectRatio: false,
    responsive: true,
    resizeDelay: 0,
    // A page that stands open all day is calm, and a chart is right from its first frame on.
    animation: false,
    indexAxis: chartType === 'hbar' || isFunnel ? 'y' : 'x',
    interaction: { mode, intersect: false, ...(isFunnel && { axis: 'y' }) },
    ...(isGauge && { rotation: -120, circumference: 240, cutout: '76%' }),
    ...((chartType === 'donut' || chartType === 'multiPie') && { cutout: '66%' }),
    layout: { padding: isCircular || isGauge ? 6 : { top: 6, right: 8 } },
    plugins: {
      legend: {
        display: !isGauge && !isFunnel && hasLegend(spec, result.datasets.length, room),
        position: isCircular && room.width >= 520 ? 'right' : 'bottom',
        align: isCircular ? 'center' : 'start',
        labels: {
          color: tokenColour('text-muted'),
          boxWidth: 8,
          boxHeight: 8,
          useBorderRadius: true,
          borderRadius: 3,
          font: { size: 11, weight: 500 },
        },
      },
      tooltip: {
        enabled: false,
        external: isGauge ? () => {} : showChartTooltip(isPointChart(chartType), isPercentChart(spec)),
      },
    },
    scales: isFunnel ? funnelScales : scalesOf(spec, result, room),
  } as ChartOptions
}
