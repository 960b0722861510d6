import type { ArcElement, Chart, Plugin } from 'chart.js'
import type { ChartResult, ChartSpec, ChartType } from '../../../api/cockpit-figures.ts'
import { text } from '../../../core/i18n.ts'
import { tokenColour, withAlpha } from '../../../ui/figures/colours.ts'
import {
  formatChartValue,
  formatCompactNumber,
  isCartesianChart,
  isCircularChart,
  isPointChart,
  isSpecialChart,
} from '../logic/chart-spec.ts'
import { gaugeReading, type OwnFields } from './engine-data.ts'

/** What a chart shows now: its plugins stay the same for as long as it lives. */
export type ReadChart = () => { spec: ChartSpec; result: ChartResult }

/** The slice or the series whose name in the legend is pointed at. */
interface Focus {
  arc?: number | undefined
  series?: number | undefined
}
const focuses = new WeakMap<Chart, Focus>()

export function focusChart(chart: Chart, focus: Focus) {
  focuses.set(chart, focus)
  chart.draw()
}

const arcsOf = (chart: Chart, at: number) => chart.getDatasetMeta(at).data as unknown as ArcElement[]

/** The gaps between slices move them outwards by as much at most. */
const SHIFT = 6

/** Darkens every slice but those that somebody points at, in the ring or in the legend. */
const arcFocus: Plugin = {
  id: 'arcFocus',
  afterDatasetsDraw(chart) {
    const { ctx } = chart
    const { arc: named } = focuses.get(chart) ?? {}
    const bright = new Set(named === undefined ? chart.getActiveElements().map(({ index }) => index) : [named])
    if (!bright.size) return
    ctx.save()
    // Only what is drawn already gets darker, not the gaps around it.
    ctx.globalCompositeOperation = 'source-atop'
    ctx.fillStyle = withAlpha(tokenColour('bg'), 0.72)
    for (const [at] of chart.data.datasets.entries())
      for (const [index, arc] of arcsOf(chart, at).entries()) {
        const { x, y, startAngle, endAngle, innerRadius, outerRadius } = arc
        if (bright.has(index) || !(outerRadius > 0)) continue
        ctx.beginPath()
        ctx.arc(x, y, outerRadius + SHIFT, startAngle, endAngle)
        ctx.arc(x, y, Math.max(0, innerRadius - SHIFT), endAngle, startAngle, true)
        ctx.fill()
      }
    ctx.restore()
  },
}

const LEAST_GAP = 2

/** Thin gaps between the slices of a pie. */
const radialGap: Plugin = {
  id: 'radialGap',
  afterDatasetsDraw(chart) {
    const arcs = chart.data.datasets.length ? arcsOf(chart, 0).filter(({ circumference }) => circumference > 0) : []
    const [first] = arcs
    if (!first || arcs.length < 2 || !(first.outerRadius > 0)) return
    const { ctx } = chart
    ctx.save()
    ctx.globalCompositeOperation = 'destination-out'
    ctx.lineCap = 'round'
    ctx.lineWidth = Math.max(LEAST_GAP, 0.03 * first.outerRadius)
    for (const { x, y, startAngle, outerRadius } of arcs) {
      ctx.beginPath()
      ctx.moveTo(x, y)
      ctx.lineTo(x + Math.cos(startAngle) * (outerRadius + 1), y + Math.sin(startAngle) * (outerRadius + 1))
      ctx.stroke()
    }
    ctx.restore()
  },
}

/** Fades the other series while the name of one is pointed at. */
const seriesEmphasis: Plugin = {
  id: 'seriesEmphasis',
  beforeDatasetDraw(chart, { index }) {
    const { series = index } = focuses.get(chart) ?? {}
    chart.ctx.save()
    if (series !== index) chart.ctx.globalAlpha = 0.2
  },
  afterDatasetDraw: ({ ctx }) => ctx.restore(),
}

const lineGlow: Plugin = {
  id: 'lineGlow',
  beforeDatasetDraw({ ctx, data }, { index, meta }) {
    ctx.save()
    if (meta.type !== 'line') return
    const { swatch = tokenColour('blue') } = data.datasets[index] as OwnFields
    ctx.shadowColor = withAlpha(swatch, 0.5)
    ctx.shadowBlur = 9
    ctx.shadowOffsetY = 3
  },
  afterDatasetDraw: ({ ctx }) => ctx.restore(),
}

/** A line through everything that the tooltip speaks of. */
const crosshair: Plugin = {
  id: 'crosshair',
  beforeDatasetsDraw(chart) {
    const { ctx, chartArea } = chart
    const [active] = chart.getActiveElements()
    if (!active || !Number.isFinite(active.element.x)) return
    ctx.save()
    ctx.strokeStyle = withAlpha(tokenColour('slate'), 0.22)
    ctx.setLineDash([3, 3])
    ctx.beginPath()
    ctx.moveTo(active.element.x, chartArea.top)
    ctx.lineTo(active.element.x, chartArea.bottom)
    ctx.stroke()
    ctx.restore()
  },
}

interface Words {
  words: string
  y: number
  size: number
  weight: number
  colour: string
}

/** Words in the hole of a ring. */
function write({ ctx, chartArea: { left, right } }: Chart, { words, y, size, weight, colour }: Words) {
  ctx.save()
  ctx.font = `${weight} ${size}px ${tokenColour('font')}`
  ctx.fillStyle = tokenColour(colour)
  ctx.textAlign = 'center'
  ctx.textBaseline = 'middle'
  ctx.fillText(words, (left + right) / 2, y)
  ctx.restore()
}

const widthOf = ({ ctx }: Chart, words: string, size: number, weight: number) => {
  ctx.save()
  ctx.font = `${weight} ${size}px ${tokenColour('font')}`
  const { width } = ctx.measureText(words)
  ctx.restore()
  return width
}

const SHORTEST = 4

/** A caption in capitals, cut where the hole ends. */
function caption(chart: Chart, label: string, room: number, y: number, size: number) {
  const whole = label.toLocaleUpperCase()
  let words = whole
  const isTooWide = () => widthOf(chart, words === whole ? words : `${words}…`, size, 600) > room
  while (words.length > SHORTEST && isTooWide()) words = words.slice(0, -1)
  if (words) write(chart, { words: words === whole ? words : `${words}…`, y, size, weight: 600, colour: 'text-muted' })
}

const [LARGEST, SMALLEST] = [22, 13]

const COUNT_MS = 760

/** What all slices in sight come to; it counts up to that, and on to the next total. */
function centerTotalPlugin(isStill: () => boolean): Plugin {
  let [from, to, shown, since, frame] = [0, 0, 0, 0, 0]
  return {
    id: 'centerTotal',
    afterDatasetsDraw(chart) {
      if (!chart.data.datasets.length) return
      const meta = chart.getDatasetMeta(0) as unknown as { total?: number; data: ArcElement[] }
      const { total = 0 } = meta
      if (total !== to) [from, to, since] = [shown, total, performance.now()]
      const part = isStill() ? 1 : Math.min(1, (performance.now() - since) / COUNT_MS)
      shown = to - (to - from) * (1 - part) ** 3
      if (part < 1 && !frame)
        frame = requestAnimationFrame(() => {
          frame = 0
          if (chart.canvas?.isConnected) chart.draw()
        })
      const { top, bottom } = chart.chartArea
      const middle = (top + bottom) / 2
      const room = 1.5 * (meta.data[0]?.getProps(['innerRadius'], true).innerRadius ?? 36)
      const words = formatCompactNumber(Math.round(shown))
      let size = LARGEST
      while (size > SMALLEST && widthOf(chart, words, size, 600) > room) size--
      write(chart, { words, y: middle - 8, size, weight: 600, colour: 'text' })
      caption(chart, text('cockpit.chart.total'), room, middle + 12, 11)
    },
    afterDestroy: () => cancelAnimationFrame(frame),
  }
}

const gaugeReadoutPlugin = (read: ReadChart): Plugin => ({
  id: 'gaugeReadout',
  afterDatasetsDraw(chart) {
    const { spec, result } = read()
    const { value, isPercent } = gaugeReading(spec, result)
    const { left, right, top, bottom } = chart.chartArea
    const y = top + (bottom - top) * 0.66
    write(chart, { words: formatChartValue(value, isPercent), y, size: 27, weight: 700, colour: 'text' })
    caption(chart, spec.series[0]?.label || spec.label, (right - left) * 0.62, y + 22, 10)
  },
})

/** What is drawn around the slices, bars and lines of a kind of chart. */
export function chartPlugins(type: ChartType, read: ReadChart, isStill: () => boolean): Plugin[] {
  const isLine = ['line', 'multiline', 'comboBarLine', 'burndown'].includes(type)
  return [
    ...(type === 'donut' || type === 'multiPie' ? [centerTotalPlugin(isStill)] : []),
    ...(type === 'gauge' ? [gaugeReadoutPlugin(read)] : []),
    ...(isLine ? [lineGlow] : []),
    ...(isCartesianChart(type) && !isPointChart(type) ? [crosshair] : []),
    ...(isCircularChart(type) ? [arcFocus] : isSpecialChart(type) ? [] : [seriesEmphasis]),
    ...(type === 'pie' ? [radialGap] : []),
  ]
}
