/*
 * Shows one deliverable as a row: its title, description, accepted count and linked cards, with a
 * text field in place of the title while it is new. The typed words live in NewTitle until
 * onRename says whether they were stored, and onDone then tells the owner to take the field away.
 * Cards and counts come from the progress entry, which may be missing although the deliverable
 * exists.
 */
import { X } from 'lucide-react'
import { useRef, useState } from 'react'
import type { ProjectRoadmap, RoadmapDeliverable, RoadmapProgress, RoadmapProgressCard } from '../../../api/roadmap.ts'
import { useText } from '../../../core/i18n.ts'
import { typeOver } from '../../../ui/behaviour/text-entry.ts'
import { useLeave } from '../../../ui/fields/useLeave.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { DeliverableCardList } from '../../../ui/roadmap/DeliverableCards.tsx'
import { priorityLookOf } from '../../../ui/roadmap/priorities.ts'
import { RoadmapStageBar } from '../../../ui/roadmap/RoadmapStages.tsx'

interface NewTitleProps {
  title: string
  /** Says whether it was stored. */
  onRename(title: string): Promise<boolean>
  /**
   * Takes the field away, also when there was nothing to send.
   */
  onDone(): void
}

/** Names what was added a moment ago, and is stored already under a name that nobody wants. */
function NewTitle({ title, onRename, onDone }: NewTitleProps) {
  const t = useText()
  const [typed, setTyped] = useState(title)
  // A ref and not state: blur, Enter and leaving can call end in quick succession, and a later
  // call has to see at once that an earlier one is at work.
  const isOver = useRef(false)
  const end = async (isKept: boolean) => {
    if (isOver.current) return
    // Set before the await, so that a blur right after Enter doesn't send the name twice.
    isOver.current = true
    // Given up, emptied or unchanged, the stored title stands and nothing is sent; " Login " is
    // sent as "Login". A false from onRename opens the guard again, so the next blur or Enter can
    // retry.
    const name = typed.trim()
    // Words that couldn't be stored stay.
    isOver.current = !isKept || !name || name === title || (await onRename(name))
    if (isOver.current) onDone()
  }
  // Leaving keeps the words just as blur does. If blur came first and its save runs or has ended,
  // the guard turns this call into nothing.
  useLeave(() => void end(true))
  return (
    <input
      ref={typeOver}
      aria-label={t('roadmap.deliverableTitle')}
      value={typed}
      onChange={({ target }) => setTyped(target.value)}
      onBlur={() => void end(true)}
      onKeyDown={(event) => {
        // While an input method is composing, Enter only picks a word and must not end the name.
        if (event.nativeEvent.isComposing || !['Enter', 'Escape'].includes(event.key)) return
        event.stopPropagation()
        // Escape leaves the guard set, so a blur that follows doesn't store the words after all.
        void end(event.key === 'Enter')
      }}
      className="quillon-input quillon-input-compact h-7!"
    />
  )
}

interface Props extends Omit<NewTitleProps, 'title'> {
  isNew: boolean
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
  /**
   * `from` is the id of the deliverable that the card is listed under.
   */
  onMove(card: RoadmapProgressCard, deliverableId: string | null, from: string): void
}

/** What a phase has to bring, and the cards that work on it. */
export function DeliverableItem({ deliverable, progress, isKnown, roadmap, busyCardId, isSaving, ...props }: Props) {
  const { isNew, onRename, onDone, canEdit, canLink, onRemove, openCard, onMove } = props
  const t = useText()
  const { id, title, description, priority } = deliverable
  // Removal needs this whole list to be empty, so a single cancelled card keeps the button away.
  // Unread progress gives an empty list too, which is why isKnown is asked as well.
  const cards = progress?.cards ?? []
  // Cancelled cards count neither as accepted nor towards the total: of 5 cards with 1 cancelled
  // and 2 accepted, the row shows 2 of 4, while the list below still gets all 5.
  const counted = cards.filter(({ stage }) => stage !== 'cancelled')
  const accepted = counted.filter(({ stage }) => stage === 'accepted').length
  return (
    <li className="group/deliverable py-2 [contain-intrinsic-size:auto_72px] [content-visibility:auto]">
      <div className="flex min-h-7 items-start gap-2">
        <i aria-hidden className={`mt-1.75 size-1.5 shrink-0 rounded-full ${priorityLookOf(priority).dot}`} />
        <div className="min-w-0 flex-1">
          {isNew ? (
            <NewTitle title={title} onRename={onRename} onDone={onDone} />
          ) : (
            <p className="leading-5 font-medium wrap-anywhere">{title}</p>
          )}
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
