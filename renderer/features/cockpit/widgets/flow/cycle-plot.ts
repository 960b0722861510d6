import type { CyclePoint, CycleScatterReport } from '../../../../api/cockpit-data.ts'
import type { PlotDot } from '../../../../ui/figures/DotPlot.tsx'

export interface CycleDot extends PlotDot {
  point: CyclePoint
  isOutlier: boolean
}

const DAY_MS = 86_400_000
const within = (percent: number) => Math.min(100, Math.max(0, percent))

/** Where each finished card stands: when it ended from left to right, and how long it took from below. */
export function cyclePlot({ windowDays, points, p50, p85, maxCycle }: CycleScatterReport, now: number) {
  const span = Math.max(1, windowDays * DAY_MS)
  const start = now - span
  const hasBands = p85 > 0
  const yMax = Math.max(maxCycle, p85, 1) * 1.08
  const y = (days: number) => within((1 - days / yMax) * 100)
  const dots = points.flatMap((point): CycleDot[] => {
    const left = ((Date.parse(point.completedAt) - start) / span) * 100
    const isOutlier = hasBands && point.cycleDays > p85
    const hue = isOutlier ? 'rose' : 'sky'
    // A time that can't be read has no place on the axis.
    return Number.isNaN(left)
      ? []
      : [{ id: point.id, left: within(left), top: y(point.cycleDays), hue, isMarked: isOutlier, isOutlier, point }]
  })
  return { start, hasBands, yMax, p50y: y(p50), p85y: y(p85), dots }
}
