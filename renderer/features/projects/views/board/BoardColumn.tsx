/*
 * Draws one column of the board: a section that can be dragged among the others, with its header
 * and the cards it gets as children. The header gets tools, the drag handle among them, only if
 * columns can be both changed and deleted. Deleting goes from the tools to a dialog, and from
 * there to remove.
 */
import { useSortable } from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import { useState, type KeyboardEvent, type ReactNode } from 'react'
import type { ProgressStatus } from '../../../../api/progress-statuses.ts'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import { useText } from '../../../../core/i18n.ts'
import { referenceAttributes } from '../../../../ui/references/references.ts'
import { ColumnDeletion } from '../../dialogs/ColumnDeletion.tsx'
import type { ColumnOperations } from '../../page-context.ts'
import { DRAG_HELP_ID } from './BoardCard.tsx'
import { ColumnHeader } from './ColumnHeader.tsx'
import { columnKey } from './lanes.ts'

interface Props {
  column: ScopeColumn
  status: ProgressStatus
  shownCount: number
  operations: ColumnOperations
  openProperties(columnId: string): void
  onKeyDown(event: KeyboardEvent<HTMLElement>): void
  /** Its cards. */
  children: ReactNode
}

export function BoardColumn({ column, status, operations, openProperties, onKeyDown, ...props }: Props) {
  const { updateColumn, deleteColumn, reorderColumns } = operations
  const t = useText()
  const { id, name } = column
  // Cards are registered for dragging under their plain id. Columns use this key, so that
  // columnIdOf can tell the two apart.
  const key = columnKey(id)
  const sortable = useSortable({ id: key, disabled: !reorderColumns })
  // Null means no dialog. It is mounted for both other states, and 'running' also marks the tools
  // as deleting.
  const [deletion, setDeletion] = useState<'asked' | 'running' | null>(null)
  const reference = { kind: 'column', id, name }

  // Passes the dialog's target on to deleteColumn and takes the dialog away once the deletion is
  // done.
  const remove = async (targetId?: string) => {
    setDeletion('running')
    await deleteColumn?.(id, targetId)
    setDeletion(null)
  }
  // The handle's onKeyDown comes after the spread listeners and replaces one of theirs, so keys go
  // to the board's own handler. Put before them, it could be overridden.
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
        count={props.shownCount}
        reference={reference}
        {...(tools && { tools })}
      />
      {props.children}
      {deletion && <ColumnDeletion column={column} onConfirm={remove} onCancel={() => setDeletion(null)} />}
    </section>
  )
}
