import { X } from 'lucide-react'
import type { ProjectRoadmap, RoadmapDeliverable, RoadmapProgress, RoadmapProgressCard } from '../../../api/roadmap.ts'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { DeliverableCardList } from '../../../ui/roadmap/DeliverableCards.tsx'
import { priorityLookOf } from '../../../ui/roadmap/priorities.ts'
import { RoadmapStageBar } from '../../../ui/roadmap/RoadmapStages.tsx'

interface Props {
  deliverable: RoadmapDeliverable
  progress: RoadmapProgress['phases'][number]['deliverables'][number] | undefined
  /** The progress of its phase is read: without cards there, it has none. */
  isKnown: boolean
  roadmap: ProjectRoadmap
  busyCardId: string | null
  isSaving: boolean
  canEdit: boolean
  canLink: boolean
  onRemove(): void
  openCard(cardId: string): void
  onMove(card: RoadmapProgressCard, deliverableId: string | null, from: string): void
}

/** What a phase has to bring, and the cards that work on it. */
export function DeliverableItem({ deliverable, progress, isKnown, roadmap, busyCardId, isSaving, ...props }: Props) {
  const { canEdit, canLink, onRemove, openCard, onMove } = props
  const t = useText()
  const { id, title, description, priority } = deliverable
  const cards = progress?.cards ?? []
  const counted = cards.filter(({ stage }) => stage !== 'cancelled')
  const accepted = counted.filter(({ stage }) => stage === 'accepted').length
  return (
    <li className="group/deliverable py-2 [contain-intrinsic-size:auto_72px] [content-visibility:auto]">
      <div className="flex min-h-7 items-start gap-2">
        <i aria-hidden className={`mt-1.75 size-1.5 shrink-0 rounded-full ${priorityLookOf(priority).dot}`} />
        <div className="min-w-0 flex-1">
          <p className="leading-5 font-medium wrap-anywhere">{title}</p>
          {description && <p className="line-clamp-2 text-xs leading-4.5 text-muted">{description}</p>}
        </div>
        {counted.length > 0 && (
          <span className="grid w-24 shrink-0 gap-1 text-right text-xs leading-5 text-muted tabular-nums">
            {t('roadmapView.acceptedOfTotal', { accepted, total: counted.length })}
            <RoadmapStageBar counts={progress?.counts} className="h-1" />
          </span>
        )}
        {canEdit && isKnown && cards.length === 0 && (
          <IconButton
            size="sm"
            icon={<X />}
            label={t('roadmapView.removeDeliverable')}
            disabled={isSaving}
            onClick={onRemove}
            className="opacity-0 group-focus-within/deliverable:opacity-100 group-hover/deliverable:opacity-100"
          />
        )}
      </div>
      {isKnown && (
        <div className="mt-1 pl-3.5">
          <DeliverableCardList
            cards={cards}
            deliverableId={id}
            roadmap={roadmap}
            busyCardId={busyCardId}
            readOnly={!canLink}
            onOpenCard={openCard}
            onMove={(card, next) => onMove(card, next, id)}
          />
        </div>
      )}
    </li>
  )
}
