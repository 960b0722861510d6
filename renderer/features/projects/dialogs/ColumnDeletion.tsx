import type { ScopeColumn } from '../../../api/project-columns.ts'
import { useProjectData, useScopeData } from '../page-context.ts'
import { ColumnDeleteDialog } from './ColumnDeleteDialog.tsx'

interface Props {
  column: ScopeColumn
  /** Gets the column to which the cards go, if there are any. */
  onConfirm(targetColumnId?: string): unknown
  onCancel(): void
}

/** Asks before a column of the open board is deleted. */
export function ColumnDeletion({ column, onConfirm, onCancel }: Props) {
  const { progressStatuses, isPartial } = useProjectData()
  const { columns, placedCards, scopeTasks } = useScopeData()
  // A deletion reaches the cards that a filter hides, and those of a long board that are still on their way.
  const places: readonly { columnId?: string | null }[] = isPartial ? scopeTasks : placedCards
  return (
    <ColumnDeleteDialog
      key={column.id}
      column={column}
      cardsCount={places.filter(({ columnId }) => columnId === column.id).length}
      boardColumns={columns}
      progressStatuses={progressStatuses}
      onConfirm={onConfirm}
      onCancel={onCancel}
    />
  )
}
