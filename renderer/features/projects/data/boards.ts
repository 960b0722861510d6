import { useQueries, useQueryClient } from '@tanstack/react-query'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import { updateProjectScope, type Scope, type ScopeTask } from '../../../api/scopes.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { replace } from '../logic/list-changes.ts'
import { useProjectData } from '../page-context.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { columnWork } from './board-operations.ts'
import { projectLists } from './lists.ts'
import { scopeQueries } from './records.ts'

export interface Board {
  scopeId: string
  /** In their order; none while they load. */
  columns: readonly ScopeColumn[] | undefined
  scopeTasks: readonly ScopeTask[]
}

/** The columns and placements of every board of the project, whichever is open; nothing is read until they are wanted. */
export function useBoards(isWanted: boolean) {
  const { orgSlug, wsSlug, projectId, scopes } = useProjectData()
  const id = { orgSlug, wsSlug, projectId }
  const asked = isWanted ? scopes.map((scope) => scopeQueries(id, scope.id)) : []
  const columns = useQueries({ queries: asked.map((queries) => queries.columns) })
  const tasks = useQueries({ queries: asked.map((queries) => queries.tasks) })
  const boards = asked.map((_, at): Board => ({
    scopeId: scopes[at]!.id,
    columns: columns[at]?.data,
    scopeTasks: tasks[at]?.data ?? [],
  }))
  const all = [...columns, ...tasks]
  return {
    boards,
    isComplete: isWanted && all.every(({ data }) => data),
    error: all.find(({ error }) => error)?.error ?? null,
    retry: () => Promise.all(all.filter(({ error }) => error).map((result) => result.refetch())),
  }
}

/** What the person may do with any board, whichever is open, and how to read again which cards stand on it. */
export function useBoardWork() {
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const id = { orgSlug, wsSlug, projectId }
  const lists = projectLists(useQueryClient(), id)
  const { editScope } = useProjectAbilities()
  return {
    columnsOf: (scopeId: string) => (editScope ? columnWork({ id, lists, scopeId }) : null),
    changeBoard: editScope
      ? async (scopeId: string, changes: Partial<Scope>) =>
          lists.scopes.change(
            replace(await sendAgainIfLost(() => updateProjectScope(orgSlug, wsSlug, projectId, scopeId, changes))),
          )
      : null,
    async readPlaces(scopeId: string): Promise<readonly ScopeTask[]> {
      await lists.tasks(scopeId).reload()
      return lists.known.tasks(scopeId)
    },
  }
}
