/*
 * Connects the pointer gesture to the rows of the table: a press on a handle finds its card, each
 * frame looks up the row under the pointer and asks `placeOn` for the target, and a drop reports
 * the last target found. The drag state is split in two: React knows only which card is dragged,
 * while the copy and the mark are positioned directly through refs, so moving the pointer needs no
 * render. DraggedRow draws the elements behind those refs.
 */
import { GripVertical } from 'lucide-react'
import { useEffect, useRef, useState, type PointerEvent, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { useText } from '../../../../core/i18n.ts'
import { getPriorityLabel } from '../../../../ui/cards/priority.ts'
import { LAYERS } from '../../../../ui/behaviour/layers.ts'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import type { PlacedCard } from '../../page-context.ts'
import { followDrag } from './gesture.ts'
import { PRIORITY_HUES } from '../looks.ts'
import type { Beside } from './order.ts'

/** What a row of the table says of itself to whoever drags something over it. */
export type RowName = { cardId: string } | { columnId: string }

/**
 * Asks the document what is at the point. The copy and the mark ignore pointer events, otherwise
 * they would be found in place of the row below them.
 */
function rowUnder({ x, y }: { x: number; y: number }): [HTMLElement, RowName] | undefined {
  const row = document.elementFromPoint(x, y)?.closest<HTMLElement>('.quillon-row')
  // A row holding neither a card nor a foot gives undefined and so is no target.
  const { card, foot } = row?.querySelector<HTMLElement>('[data-card], [data-foot]')?.dataset ?? {}
  if (card) return [row!, { cardId: card }]
  return foot ? [row!, { columnId: foot }] : undefined
}

interface Options {
  list: RefObject<HTMLElement | null>
  /** Where a card comes to stand when it is dropped on this row; null where nothing would change. */
  placeOn(cardId: string, row: RowName): Beside | null
  onDrop(cardId: string, place: Beside): void
}

/** Picks a row up at its handle, and shows with a line where it would go. */
export function useRowDrag({ list, placeOn, onDrop }: Options) {
  const [draggedId, setDraggedId] = useState<string | null>(null)
  // Cards come and go while one is dragged.
  const latest = useRef({ placeOn, onDrop })
  // Runs after each render. The gesture keeps the callbacks made at the press, and without this
  // ref it would go on judging places by the cards of that moment.
  useEffect(() => {
    latest.current = { placeOn, onDrop }
  })
  const copy = useRef<HTMLDivElement>(null)
  const mark = useRef<HTMLDivElement>(null)

  const onPointerDown = (event: PointerEvent<HTMLElement>) => {
    // Only the main button on a handle starts a drag, so presses elsewhere in the row keep their
    // usual effect.
    const grip = event.button === 0 && (event.target as Element).closest('[data-grip]')
    const scroller = list.current?.querySelector<HTMLElement>('.quillon-rows')
    const row = grip ? grip.closest<HTMLElement>('.quillon-row') : null
    const cardId = row?.querySelector<HTMLElement>('[data-card]')?.dataset['card']
    if (!row || !cardId || !scroller) return
    // Belongs to this one press. Each frame overwrites it, and the drop uses what the last frame
    // left.
    let place: Beside | null = null
    followDrag(event, {
      scroller,
      // Comes only once the press has moved far enough, so a mere click on the handle doesn't fade
      // the row.
      onStart() {
        row.style.opacity = '0.25'
        setDraggedId(cardId)
      },
      onFrame({ x, y }) {
        const found = rowUnder({ x, y })
        // Set before the checks on the refs below, so the target is right even while nothing is
        // drawn yet.
        place = found ? latest.current.placeOn(cardId, found[1]) : null
        // The offset keeps the copy beside the pointer: at 200, 300 it stands at 212, 286.
        if (copy.current) copy.current.style.translate = `${x + 12}px ${y - 14}px`
        if (!mark.current) return
        mark.current.hidden = place === null
        // The mark is hidden by now, so its old position can stay.
        if (!found || !place) return
        const { left, top, width, height } = found[0].getBoundingClientRect()
        // Without a card to stand beside there is no edge to mark, so the whole row is framed as a
        // box.
        const isLine = place.cardId !== null
        // The line is 2px high and straddles the edge: for a row at 100 with a height of 36 it
        // starts at 99 above and at 135 below.
        Object.assign(mark.current.style, {
          left: `${left}px`,
          top: `${isLine ? top + (place.isBelow ? height : 0) - 1 : top}px`,
          width: `${width}px`,
          height: isLine ? '2px' : `${height}px`,
        })
        mark.current.toggleAttribute('data-box', !isLine)
      },
      onDrop() {
        // Null where the pointer was over no target or the card would stay put, and then nothing
        // is reported.
        if (place) latest.current.onDrop(cardId, place)
      },
      // Also runs after a cancelled drag and a press that never dragged, so it has to undo onStart
      // without relying on it.
      onEnd() {
        row.style.opacity = ''
        setDraggedId(null)
      },
    })
  }
  return { draggedId, onPointerDown, copy, mark }
}

interface CopyProps extends Pick<ReturnType<typeof useRowDrag>, 'copy' | 'mark'> {
  card: PlacedCard
}

/** What follows the pointer, and the line where it would land. */
export function DraggedRow({ card, copy, mark }: CopyProps) {
  const t = useText()
  const { title, priority } = card
  // Both parts are fixed and placed in viewport coordinates; directly in the body, no scrolling or
  // transformed ancestor in the table can clip or shift them.
  return createPortal(
    <>
      <div
        ref={mark}
        hidden
        className={`group pointer-events-none fixed grid place-items-center bg-accent data-box:bg-overlay data-box:text-accent-text data-box:inset-ring data-box:inset-ring-accent ${LAYERS.sticky}`}
      >
        <span className="hidden text-xs group-data-box:block">{t('listView.dropHere')}</span>
      </div>
      <div
        ref={copy}
        className={`pointer-events-none fixed top-0 left-0 flex h-9 max-w-96 items-center gap-2 rounded-md border border-line-strong bg-overlay px-2 shadow-float ${LAYERS.tooltip}`}
      >
        <GripVertical size={14} aria-hidden className="shrink-0 text-faint" />
        <span className="truncate font-medium">{title}</span>
        {priority && <Tag hue={PRIORITY_HUES[priority]}>{getPriorityLabel(t, priority)}</Tag>}
      </div>
    </>,
    document.body,
  )
}
