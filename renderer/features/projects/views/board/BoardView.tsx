/*
 * Sets the columns of the open scope side by side and connects them to dragging with the pointer
 * and carrying with the keys. useLanes divides the shown cards among the columns, and
 * useBoardDragAndDrop keeps track of what is being moved and supplies the sensors, handlers and
 * spoken text. Each render gathers that state in hands and what concerns the whole board in
 * surroundings, and gives both to every lane. Columns and cards pass through the carrying
 * functions just before they are drawn.
 */
import { closestCenter, DndContext, DragOverlay, type CollisionDetection } from '@dnd-kit/core'
import { horizontalListSortingStrategy, SortableContext } from '@dnd-kit/sortable'
import { Suspense, useLayoutEffect, useRef } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { usePlatform } from '../../../../contexts/platform.tsx'
import { CardTileCopy } from '../../../cards/public.ts'
import {
  useCardOperations,
  useColumnOperations,
  useProjectData,
  useProjectPlace,
  useScopeData,
} from '../../page-context.ts'
import { useCardSurroundings } from '../useCardSurroundings.ts'
import { AddStatusForm } from './AddStatusForm.tsx'
import { CARD_HELP_ID, DRAG_HELP_ID } from './BoardCard.tsx'
import { BoardLane } from './BoardLane.tsx'
import { columnIdOf, columnKey } from './lanes.ts'
import { useBoardDragAndDrop } from './useBoardDragAndDrop.ts'
import { columnsWhileCarrying, laneOf, laneWhileCarrying } from '../useCarry.ts'
import { useLanes } from './useLanes.ts'
import { useBoardWheel } from './wheel.ts'

/** Cards are found under the pointer, not measured: see `useDragPointer`. */
const findColumn: CollisionDetection = (drag) => (columnIdOf(String(drag.active.id)) ? closestCenter(drag) : [])
/**
 * Returning undefined keeps dnd-kit from announcing anything.
 */
const nothing = () => undefined
/**
 * The board speaks for itself, through its own status line and help texts. With dnd-kit's messages
 * as well, a screen reader would hear two accounts of one move.
 */
const SILENT = {
  announcements: { onDragStart: nothing, onDragOver: nothing, onDragEnd: nothing, onDragCancel: nothing },
  screenReaderInstructions: { draggable: '' },
}

/** How far to the right each board was left. */
const offsets = new Map<string, number>()

/** The open scope as columns of cards. */
export default function BoardView() {
  const t = useText()
  const { projectId, progressStatuses } = useProjectData()
  const { columns, shownCards, placedCards } = useScopeData()
  const { cardId, openPanel } = useProjectPlace()
  const cards = useCardOperations()
  const operations = useColumnOperations()
  const around = useCardSurroundings()
  const lanes = useLanes(columns, shownCards)
  const board = useRef<HTMLDivElement>(null)
  const isNatural = useBoardWheel(board)
  const isMobile = usePlatform()?.isMobile ?? false
  // The scope is read from the first column. Without columns, the project's id serves as the key
  // for the scroll offset.
  const place = columns[0]?.scopeId ?? projectId
  // Done before the browser paints, so the board doesn't show at its start first. 'instant'
  // overrides the scroll-smooth class, which would make it slide there.
  useLayoutEffect(() => {
    const left = offsets.get(place)
    if (left) board.current?.scrollTo({ left, behavior: 'instant' })
  }, [place])

  const moves = useBoardDragAndDrop({ columns, lanes, openCard: around.openCard })
  const { draggedId, over, settlingId, carried, spoken, wanted } = moves
  // Drawn a second time in the overlay that follows the pointer, while its own tile stays in the
  // lane.
  const draggedCard = draggedId === null ? undefined : placedCards.find(({ id }) => id === draggedId)
  // What is carried may also be a column. Its key then matches no card, and carriedId is null.
  const carriedCard = carried ? placedCards.find(({ id }) => id === carried.key) : undefined
  // Holds ids from the whole board. Each lane picks out those of its own cards and sees null for
  // the others.
  const hands = { openId: cardId, draggedId, over, carriedId: carriedCard?.id ?? null, settlingId, wanted }
  const surroundings = {
    projectId,
    columns,
    progressStatuses,
    around,
    operations,
    addCard: cards.addCard,
    canMove: cards.moveCard !== undefined,
    // The panel is named by a text: for a column with the id c1 it is column:c1.
    openProperties: (columnId: string) => openPanel(`column:${columnId}`),
    onKeyDown: moves.onKeyDown,
  }

  // The overlay ignores the pointer because cards are found under it, and the overlay would
  // otherwise cover them. The two help texts are hidden from sight, but aria-describedby still
  // reads them by their ids, so they have to stay in the page.
  return (
    <DndContext
      sensors={moves.sensors}
      collisionDetection={findColumn}
      accessibility={SILENT}
      autoScroll={false}
      {...moves.handlers}
    >
      <div
        ref={board}
        data-board={draggedId === null ? 'still' : 'dragging'}
        onScroll={({ currentTarget }) => void offsets.set(place, currentTarget.scrollLeft)}
        className={`flex min-h-0 flex-1 gap-4 overflow-x-auto overflow-y-hidden px-4 pt-3 ${isNatural ? '' : 'scroll-smooth'} ${isMobile && draggedId === null ? 'snap-x snap-mandatory' : ''}`}
      >
        <SortableContext items={columns.map(({ id }) => columnKey(id))} strategy={horizontalListSortingStrategy}>
          {columnsWhileCarrying(columns, carried).map((column, at) => (
            <BoardLane
              key={column.id}
              board={surroundings}
              hands={hands}
              column={column}
              position={at}
              cards={laneWhileCarrying(laneOf(lanes, column.id), column.id, carried, carriedCard)}
            />
          ))}
        </SortableContext>
        {operations.addColumn && <AddStatusForm scopeId={place} columns={columns} add={operations.addColumn} />}
      </div>
      <DragOverlay dropAnimation={null} style={{ pointerEvents: 'none' }}>
        <Suspense>{draggedCard && <CardTileCopy card={draggedCard} around={around} />}</Suspense>
      </DragOverlay>
      <p id={CARD_HELP_ID} hidden>
        {t('board.cardKeys')}
      </p>
      <p id={DRAG_HELP_ID} hidden>
        {t('board.dnd.instructions')}
      </p>
      <p role="status" aria-live="assertive" className="sr-only">
        {spoken}
      </p>
    </DndContext>
  )
}
