import { useQueryClient, type QueryClient } from '@tanstack/react-query'
import type { Card } from '../../../api/cards.ts'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import type { ProgressStatus, ProjectProgressStatuses } from '../../../api/progress-statuses.ts'
import type { CustomField, ProjectLabel } from '../../../api/project-settings.ts'
import type { Project } from '../../../api/projects.ts'
import type { Scope, ScopeTask, ScopeView } from '../../../api/scopes.ts'
import { liveList, type LiveList } from '../../../core/live-list.ts'
import { projectKeys, type ProjectId } from './records.ts'

/** The cards of a project. As long as only the first of them are here, what happens to a card shows among those. */
function cardList(queries: QueryClient, { cards, firstCards }: ReturnType<typeof projectKeys>) {
  const all = liveList<readonly Card[]>(queries, cards)
  const first = liveList<readonly Card[]>(queries, firstCards)
  const list: LiveList<readonly Card[]> = {
    ...all,
    change(update, options) {
      all.change(update, options)
      if (!queries.getQueryData(cards)) first.change((rows) => (rows.length ? update(rows) : rows))
    },
  }
  return list
}

/** What operations and events change. Each list takes a change wherever the person is by then. */
export function projectLists(queries: QueryClient, id: ProjectId) {
  const keys = projectKeys(id)
  return {
    project: liveList<Project>(queries, keys.project),
    cards: cardList(queries, keys),
    labels: liveList<readonly ProjectLabel[]>(queries, keys.labels),
    customFields: liveList<readonly CustomField[]>(queries, keys.customFields),
    progress: liveList<ProjectProgressStatuses>(queries, keys.progress),
    scopes: liveList<readonly Scope[]>(queries, keys.scopes),
    views: liveList<readonly ScopeView[]>(queries, keys.views),
    columns: (scopeId: string) => liveList<readonly ScopeColumn[]>(queries, keys.columns(scopeId)),
    tasks: (scopeId: string) => liveList<readonly ScopeTask[]>(queries, keys.tasks(scopeId)),
    /** What is known at the moment, for plain functions; components use the queries. */
    known: {
      areCardsLoading: () => queries.getQueryState(keys.cards)?.fetchStatus === 'fetching',
      cards: () => queries.getQueryData<readonly Card[]>(keys.cards) ?? [],
      labels: () => queries.getQueryData<readonly ProjectLabel[]>(keys.labels) ?? [],
      scopes: () => queries.getQueryData<readonly Scope[]>(keys.scopes) ?? [],
      progressStatuses: (): readonly ProgressStatus[] =>
        queries.getQueryData<ProjectProgressStatuses>(keys.progress)?.statuses ?? [],
      columns: (scopeId: string) => queries.getQueryData<readonly ScopeColumn[]>(keys.columns(scopeId)) ?? [],
      tasks: (scopeId: string) => queries.getQueryData<readonly ScopeTask[]>(keys.tasks(scopeId)) ?? [],
    },
  }
}

export type ProjectLists = ReturnType<typeof projectLists>

/** The same functions as long as the project is the same. */
export const useProjectLists = (id: ProjectId): ProjectLists => projectLists(useQueryClient(), id)
