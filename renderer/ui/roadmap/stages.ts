import type { RoadmapStage, StageCounts } from '../../api/roadmap.ts'
import { useText } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'
import type { Hue } from '../format/hues.ts'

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
export const STAGE_HUES: Record<RoadmapStage, Hue> = {
  open: 'slate',
  in_progress: 'blue',
  delivered: 'amber',
  accepted: 'emerald',
  cancelled: 'slate',
}

export function useRoadmapStageLabel() {
  const t = useText()
  return (stage: RoadmapStage) => t(LABELS[stage])
}

export const countOf = (counts: Partial<StageCounts> | null | undefined, stage: CountedStage) =>
  counts?.[stage === 'in_progress' ? 'inProgress' : stage] ?? 0
