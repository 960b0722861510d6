import type { RoadmapStage, StageCounts } from '../../api/roadmap.ts'
import { useText } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'

/** Cancelled cards are not counted. */
type CountedStage = Exclude<RoadmapStage, 'cancelled'>

/** The order in which counts are shown. */
export const ROADMAP_STAGE_ORDER: readonly CountedStage[] = ['accepted', 'delivered', 'in_progress', 'open']

const LABELS: Record<RoadmapStage, TextKey> = {
  open: 'roadmapView.stage.open',
  in_progress: 'roadmapView.stage.in_progress',
  delivered: 'roadmapView.stage.delivered',
  accepted: 'roadmapView.stage.accepted',
  cancelled: 'roadmapView.stage.cancelled',
}
export const STAGE_FILLS: Record<RoadmapStage, string> = {
  open: 'bg-slate',
  in_progress: 'bg-blue',
  delivered: 'bg-amber',
  accepted: 'bg-emerald',
  cancelled: 'bg-faint',
}
export const STAGE_BADGES: Record<RoadmapStage, string> = {
  open: 'border-slate/40 bg-slate/15 text-slate',
  in_progress: 'border-blue/40 bg-blue/15 text-blue',
  delivered: 'border-amber/40 bg-amber/15 text-amber',
  accepted: 'border-emerald/40 bg-emerald/15 text-emerald',
  cancelled: 'border-line bg-press text-faint',
}

export function useRoadmapStageLabel() {
  const t = useText()
  return (stage: RoadmapStage) => t(LABELS[stage])
}

export const countOf = (counts: Partial<StageCounts> | null | undefined, stage: CountedStage) =>
  counts?.[stage === 'in_progress' ? 'inProgress' : stage] ?? 0

export const formatPercent = (value: number | null | undefined) =>
  value === null || value === undefined ? '—' : `${value}%`
