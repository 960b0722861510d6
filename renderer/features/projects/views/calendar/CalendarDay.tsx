/*
 * Draws one cell of the calendar with its day number, its cards and a drop target for others. The
 * parent supplies the cards and the function that draws them, while the cell holds only how many
 * are drawn so far and whether something is dragged over it. A drop hands the card's id to onDrop,
 * and the parent does the move.
 */
import { useState, type DragEvent, type ReactNode } from 'react'
import type { PlacedCard } from '../../page-context.ts'

interface Props {
  number: number
  label: string
  look: 'outside' | 'weekend' | 'weekday'
  isToday: boolean
  cards: readonly PlacedCard[]
  draw(card: PlacedCard): ReactNode
  /** Absent where nothing can be dropped. */
  onDrop: ((cardId: string) => void) | undefined
}

/** A day can have hundreds of cards: they are drawn as they come near. */
const PAGE = 12

const GROUNDS = { outside: '', weekend: 'bg-hover/50', weekday: '' }

export function CalendarDay({ number, label, look, isToday, cards, draw, onDrop }: Props) {
  const [drawn, setDrawn] = useState(PAGE)
  const [isOver, setOver] = useState(false)
  // Days of the shown month that have cards get the surface colour, even on weekends. Days outside
  // it stay without a ground, full or empty.
  const ground = look !== 'outside' && cards.length > 0 ? 'bg-surface' : GROUNDS[look]
  const onDragOver = (event: DragEvent) => {
    // Leaving before preventDefault is what refuses a drop: the browser allows one only where
    // dragover was cancelled.
    if (!onDrop) return
    event.preventDefault()
    event.dataTransfer.dropEffect = 'move'
    setOver(true)
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- cards are dropped on it
    <div
      role="cell"
      aria-label={label}
      className={`flex min-h-0 min-w-0 flex-col gap-1 border-t border-l border-line p-1 ${isOver ? 'bg-accent/15 ring-1 ring-accent ring-inset' : ground}`}
      onDragOver={onDragOver}
      onDragLeave={() => setOver(false)}
      onDrop={(event) => {
        if (!onDrop) return
        event.preventDefault()
        setOver(false)
        const cardId = event.dataTransfer.getData('text/plain')
        // The text is empty when something without plain text is dropped, such as a file. Other
        // dragged text does get through, so onDrop must cope with an id it does not know.
        if (cardId) onDrop(cardId)
      }}
    >
      <div className="flex h-5 shrink-0 items-center justify-between px-1 text-2xs tabular-nums">
        <span
          aria-current={isToday ? 'date' : undefined}
          className={`grid h-5 min-w-5 place-items-center rounded-full ${isToday ? 'bg-accent-fill font-semibold text-white' : look === 'outside' ? 'text-faint' : 'text-ink'}`}
        >
          {number}
        </span>
        {cards.length > 1 && <span className="text-faint">{cards.length}</span>}
      </div>
      <div
        data-day-cards
        className="flex min-h-0 flex-1 flex-col gap-0.5 overflow-y-auto px-px"
        onScroll={({ currentTarget: { scrollTop, scrollHeight, clientHeight } }) => {
          // Draws 12 more once less than two heights of the list remain below the visible part.
          // With a height of 100 and a content of 400 that is from a scrollTop above 100. Going
          // past the number of cards does no harm, as slice stops at the end.
          if (scrollHeight - scrollTop < 3 * clientHeight) setDrawn(drawn + PAGE)
        }}
      >
        {cards.slice(0, drawn).map(draw)}
      </div>
    </div>
  )
}
