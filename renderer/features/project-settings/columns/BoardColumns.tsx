/*
 * Shows the columns of a board as a sortable list and carries out what the rows ask for. Changes
 * pass through one helper that clears the old error, marks an id as busy and reports a failure to
 * the parent. Deleting takes two steps: the places of the cards are read afresh, and only then
 * does a dialog open with the count and ask for confirmation. Without work for the board, the list
 * is read-only.
 */
import { Suspense, useState } from 'react'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import { useText } from '../../../core/i18n.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { SortableList } from '../../../ui/sortable/SortableList.tsx'
import { ColumnDeleteDialog, useBoardWork, useProjectData, useProjectPlace, type Board } from '../../projects/public.ts'
import { AddColumn } from './AddColumn.tsx'
import { useColumnFacts } from './column.ts'
import { ColumnRow } from './ColumnRow.tsx'

interface Props {
  /**
   * Narrows the columns of the board to ScopeColumn, which the rows and the delete dialog are
   * given.
   */
  board: Board & { columns: readonly ScopeColumn[] }
  isAdding: boolean
  onAdded(): void
  onError(message: string): void
}

/** The columns of one board, to be put in order, renamed, added and deleted. */
export function BoardColumns({ board, isAdding, onAdded, onError }: Props) {
  const t = useText()
  const { scopeId, columns } = board
  const { progressStatuses } = useProjectData()
  const { openPanel } = useProjectPlace()
  const { columnsOf, readPlaces } = useBoardWork()
  // When this is missing, sorting is disabled, rows get neither tools nor a way to open, and
  // neither the add form nor the dialog appears.
  const work = columnsOf(scopeId)
  const facts = useColumnFacts()(board)
  // The ids are those of columns, except for a reorder, which is marked under the scopeId and so
  // does not make a single row busy.
  const busy = useBusyIds()
  // Holds one id, so starting to rename a row ends the renaming of another.
  const [renaming, setRenaming] = useState<string | null>(null)
  // The column and its count are set together once the count is known; null means that no dialog
  // is open.
  const [leaving, setLeaving] = useState<{ column: ScopeColumn; count: number } | null>(null)

  /** Only an answer of its own frees a row again. */
  const during = (id: string, act: () => Promise<unknown>) => {
    onError('')
    // Settles to true or false and does not pass on a rejection of the action. That is what lets a
    // row use the answer of a rename directly.
    return busy.during(id, () =>
      act().then(
        () => true,
        (error: Error) => {
          onError(error.message)
          return false
        },
      ),
    )
  }
  const askToDelete = (column: ScopeColumn) =>
    during(column.id, async () => {
      // Somebody else may have put cards into it since the panel was opened.
      const places = await readPlaces(scopeId)
      // If the read fails, this is not reached: the error is shown and no dialog opens with a
      // wrong count.
      setLeaving({ column, count: places.filter(({ columnId }) => columnId === column.id).length })
    })
  return (
    <div className="rounded-lg border border-line bg-floor">
      {columns.length === 0 && !isAdding && <p className="p-4 text-center text-muted">{t('overview.noColumns')}</p>}
      <SortableList
        items={facts.map((fact) => ({ ...fact, id: fact.column.id }))}
        className="divide-y divide-line"
        disabled={!work}
        getLabel={({ column }) => column.name}
        onReorder={(ids) => work && void during(scopeId, () => work.reorder(ids))}
        renderRow={(fact, { grip }) => {
          const { column, id } = fact
          return (
            <ColumnRow
              facts={fact}
              grip={grip}
              onOpen={work ? () => openPanel(`column:${id}`, scopeId) : undefined}
              tools={
                work
                  ? {
                      isBusy: busy.isBusy(id),
                      isRenaming: renaming === id,
                      startRename: () => setRenaming(id),
                      endRename: () => setRenaming(null),
                      // Sends the name alone, so the other settings of the column are not part of
                      // the request.
                      rename: (name) => during(id, () => work.update(id, { name })),
                      askToDelete: () => void askToDelete(column),
                    }
                  : undefined
              }
            />
          )
        }}
      />
      {work && isAdding && <AddColumn scopeId={scopeId} columns={columns} add={work.add} onClose={onAdded} />}
      <Suspense>
        {work && leaving && (
          <ColumnDeleteDialog
            key={leaving.column.id}
            column={leaving.column}
            cardsCount={leaving.count}
            boardColumns={columns}
            progressStatuses={progressStatuses}
            onConfirm={(target) => {
              // The dialog closes before the removal starts. This closure still holds the old
              // value of leaving, so the id below stays valid, and a failure appears in the
              // parent's error line.
              setLeaving(null)
              void during(leaving.column.id, () => work.remove(leaving.column.id, target))
            }}
            onCancel={() => setLeaving(null)}
          />
        )}
      </Suspense>
    </div>
  )
}
