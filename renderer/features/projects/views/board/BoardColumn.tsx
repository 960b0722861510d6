import { useSortable } from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import { useState, type KeyboardEvent } from 'react'
import type { ProgressStatus } from '../../../../api/progress-statuses.ts'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import { useText } from '../../../../core/i18n.ts'
import { referenceAttributes } from '../../../../ui/references/references.ts'
import { DeleteColumnDialog } from '../../dialogs/DeleteColumnDialog.tsx'
import type { CardOperations, ColumnOperations } from '../../page-context.ts'
import { AddCardForm } from './AddCardForm.tsx'
import { DRAG_HELP_ID } from './BoardCard.tsx'
import { CardList, type CardListProps } from './CardList.tsx'
import { ColumnHeader } from './ColumnHeader.tsx'
import { columnKey } from './lanes.ts'

interface Props extends CardListProps {
  column: ScopeColumn
  status: ProgressStatus
  columns: readonly ScopeColumn[]
  progressStatuses: readonly ProgressStatus[]
  /** Of the whole board: a filter hides cards, and a deletion reaches them all the same. */
  countCards(columnId: string): number
  operations: ColumnOperations
  addCard: CardOperations['addCard']
  openProperties(columnId: string): void
  isOver: boolean
  projectId: string
}

export function BoardColumn({ column, status, columns, progressStatuses, operations, ...props }: Props) {
  const { countCards, addCard, openProperties, isOver, projectId, ...list } = props
  const { updateColumn, deleteColumn, reorderColumns } = operations
  const t = useText()
  const { id, name, scopeId } = column
  const key = columnKey(id)
  const sortable = useSortable({ id: key, disabled: !reorderColumns })
  const [deletion, setDeletion] = useState<'asked' | 'running' | null>(null)
  const reference = { kind: 'column', id, name }

  const remove = async (targetId?: string) => {
    setDeletion('running')
    await deleteColumn?.(id, targetId)
    setDeletion(null)
  }
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => list.onKeyDown(event)
  const tools = updateColumn &&
    deleteColumn && {
      handle: {
        ref: sortable.setActivatorNodeRef,
        ...sortable.listeners,
        'data-drag': key,
        'aria-describedby': DRAG_HELP_ID,
        onKeyDown,
      },
      isDeleting: deletion === 'running',
      rename: (next: string) => updateColumn(id, { name: next }),
      openProperties: () => openProperties(id),
      askToDelete: () => setDeletion('asked'),
    }
  return (
    <section
      {...referenceAttributes(reference)}
      ref={sortable.setNodeRef}
      data-column={id}
      aria-label={name || t('common.untitled')}
      className={`flex h-full w-70 shrink-0 snap-start scroll-ml-4 flex-col ${sortable.isDragging ? 'z-1 opacity-50' : ''}`}
      style={{ transform: CSS.Translate.toString(sortable.transform), transition: sortable.transition }}
    >
      <ColumnHeader
        column={column}
        status={status}
        count={list.cards.length}
        reference={reference}
        {...(tools && { tools })}
      />
      <CardList {...list} isOver={isOver}>
        {addCard && (
          <AddCardForm
            projectId={projectId}
            scopeId={scopeId}
            columnId={id}
            columnName={name}
            onAdd={(card) => addCard({ ...card, columnId: id })}
          />
        )}
      </CardList>
      {deletion && (
        <DeleteColumnDialog
          key={id}
          column={column}
          cardsCount={countCards(id)}
          boardColumns={columns}
          progressStatuses={progressStatuses}
          onConfirm={remove}
          onCancel={() => setDeletion(null)}
        />
      )}
    </section>
  )
}
