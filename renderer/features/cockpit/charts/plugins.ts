import type { Plugin } from 'chart.js'
import type { ChartResult, ChartSpec } from '../../../api/cockpit-figures.ts'
import { text } from '../../../core/i18n.ts'
import { formatChartValue, formatCompactNumber, isCartesianChart, isPointChart, truncateLabel } from './chart-spec.ts'
import { tokenColour, withAlpha } from '../../../ui/figures/colours.ts'
import { gaugeReading } from './engine-data.ts'

/** A line through everything that the tooltip speaks of. */
const crosshair: Plugin = {
  id: 'crosshair',
  beforeDatasetsDraw(chart) {
    const { ctx, chartArea } = chart
    const [active] = chart.getActiveElements()
    if (!active || !Number.isFinite(active.element.x)) return
    ctx.save()
    ctx.strokeStyle = withAlpha(tokenColour('slate'), 0.25)
    ctx.setLineDash([3, 3])
    ctx.beginPath()
    ctx.moveTo(active.element.x, chartArea.top)
    ctx.lineTo(active.element.x, chartArea.bottom)
    ctx.stroke()
    ctx.restore()
  },
}

function write(ctx: CanvasRenderingContext2D, words: string, x: number, y: number, font: string, colour: string) {
  ctx.save()
  ctx.font = font
  ctx.fillStyle = tokenColour(colour)
  ctx.textAlign = 'center'
  ctx.textBaseline = 'middle'
  ctx.fillText(words, x, y)
  ctx.restore()
}

/** Words in the hole of a ring. */
const inTheMiddle = (id: string, value: string, caption: string, height: number): Plugin => ({
  id,
  afterDatasetsDraw({ ctx, chartArea }) {
    const { left, right, top, bottom } = chartArea
    const size = Math.max(13, Math.min(26, (right - left) / 8, (bottom - top) / 6))
    const [x, y] = [(left + right) / 2, top + (bottom - top) * height]
    write(ctx, value, x, y - size * 0.4, `600 ${size}px ${tokenColour('font')}`, 'text')
    write(ctx, truncateLabel(caption, 18), x, y + size * 0.7, `500 11px ${tokenColour('font')}`, 'text-muted')
  },
})

export function chartPlugins(spec: ChartSpec, result: ChartResult): Plugin[] {
  const { chartType } = spec
  if (chartType === 'gauge') {
    const { value, isPercent } = gaugeReading(spec, result)
    const caption = spec.series[0]?.label || spec.label
    return [inTheMiddle('gauge-readout', formatChartValue(value, isPercent), caption, 0.62)]
  }
  if (chartType === 'donut' || chartType === 'multiPie') {
    const total = (result.datasets[0]?.data ?? []).reduce<number>((sum, value) => sum + (Number(value) || 0), 0)
    return [inTheMiddle('centre-total', formatCompactNumber(total), text('cockpit.chart.total'), 0.5)]
  }
  return isCartesianChart(chartType) && !isPointChart(chartType) ? [crosshair] : []
}
