import { skipToken, useQuery, useQueryClient, type QueryKey } from '@tanstack/react-query'
import { listCards, type Card } from '../../../api/cards.ts'
import { listProjectProgressStatuses } from '../../../api/progress-statuses.ts'
import { listProjectLabels, listProjectCustomFields } from '../../../api/project-settings.ts'
import { listScopeColumns, type ScopeColumn } from '../../../api/project-columns.ts'
import { getProject, listProjectMembers } from '../../../api/projects.ts'
import { listProjectScopes, listProjectViews, listScopeTasks } from '../../../api/scopes.ts'
import { createGate } from '../../../core/gate.ts'

/** Which project of which workspace. */
export interface ProjectId {
  orgSlug: string
  wsSlug: string
  projectId: string
}

/** Where each list of a project stands in the query cache; the sidebar has its boards there too. */
export const projectKeys = ({ orgSlug, wsSlug, projectId }: ProjectId) => {
  const key = (name: string, ...more: string[]): QueryKey => [name, orgSlug, wsSlug, projectId, ...more]
  return {
    project: key('project'),
    cards: key('cards'),
    /** What is there of a long list of cards while the rest is still on its way. */
    firstCards: key('first-cards'),
    members: key('project-members'),
    labels: key('project-labels'),
    customFields: key('custom-fields'),
    progress: key('project-progress-statuses'),
    scopes: key('scopes'),
    views: key('project-views'),
    columns: (scopeId: string) => key('scope-columns', scopeId),
    tasks: (scopeId: string) => key('scope-tasks', scopeId),
  }
}

/** Beside the pages of a long list there is room for all that has to be known before a board shows. */
const AT_ONCE = 10
/** A long list of cards reads so many pages together. */
const CARD_PAGES_AT_ONCE = 4
const read = createGate(AT_ONCE)

const untilAborted = (signal: AbortSignal) =>
  new Promise<never>((_, fail) => signal.addEventListener('abort', () => fail(signal.reason as Error), { once: true }))

/** Of a project that somebody has left, nothing more is asked, and no answer keeps the next one waiting. */
const reader =
  <Data>(load: (signal: AbortSignal) => Promise<Data>, size?: number) =>
  ({ signal }: { signal: AbortSignal }) =>
    read(() => {
      signal.throwIfAborted()
      return Promise.race([load(signal), untilAborted(signal)])
    }, size)

const sortByOrder = <Row extends { order?: number }>(rows: readonly Row[]): readonly Row[] =>
  rows.toSorted((a, b) => (a.order ?? 0) - (b.order ?? 0))

const listOf =
  ({ orgSlug, wsSlug, projectId }: ProjectId) =>
  <Data>(queryKey: QueryKey, load: (signal: AbortSignal) => Promise<Data>, size?: number) => ({
    queryKey,
    queryFn: reader(load, size),
    enabled: Boolean(orgSlug && wsSlug && projectId),
  })

/** No event tells of what others change about these. */
const WHEN_SEEN = { refetchOnWindowFocus: true } as const

const isOwnCard = (card: Card) => !card.parentTaskId

/** What is known from an earlier visit shows, and is read when the project's room has been joined: see `live.ts`. */
const WITH_THE_ROOM = { refetchOnMount: false } as const

/** The cards of a project, and what they refer to. */
export function useCardRecords(id: ProjectId) {
  const { orgSlug, wsSlug, projectId } = id
  const keys = projectKeys(id)
  const list = listOf(id)
  const queries = useQueryClient()
  const cards = useQuery({
    ...WITH_THE_ROOM,
    ...list(
      keys.cards,
      async (signal): Promise<readonly Card[]> => {
        const onFirst = (first: readonly Card[]) => queries.setQueryData(keys.firstCards, first.filter(isOwnCard))
        const all = listCards(orgSlug, wsSlug, projectId, { signal, onFirst }).finally(() => {
          // A load that begins anew goes on showing what there was.
          if (!signal.aborted) onFirst([])
        })
        return (await all).filter(isOwnCard)
      },
      CARD_PAGES_AT_ONCE,
    ),
  })
  const members = useQuery({
    ...WHEN_SEEN,
    ...list(keys.members, () => listProjectMembers(orgSlug, wsSlug, projectId)),
  })
  const labels = useQuery({
    ...WHEN_SEEN,
    ...list(keys.labels, () => listProjectLabels(orgSlug, wsSlug, projectId)),
  })
  const customFields = useQuery({
    ...WHEN_SEEN,
    ...list(keys.customFields, () => listProjectCustomFields(orgSlug, wsSlug, projectId)),
  })
  return { cards, members, labels, customFields }
}

/** The first cards of a long list, as long as the others are on their way. */
export function useFirstCards(id: ProjectId) {
  const { data } = useQuery<readonly Card[]>({ queryKey: projectKeys(id).firstCards, queryFn: skipToken })
  return data?.length ? data : undefined
}

/** Everything that belongs to a project as a whole. What decides where its address leads comes first. */
export function useProjectRecords(id: ProjectId) {
  const { orgSlug, wsSlug, projectId } = id
  const keys = projectKeys(id)
  const list = listOf(id)
  const scopes = useQuery({
    ...WITH_THE_ROOM,
    ...list(keys.scopes, () => listProjectScopes(orgSlug, wsSlug, projectId)),
    select: sortByOrder,
  })
  const views = useQuery({
    ...WITH_THE_ROOM,
    ...list(keys.views, () => listProjectViews(orgSlug, wsSlug, projectId)),
  })
  const project = useQuery({ ...WHEN_SEEN, ...list(keys.project, () => getProject(orgSlug, wsSlug, projectId)) })
  const lists = useCardRecords(id)
  const progress = useQuery({
    ...WHEN_SEEN,
    ...list(keys.progress, () => listProjectProgressStatuses(orgSlug, wsSlug, projectId)),
  })
  return { scopes, views, project, ...lists, progress }
}

/** How the columns and placements of a scope are read. */
export function scopeQueries(id: ProjectId, scopeId: string | undefined) {
  const { orgSlug, wsSlug, projectId } = id
  const keys = projectKeys(id)
  return {
    columns: {
      queryKey: keys.columns(scopeId ?? ''),
      queryFn: reader(() => listScopeColumns(orgSlug, wsSlug, projectId, scopeId!)),
      enabled: scopeId !== undefined,
      select: sortByOrder<ScopeColumn>,
    },
    tasks: {
      queryKey: keys.tasks(scopeId ?? ''),
      queryFn: reader(() => listScopeTasks(orgSlug, wsSlug, projectId, scopeId!)),
      enabled: scopeId !== undefined,
    },
  }
}

/** The columns and placements of one scope. */
export function useScopeRecords(id: ProjectId, scopeId: string | undefined) {
  const queries = scopeQueries(id, scopeId)
  const columns = useQuery({ ...WITH_THE_ROOM, ...queries.columns })
  const tasks = useQuery({ ...WITH_THE_ROOM, ...queries.tasks })
  // Their results are new objects at every drawing.
  return { columns: columns.data, tasks: tasks.data, failure: columns.error ?? tasks.error }
}
