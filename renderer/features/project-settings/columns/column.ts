/*
 * Works out what the settings show about a column and finds a column by id wherever in the project
 * it stands. The lookup tries the open board first and asks for the other boards only if the
 * column isn't there, then passes the board it found through the same facts as everywhere else.
 */
import { statusForColumn } from '../../../api/progress-status-rules.ts'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import type { ScopeTask } from '../../../api/scopes.ts'
import { useBoards, useProjectData, useProjectPlace, useScopeData, type Board } from '../../projects/public.ts'

/**
 * A task counts if it stands in the column and its card is in the set. Of three tasks in a column,
 * one with an archived card, two are counted.
 */
const countActiveColumnTasks = (columnId: string, scopeTasks: readonly ScopeTask[], cardIds: ReadonlySet<string>) =>
  scopeTasks.filter((task) => task.columnId === columnId && cardIds.has(task.taskId)).length

/** What is told of each column of a board: its status, its colour, and how many cards stand in it. */
export function useColumnFacts() {
  const { cards, progressStatuses } = useProjectData()
  const cardIds = new Set(cards.flatMap(({ id, archived }) => (archived ? [] : [id])))
  return ({ columns, scopeTasks }: Pick<Board, 'scopeTasks'> & { columns: readonly ScopeColumn[] }) =>
    columns.map((column, index) => {
      // The status depends on the column's place and its neighbours as well, so the whole list is
      // needed even when one column is of interest.
      const status = statusForColumn(progressStatuses, column, columns.length, index, columns)
      return {
        column,
        index,
        columns,
        status,
        color: column.color ?? status.color,
        count: countActiveColumnTasks(column.id, scopeTasks, cardIds),
      }
    })
}

export type ColumnFacts = ReturnType<ReturnType<typeof useColumnFacts>>[number]

/** A column of any board. It is missing only once all of them are known. */
export function useColumn(columnId: string | null) {
  const { scope } = useProjectPlace()
  const open = useScopeData()
  const factsOf = useColumnFacts()
  const isIn = ({ columns }: Pick<Board, 'columns'>) => columns?.some(({ id }) => id === columnId)
  // Stays false while the open board is loading. Otherwise the other boards would be requested for
  // a column that is about to turn up here.
  const isElsewhere = columnId !== null && !open.isLoading && !isIn(open)
  const { boards, isComplete, error } = useBoards(isElsewhere)
  // The open board's data gets its scope id from the current place, to match the shape of the
  // other boards.
  const board = isIn(open) && scope ? { ...open, scopeId: scope.id } : boards.find(isIn)
  const found = board?.columns
    ? factsOf({ ...board, columns: board.columns }).find(({ column }) => column.id === columnId)
    : undefined
  return {
    found: found && board ? { ...found, scopeId: board.scopeId } : null,
    isMissing: isElsewhere && !board && isComplete,
    failure: isElsewhere && !board ? error : null,
  }
}
