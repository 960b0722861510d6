import type { Chart, ScriptableContext } from 'chart.js'
import { lightenColor, withAlpha } from '../../../ui/figures/colours.ts'

type Paint = (context: ScriptableContext<never>) => string | CanvasGradient

/** What the library knows of the rings and slices of a series before it draws them. */
interface RingController {
  outerRadius?: number
  innerRadius?: number
  offsetX?: number
  offsetY?: number
}

/** Fades downwards over the whole chart, so that equal heights have equal colours. */
export const verticalFillGradient =
  (colour: string, from: number, to: number): Paint =>
  ({ chart: { ctx, chartArea } }) => {
    if (!chartArea) return withAlpha(colour, (from + to) / 2)
    const gradient = ctx.createLinearGradient(0, chartArea.top, 0, chartArea.bottom)
    gradient.addColorStop(0, withAlpha(colour, from))
    gradient.addColorStop(1, withAlpha(colour, to))
    return gradient
  }

/** A line that grows lighter on its way. */
export const horizontalStrokeGradient =
  (colour: string): Paint =>
  ({ chart: { ctx, chartArea } }) => {
    if (!chartArea) return colour
    const gradient = ctx.createLinearGradient(chartArea.left, 0, chartArea.right, 0)
    gradient.addColorStop(0, colour)
    gradient.addColorStop(1, lightenColor(colour, 0.32))
    return gradient
  }

const ringOf = (chart: Chart, at: number) => chart.getDatasetMeta(at).controller as unknown as RingController

/** A slice is lightest towards the middle of its ring. */
export const sliceRadialGradient =
  (colours: readonly string[], alpha: number, lighter: number): Paint =>
  ({ chart, dataIndex, datasetIndex }) => {
    const colour = colours[dataIndex] ?? colours[0]!
    const { chartArea } = chart
    const { outerRadius = 0, innerRadius = 0, offsetX = 0, offsetY = 0 } = ringOf(chart, datasetIndex)
    if (!chartArea || !(outerRadius > 0)) return withAlpha(colour, alpha)
    const [x, y] = [(chartArea.left + chartArea.right) / 2 + offsetX, (chartArea.top + chartArea.bottom) / 2 + offsetY]
    const gradient = chart.ctx.createRadialGradient(x, y, Math.max(0, innerRadius || 0), x, y, outerRadius)
    gradient.addColorStop(0, lightenColor(colour, lighter))
    gradient.addColorStop(1, withAlpha(colour, alpha))
    return gradient
  }
