import type { KeyboardEvent } from 'react'
import { statusForColumn } from '../../../../api/progress-status-rules.ts'
import type { ProgressStatus } from '../../../../api/progress-statuses.ts'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import type { CardSurroundings } from '../../../cards/public.ts'
import type { CardOperations, ColumnOperations, PlacedCard } from '../../page-context.ts'
import { AddCardForm } from './AddCardForm.tsx'
import { BoardColumn } from './BoardColumn.tsx'
import { CardList } from './CardList.tsx'
import { columnIdOf } from './lanes.ts'

/** What all columns share. It changes with the scope, not with what the person does. */
interface BoardSurroundings {
  projectId: string
  columns: readonly ScopeColumn[]
  progressStatuses: readonly ProgressStatus[]
  around: CardSurroundings
  operations: ColumnOperations
  addCard: CardOperations['addCard']
  canMove: boolean
  openProperties(columnId: string): void
  onKeyDown(event: KeyboardEvent<HTMLElement>): void
}

/** Which card is where in the person's hands. Most of it concerns one column or two. */
export interface Hands {
  openId: string | null
  draggedId: string | null
  /** The key of what lies below the dragged card. */
  over: string | null
  carriedId: string | null
  settlingId: string | null
  wanted: { id: string } | null
}

/** With the gap beside it. */
const LANE_WIDTH = 296

interface Props {
  board: BoardSurroundings
  hands: Hands
  column: ScopeColumn
  /** Among the columns of the board. */
  position: number
  cards: readonly PlacedCard[]
}

/** Takes out of the board's state what its column needs: the others draw nothing while a card passes over one. */
export function BoardLane({ board, hands, column, position, cards }: Props) {
  const { id, name, scopeId } = column
  const { projectId, columns, progressStatuses, around, operations, addCard, canMove, openProperties, onKeyDown } =
    board
  const here = (cardId: string | null) => (cards.some((card) => card.id === cardId) ? cardId : null)
  const overId = here(hands.over)
  const isOver = overId !== null || (hands.over !== null && columnIdOf(hands.over) === id)
  return (
    <BoardColumn
      column={column}
      status={statusForColumn(progressStatuses, column, columns.length, position, columns)}
      shownCount={cards.length}
      operations={operations}
      openProperties={openProperties}
      onKeyDown={onKeyDown}
    >
      <CardList
        place={id}
        cards={cards}
        around={around}
        canMove={canMove}
        openId={here(hands.openId)}
        draggedId={here(hands.draggedId)}
        overId={overId}
        carriedId={here(hands.carriedId)}
        settlingId={here(hands.settlingId)}
        wanted={hands.wanted && here(hands.wanted.id) ? hands.wanted : null}
        isOver={isOver}
        isBeyond={position * LANE_WIDTH > window.innerWidth}
        onKeyDown={onKeyDown}
      >
        {addCard && (
          <AddCardForm
            cards={cards}
            projectId={projectId}
            scopeId={scopeId}
            columnId={id}
            columnName={name}
            onAdd={(card, attempt) => addCard({ ...card, columnId: id }, attempt)}
          />
        )}
      </CardList>
    </BoardColumn>
  )
}
