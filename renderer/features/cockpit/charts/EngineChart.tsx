/*
 * Draws a chart with Chart.js and keeps one instance on the canvas from mount to unmount. A text
 * made from the inputs decides when to draw: the first run creates the chart, later ones give it
 * new data and options and let it update. The refs carry the instance and the latest figures to
 * code that outlives a render, such as the plugins.
 */
import {
  ArcElement,
  BarController,
  BarElement,
  BubbleController,
  CategoryScale,
  Chart,
  type ChartOptions,
  DoughnutController,
  Filler,
  Legend,
  LinearScale,
  LineController,
  LineElement,
  PieController,
  PointElement,
  PolarAreaController,
  RadarController,
  RadialLinearScale,
  ScatterController,
  Tooltip,
} from 'chart.js'
import { useEffect, useEffectEvent, useRef } from 'react'
import type { ChartResult, ChartSpec } from '../../../api/cockpit-figures.ts'
import { useLanguage } from '../../../core/i18n.ts'
import { isStill } from '../../../ui/behaviour/is-still.ts'
import { buildChartEngineData, engineChartKind } from './engine-data.ts'
import { buildChartEngineOptions, chartAnimation, isHigh, isWide, type ChartRoom } from './engine-options.ts'
import { chartPlugins } from './plugins.ts'
import { hideChartTooltip } from './tooltip.ts'

// Chart.js needs the controllers, elements and scales of a kind registered before it can create
// such a chart, so a new kind may need an addition here.
Chart.register(
  ArcElement,
  BarElement,
  LineElement,
  PointElement,
  CategoryScale,
  LinearScale,
  RadialLinearScale,
  BarController,
  BubbleController,
  DoughnutController,
  LineController,
  PieController,
  PolarAreaController,
  RadarController,
  ScatterController,
  Filler,
  Legend,
  Tooltip,
)

interface Props {
  spec: ChartSpec
  result: ChartResult
  room: ChartRoom
}

/** A chart on a canvas, of one kind for as long as it lives. Other figures move it; another object with the same doesn't. */
export default function EngineChart({ spec, result, room }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const drawn = useRef<Chart>(null)
  // The plugins are set up once, at creation, and read this through a function. Passing spec and
  // result directly would leave them with the first figures.
  const shown = useRef({ spec, result })
  // An effect event sees the props of the latest render, so the effect can depend on look alone.
  const draw = useEffectEvent(() => {
    shown.current = { spec, result }
    const before = drawn.current
    const isQuiet = isStill(canvas.current)
    const data = buildChartEngineData(spec, result, room.isCompact) as never
    const options: ChartOptions = {
      ...buildChartEngineOptions(spec, result, room),
      animation: !isQuiet && chartAnimation(spec, result, room.isTiny, !before),
    }
    if (before) {
      // The kind and the plugins are not replaced here. That works because ChartPicture keys this
      // component by chartType, which gives another kind a new instance.
      before.data = data
      before.options = options
      before.update()
      return
    }
    // A canvas doesn't inherit the page's font, so it is read from the body before the chart is
    // created.
    Chart.defaults.font.family = getComputedStyle(document.body).fontFamily
    drawn.current = new Chart(canvas.current!, {
      type: engineChartKind(spec.chartType),
      data,
      options,
      plugins: chartPlugins(
        spec.chartType,
        () => shown.current,
        () => isStill(canvas.current),
      ),
    })
  })
  const { isCompact, isTiny } = room
  // Compares by content, so equal figures in a new object cause no redraw. Width and height count
  // only through isWide and isHigh, and the language is included because a switch must redraw the
  // chart's texts.
  const look = JSON.stringify([spec, result, isCompact, isTiny, isWide(room), isHigh(room), useLanguage()])
  useEffect(() => draw(), [look])
  useEffect(
    () => () => {
      // The tooltip is hidden while the instance still exists. Clearing the ref after destroy lets
      // draw create a new chart if React runs the effects again, as Strict Mode does in
      // development.
      hideChartTooltip(drawn.current)
      drawn.current?.destroy()
      drawn.current = null
    },
    [],
  )
  return (
    <div className="relative min-h-0 flex-1">
      <canvas ref={canvas} aria-hidden />
    </div>
  )
}
