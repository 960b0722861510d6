import type { RoadmapStage, StageCounts } from '../../api/roadmap.ts'
import { hueStyle } from '../format/hues.ts'
import { Tag } from '../layout/Tag.tsx'
import { countOf, ROADMAP_STAGE_ORDER, STAGE_HUES, useRoadmapStageLabel } from './stages.ts'

type Counts = Partial<StageCounts> | null | undefined

/** How far the cards of a deliverable or a phase are, as shares of a line. */
export function RoadmapStageBar({ counts, className = 'h-2' }: { counts: Counts; className?: string }) {
  const labelOf = useRoadmapStageLabel()
  const total = ROADMAP_STAGE_ORDER.reduce((sum, stage) => sum + countOf(counts, stage), 0)
  return (
    <div aria-hidden={total === 0 || undefined} className={`flex overflow-hidden rounded-full bg-press ${className}`}>
      {ROADMAP_STAGE_ORDER.filter((stage) => countOf(counts, stage) > 0).map((stage) => (
        <span
          key={stage}
          role="img"
          aria-label={`${labelOf(stage)} : ${countOf(counts, stage)}`}
          className="bg-(--hue) transition-[width] duration-500"
          style={{ ...hueStyle(STAGE_HUES[stage]), width: `${(countOf(counts, stage) / total) * 100}%` }}
        />
      ))}
    </div>
  )
}

/** The same in numbers. */
export function RoadmapStageCounts({ counts, compact = false }: { counts: Counts; compact?: boolean }) {
  const labelOf = useRoadmapStageLabel()
  return (
    <ul
      className={`flex flex-wrap text-xs leading-4 text-muted ${compact ? 'gap-x-2.5 gap-y-0.5' : 'gap-x-4 gap-y-1'}`}
    >
      {ROADMAP_STAGE_ORDER.map((stage) => (
        <li key={stage} className="flex items-center gap-1.5">
          <i aria-hidden style={hueStyle(STAGE_HUES[stage])} className="size-1.5 rounded-full bg-(--hue)" />
          {labelOf(stage)} <span className="font-medium text-ink tabular-nums">{countOf(counts, stage)}</span>
        </li>
      ))}
    </ul>
  )
}

export function RoadmapStageBadge({ stage }: { stage: RoadmapStage }) {
  const labelOf = useRoadmapStageLabel()
  return (
    <Tag hue={STAGE_HUES[stage]} className={stage === 'cancelled' ? 'opacity-60' : ''}>
      {labelOf(stage)}
    </Tag>
  )
}
