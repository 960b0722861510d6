import type { AgingWipCard, AgingWipReport } from '../../../../api/cockpit-data.ts'
import type { PlotDot } from '../../../../ui/figures/DotPlot.tsx'

export interface AgingDot extends PlotDot {
  card: AgingWipCard
  isBreach: boolean
}

/** From 0 to 0.999, the same for the same id: a dot stays where it is when the plot is read again. */
export function stableJitter(id: string): number {
  let hash = 0
  for (let at = 0; at < id.length; at++) hash = (Math.imul(hash, 31) + id.charCodeAt(at)) >>> 0
  return (hash % 1000) / 1000
}

const LEAST_AXIS_DAYS = 7
const RANK = { neutral: 0, warn: 1, breach: 2 }
const HUES = { neutral: 'slate', warn: 'amber', breach: 'rose' } as const

/** Where each card stands: a lane for its status, and its age from left to right. */
export function agingPlot({ lanes, cards, p50, p85, sampleSize, maxAge }: AgingWipReport) {
  const laneCount = Math.max(1, lanes.length)
  const hasBands = p85 > 0 && sampleSize > 0
  const axisMax = Math.max(LEAST_AXIS_DAYS, Math.max(maxAge, p85, 1) * 1.04)
  const x = (days: number) => Math.min(100, Math.max(0, (days / axisMax) * 100))
  const toneOf = (age: number) => (hasBands && age > p85 ? 'breach' : hasBands && age > p50 ? 'warn' : 'neutral')
  const laneOf = new Map(lanes.map(({ status }, at) => [status, at]))
  const dots = cards
    .map((card): AgingDot & { rank: number } => {
      const tone = toneOf(card.ageDays)
      const lane = laneOf.get(card.status) ?? 0
      return {
        id: card.id,
        left: x(card.ageDays),
        top: ((lane + 0.14 + stableJitter(card.id) * 0.72) / laneCount) * 100,
        hue: HUES[tone],
        isMarked: tone === 'breach',
        isBreach: tone === 'breach',
        card,
        rank: RANK[tone],
      }
    })
    .toSorted((one, other) => one.rank - other.rank)
  return { laneCount, hasBands, axisMax, p50x: x(p50), p85x: x(p85), dots }
}
