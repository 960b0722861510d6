import {
  createScopeColumn,
  deleteProjectColumn,
  reorderScopeColumns,
  updateProjectColumn,
  type ScopeColumn,
} from '../../../api/project-columns.ts'
import type { ProjectAbilities } from '../../../contexts/project-abilities.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { drop, put, replace } from '../logic/list-changes.ts'
import { placeScopeTask, tasksInColumn } from '../logic/placements.ts'
import type { ColumnOperations } from '../page-context.ts'
import type { ProjectLists } from './lists.ts'
import type { ProjectId } from './records.ts'

interface ColumnDesk {
  id: ProjectId
  /** None while its columns are not known. */
  scopeId: string | undefined
  lists: ProjectLists
  can: ProjectAbilities
  showError(message: string | null): void
}

export function columnOperations({ id, scopeId, lists, can, showError }: ColumnDesk): ColumnOperations {
  if (!can.editScope || !scopeId) return {}
  const at = [id.orgSlug, id.wsSlug, id.projectId] as const
  const columns = lists.columns(scopeId)
  const tasks = lists.tasks(scopeId)
  const trying = async (fallback: TextKey, work: () => Promise<unknown>) => {
    try {
      await work()
    } catch (error) {
      showError(safeErrorMessage(error, text(fallback)))
    }
  }
  return {
    async addColumn(input) {
      try {
        columns.change(put(await createScopeColumn(...at, scopeId, input)))
      } catch (error) {
        throw new UserFacingError(safeErrorMessage(error, text('column.error.add')))
      }
    },
    updateColumn: (columnId, changes) =>
      trying('name' in changes ? 'column.error.rename' : 'column.error.update', async () =>
        columns.change(replace(await updateProjectColumn(...at, columnId, changes))),
      ),
    deleteColumn: (columnId, moveCardsTo) =>
      trying('column.error.delete', async () => {
        await deleteProjectColumn(...at, columnId, { moveCardsTo })
        tasks.change((all) => {
          const left = tasksInColumn(all, columnId)
          if (moveCardsTo)
            return left.reduce((now, task) => placeScopeTask(now, task.taskId, moveCardsTo, Infinity), all)
          return all.filter((task) => task.columnId !== columnId)
        })
        columns.change(drop(columnId))
        tasks.refresh()
      }),
    reorderColumns: (columnIds) =>
      trying('api.columns.reorderError', () =>
        columns.attempt(
          (all) =>
            all.map((column): ScopeColumn => {
              const order = columnIds.indexOf(column.id)
              return order < 0 ? column : { ...column, order }
            }),
          () => reorderScopeColumns(...at, scopeId, columnIds),
        ),
      ),
  }
}
