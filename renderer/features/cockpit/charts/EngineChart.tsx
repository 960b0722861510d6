import {
  ArcElement,
  BarController,
  BarElement,
  BubbleController,
  CategoryScale,
  Chart,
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
import { buildChartEngineData, engineChartKind } from './engine-data.ts'
import { buildChartEngineOptions, type ChartRoom } from './engine-options.ts'
import { chartPlugins } from './plugins.ts'

Chart.register(
  ...[ArcElement, BarElement, LineElement, PointElement, CategoryScale, LinearScale, RadialLinearScale],
  ...[BarController, BubbleController, DoughnutController, LineController, PieController, PolarAreaController],
  ...[RadarController, ScatterController, Filler, Legend, Tooltip],
)

interface Props {
  spec: ChartSpec
  result: ChartResult
  room: ChartRoom
}

/** A chart on a canvas. It is drawn anew for other content only, not for another object with the same. */
export default function EngineChart({ spec, result, room }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const draw = useEffectEvent((context: HTMLCanvasElement) => {
    Chart.defaults.font.family = getComputedStyle(document.body).fontFamily
    return new Chart(context, {
      type: engineChartKind(spec.chartType),
      data: buildChartEngineData(spec, result, room.isCompact) as never,
      options: buildChartEngineOptions(spec, result, room),
      plugins: chartPlugins(spec, result),
    })
  })
  const { width, height, ...density } = room
  const look = JSON.stringify([spec, result, density, width >= 520, height >= 260])
  useEffect(() => {
    const chart = draw(canvas.current!)
    return () => chart.destroy()
  }, [look])
  return (
    <div className="relative min-h-0 flex-1">
      <canvas ref={canvas} aria-hidden />
    </div>
  )
}
