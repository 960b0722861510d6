/*
 * Draws one card as a draggable button in a calendar day, with its number, title and subtask
 * count. The due state decides the edge colour, the title colour and a hidden description for
 * screen readers. A drag puts the card's id into the browser's drag data, where the day it is
 * dropped on reads it, while onDrag tells the parent when the drag starts and ends so that it can
 * pass isDragged back.
 */
import type { DragEvent } from 'react'
import type { Card } from '../../../../api/cards.ts'
import { useText } from '../../../../core/i18n.ts'
import { PRIORITY_DOT_CLASSES } from '../../../../ui/cards/priority.ts'
import type { CardDueState } from '../../../../ui/dates/due-state.ts'

/**
 * The descriptions are translation keys that take a count, here called with 1 because a chip
 * stands for a single card.
 */
const DUE = {
  overdue: { edge: 'bg-error', title: 'text-error', description: 'stats.cardsOverdue' },
  due_soon: { edge: 'bg-warning', title: 'text-warning', description: 'stats.cardsDueSoon' },
} as const

/**
 * The chip keeps no state: what is open or dragged is decided by the parent.
 */
interface Props {
  card: Card
  due: CardDueState
  /** Stands in a month beside the one that is looked at. */
  isAside: boolean
  isOpen: boolean
  isDragged: boolean
  canMove: boolean
  onOpen(): void
  onDrag(isDragged: boolean): void
}

/** A card on its due day. */
export function CalendarChip({ card, due, isAside, isOpen, isDragged, canMove, onOpen, onDrag }: Props) {
  const t = useText()
  const { id, number, title, priority, subtaskCount, subtaskDoneCount } = card
  const state = due && DUE[due]
  // The due state wins over the priority: an overdue card with a priority gets bg-error, and the
  // priority colour shows only where there is no due state. With neither, the edge is transparent.
  const edge = state?.edge ?? (priority ? PRIORITY_DOT_CLASSES[priority] : 'bg-transparent')
  const onDragStart = ({ dataTransfer }: DragEvent) => {
    // Has to agree with the dropEffect that CalendarDay sets, or the browser refuses the drop.
    dataTransfer.effectAllowed = 'move'
    dataTransfer.setData('text/plain', id)
    onDrag(true)
  }
  return (
    <button
      type="button"
      draggable={canMove}
      aria-current={isOpen || undefined}
      aria-describedby={state ? `due-${id}` : undefined}
      className={`relative flex h-6 w-full shrink-0 items-center gap-1.5 overflow-hidden rounded-sm border border-line pr-1.5 pl-2 text-left text-xs outline-offset-[-2px] transition [contain-intrinsic-height:24px] [content-visibility:auto] hover:border-line-strong aria-current:border-accent aria-current:bg-accent/15 ${isAside ? 'text-muted' : 'bg-elevated'} ${isDragged ? 'opacity-40' : ''}`}
      onClick={onOpen}
      onDragStart={onDragStart}
      onDragEnd={() => onDrag(false)}
    >
      {state && (
        <span id={`due-${id}`} hidden>
          {t(state.description, { count: 1 })}
        </span>
      )}
      <i aria-hidden className={`absolute inset-y-0 left-0 w-0.5 ${edge} ${isAside ? 'opacity-50' : ''}`} />
      {number !== null && <span className="shrink-0 text-2xs text-faint tabular-nums">#{number}</span>}
      <span className={`min-w-0 flex-1 truncate ${(!isAside && state?.title) || ''}`}>
        {title || t('common.untitled')}
      </span>
      {subtaskCount > 0 && (
        <span className="shrink-0 text-2xs text-faint tabular-nums">
          {subtaskDoneCount}/{subtaskCount}
        </span>
      )}
    </button>
  )
}
