import { closestCenter, DndContext, DragOverlay, type CollisionDetection } from '@dnd-kit/core'
import { horizontalListSortingStrategy, SortableContext } from '@dnd-kit/sortable'
import { Suspense, useState } from 'react'
import { statusForColumn } from '../../../../api/progress-status-rules.ts'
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
import { DRAG_HELP_ID } from './BoardCard.tsx'
import { BoardColumn } from './BoardColumn.tsx'
import { columnIdOf, columnKey } from './lanes.ts'
import { useBoardMoves } from './useBoardMoves.ts'
import { columnsWhileCarrying, laneOf, laneWhileCarrying } from './useCarry.ts'
import { useLanes } from './useLanes.ts'
import { useBoardWheel } from './wheel.ts'

/** Cards are found under the pointer, not measured: see `useDragPointer`. */
const findColumn: CollisionDetection = (drag) => (columnIdOf(String(drag.active.id)) ? closestCenter(drag) : [])
const nothing = () => undefined
const SILENT = {
  announcements: { onDragStart: nothing, onDragOver: nothing, onDragEnd: nothing, onDragCancel: nothing },
  screenReaderInstructions: { draggable: '' },
}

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
  const [board, setBoard] = useState<HTMLElement | null>(null)
  const isNatural = useBoardWheel(board)
  const isMobile = usePlatform()?.isMobile ?? false

  const moves = useBoardMoves({ columns, lanes })
  const { draggedId, over, settlingId, carried, spoken } = moves
  const draggedCard = draggedId === null ? undefined : placedCards.find(({ id }) => id === draggedId)
  const carriedCard = carried ? placedCards.find(({ id }) => id === carried.key) : undefined
  const overColumnId = over && (columnIdOf(over) ?? placedCards.find(({ id }) => id === over)?.columnId)
  const countCards = (columnId: string) => placedCards.filter((card) => card.columnId === columnId).length
  const openProperties = (columnId: string) => openPanel(`column:${columnId}`)

  return (
    <DndContext
      sensors={moves.sensors}
      collisionDetection={findColumn}
      accessibility={SILENT}
      autoScroll={false}
      {...moves.handlers}
    >
      <div
        ref={setBoard}
        data-board
        className={`flex min-h-0 flex-1 gap-4 overflow-x-auto overflow-y-hidden px-4 pt-3 ${isNatural ? '' : 'scroll-smooth'} ${isMobile && draggedId === null ? 'snap-x snap-mandatory' : ''}`}
      >
        <SortableContext items={columns.map(({ id }) => columnKey(id))} strategy={horizontalListSortingStrategy}>
          {columnsWhileCarrying(columns, carried).map((column, at) => {
            const { id } = column
            const lane = laneWhileCarrying(laneOf(lanes, id), id, carried, carriedCard)
            const isHere = (cardKey: string | null | undefined) => lane.some((card) => card.id === cardKey)
            return (
              <BoardColumn
                key={id}
                column={column}
                status={statusForColumn(progressStatuses, column, columns.length, at)}
                columns={columns}
                progressStatuses={progressStatuses}
                countCards={countCards}
                operations={operations}
                addCard={cards.addCard}
                openProperties={openProperties}
                projectId={projectId}
                cards={lane}
                around={around}
                canMove={cards.moveCard !== undefined}
                openId={isHere(cardId) ? cardId : null}
                isOver={draggedCard !== undefined && overColumnId === id}
                draggedId={isHere(draggedId) ? draggedId : null}
                overId={isHere(over) ? over : null}
                carriedId={carriedCard && carried?.columnId === id ? carriedCard.id : null}
                settlingId={isHere(settlingId) ? settlingId : null}
                onKeyDown={moves.onKeyDown}
              />
            )
          })}
        </SortableContext>
        {operations.addColumn && <AddStatusForm onAdd={operations.addColumn} />}
      </div>
      <DragOverlay dropAnimation={null} style={{ pointerEvents: 'none' }}>
        <Suspense>{draggedCard && <CardTileCopy card={draggedCard} around={around} />}</Suspense>
      </DragOverlay>
      <p id={DRAG_HELP_ID} hidden>
        {t('board.dnd.instructions')}
      </p>
      <p role="status" aria-live="assertive" className="sr-only">
        {spoken}
      </p>
    </DndContext>
  )
}
