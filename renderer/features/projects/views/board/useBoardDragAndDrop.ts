/*
 * Drag and drop for the board, with its state and its spoken messages. Pointer drags come in
 * through the handlers for dnd-kit, keyboard moves through useCarry, and both end in place for a
 * card or placeColumn for a column. Cards and columns share one string key space, which columnIdOf
 * tells apart. A card's target is read from useDragPointer, a column's from the events of dnd-kit.
 * After a drop the dragged and over keys outlive the handler by one timeout, and isDropped keeps
 * them from changing in that gap.
 */
import {
  MouseSensor,
  TouchSensor,
  useSensor,
  useSensors,
  type DragEndEvent,
  type DragOverEvent,
  type DragStartEvent,
} from '@dnd-kit/core'
import { useState } from 'react'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import { useText } from '../../../../core/i18n.ts'
import { useCardOperations, useColumnOperations, useScopeData } from '../../page-context.ts'
import { columnIdOf, columnKey, movedColumn, placeInLane, placeOfDrop, type CardPlace, type Lanes } from './lanes.ts'
import { useDragPointer } from './pointer.ts'
import { useCarry } from '../useCarry.ts'

/**
 * A press has to travel 8 pixels before it counts as a drag, so a plain click with a slightly
 * unsteady hand stays a click.
 */
const MOUSE = { activationConstraint: { distance: 8 } }
/** A finger that moves at once scrolls. */
const TOUCH = { activationConstraint: { delay: 250, tolerance: 8 } }
const SETTLE_MS = 280

interface Options {
  columns: readonly ScopeColumn[]
  lanes: Lanes
  openCard(cardId: string): void
}

/** Moves cards and columns with mouse, finger and keyboard, and tells screen readers of it. */
export function useBoardDragAndDrop({ columns, lanes, openCard }: Options) {
  const t = useText()
  const { placedCards, scopeTasks } = useScopeData()
  const { moveCard } = useCardOperations()
  const { reorderColumns } = useColumnOperations()
  const sensors = useSensors(useSensor(MouseSensor, MOUSE), useSensor(TouchSensor, TOUCH))
  /** The key of what hangs on the pointer, and of what lies below it. */
  const [dragged, setDragged] = useState<string | null>(null)
  // True from the drop until the next drag starts. It stops the pointer from choosing a new target
  // while the old keys are still set.
  const [isDropped, setDropped] = useState(false)
  const [over, setOver] = useState<string | null>(null)
  const [settlingId, setSettling] = useState<string | null>(null)
  const [spoken, say] = useState('')

  const nameOf = (key: string) => {
    const columnId = columnIdOf(key)
    // A column that is no longer in the list is spoken by its raw key, a card without a title or
    // not found by the common word for untitled.
    if (columnId !== undefined) return columns.find(({ id }) => id === columnId)?.name ?? key
    return placedCards.find(({ id }) => id === key)?.title?.trim() || t('common.untitled')
  }
  // The key may be a column or a card lying in one. A card that is unknown or has no column gives
  // an empty name.
  const columnUnder = (key: string) => {
    const columnId = columnIdOf(key) ?? placedCards.find(({ id }) => id === key)?.columnId
    return columnId ? nameOf(columnKey(columnId)) : ''
  }

  const settle = (cardId: string) => {
    setSettling(cardId)
    // Clears only its own card. If A is dropped at 0 ms and B at 100 ms, the timer of A fires at
    // 280 ms, finds B and leaves it until 380 ms.
    setTimeout(() => setSettling((now) => (now === cardId ? null : now)), SETTLE_MS)
  }
  const place = (cardId: string, to: CardPlace | null) => {
    if (!to || !moveCard) return
    void moveCard(cardId, to.columnId, to.order)
    settle(cardId)
  }
  const placeColumn = (columnId: string, index: number) => {
    const ids = movedColumn(columns, columnId, index)
    if (ids) void reorderColumns?.(ids)
  }
  /** The card that the keyboard goes to: a new object each time. */
  const [wanted, setWanted] = useState<{ id: string } | null>(null)
  const { carried, onKeyDown } = useCarry({
    columns,
    lanes,
    nameOf,
    say,
    dropCard:
      moveCard && ((cardId, to) => place(cardId, placeInLane(cardId, to, lanes.get(to.columnId) ?? [], scopeTasks))),
    dropColumn: placeColumn,
    openCard,
    // Wrapping the id makes a second request for the same card a state change too, which a bare
    // string would not be.
    goTo: (id) => setWanted({ id }),
  })

  const isCardDragged = dragged !== null && columnIdOf(dragged) === undefined
  const moveOver = (item: string, key: string | null) => {
    // The same target is reported again and again during a drag. Without this check its message
    // would be set each time.
    if (key === over) return
    setOver(key)
    say(key === null ? '' : t('board.dnd.over', { item: nameOf(item), column: columnUnder(key) }))
  }
  const underPointer = useDragPointer(isCardDragged && !isDropped, (key) => {
    if (dragged !== null && !isDropped) moveOver(dragged, key)
  })

  const end = (item: string, target: string | null) => {
    say(
      target === null
        ? t('board.dnd.cancel', { item: nameOf(item) })
        : t('board.dnd.end', { item: nameOf(item), column: columnUnder(target) }),
    )
    setDropped(true)
    // The board draws the new order in a moment: until then nothing jumps back.
    setTimeout(() => {
      setDragged(null)
      setOver(null)
    })
  }
  const handlers = {
    onDragStart({ active }: DragStartEvent) {
      const item = String(active.id)
      setDragged(item)
      setDropped(false)
      say(t('board.dnd.start', { item: nameOf(item) }))
    },
    /** Of columns only. */
    onDragOver: ({ active, over: column }: DragOverEvent) => {
      // For a card this does nothing, as its target comes from the callback of useDragPointer
      // above.
      if (columnIdOf(String(active.id))) moveOver(String(active.id), column && String(column.id))
    },
    onDragEnd({ active, over: column }: DragEndEvent) {
      const item = String(active.id)
      const columnId = columnIdOf(item)
      // Null means there was nothing below at the drop: no move is made, and end speaks of a
      // cancelled drag.
      const target = columnId ? column && String(column.id) : underPointer()
      if (target !== null && columnId)
        placeColumn(
          columnId,
          columns.findIndex(({ id }) => columnKey(id) === target),
        )
      else if (target !== null) place(item, placeOfDrop(item, target, columns, scopeTasks))
      end(item, target)
    },
    onDragCancel: ({ active }: Pick<DragEndEvent, 'active'>) => end(String(active.id), null),
  }
  return {
    sensors,
    handlers,
    draggedId: isCardDragged ? dragged : null,
    over: isCardDragged ? over : null,
    settlingId,
    carried,
    wanted,
    onKeyDown,
    spoken,
  }
}
