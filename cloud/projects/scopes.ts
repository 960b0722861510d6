import type { ScopeColumn } from '../../renderer/api/project-columns.ts'
import type { Scope, ScopeTask, ScopeView } from '../../renderer/api/scopes.ts'
import type { Cloud } from '../server/cloud.ts'

export interface ScopeTaskRow extends ScopeTask {
  scopeId: string
  columnId: string | null
}

export const scopes = (cloud: Cloud) => cloud.table<Scope>('scopes')
export const scopeViews = (cloud: Cloud) => cloud.table<ScopeView>('scopeViews')
export const columns = (cloud: Cloud) => cloud.table<ScopeColumn>('columns')
export const scopeTasks = (cloud: Cloud) => cloud.table<ScopeTaskRow>('scopeTasks')

const inColumn = (cloud: Cloud, scopeId: string, columnId: string | null) =>
  scopeTasks(cloud)
    .filter((row) => row.scopeId === scopeId && row.columnId === columnId)
    .toSorted((a, b) => a.order - b.order)

/** Puts a card into a column, at a place or at its end, and counts the column anew. */
export function placeCard(
  cloud: Cloud,
  place: { scopeId: string; taskId: string; columnId: string | null; order?: number },
) {
  const { scopeId, taskId, columnId, order } = place
  const known = scopeTasks(cloud).find((row) => row.scopeId === scopeId && row.taskId === taskId)
  const row = known ?? scopeTasks(cloud).add({ scopeId, taskId, columnId, order: 0 })
  const others = inColumn(cloud, scopeId, columnId).filter(({ id }) => id !== row.id)
  row.columnId = columnId
  others.splice(order ?? others.length, 0, row)
  for (const [at, other] of others.entries()) other.order = at
  return { row, orders: others.map(({ id, order: at }) => ({ id, columnId, order: at })) }
}

export const toScopeTask = ({ id, taskId, columnId, order }: ScopeTaskRow): ScopeTask => ({
  id,
  taskId,
  columnId,
  order,
})

/** Tells everybody who has the board open. */
export const tellScope = (cloud: Cloud, scopeId: string, event: string, payload: object) =>
  cloud.realtime.emit('scope', `scope:${scopeId}`, event, { scopeId, ...payload })

/** Takes a card off one board, or off all of them. */
export function unplaceCard(cloud: Cloud, projectId: string, taskId: string, scopeId?: string) {
  for (const row of scopeTasks(cloud).filter(
    (task) => task.taskId === taskId && (!scopeId || task.scopeId === scopeId),
  )) {
    scopeTasks(cloud).remove(row.id)
    tellScope(cloud, row.scopeId, 'scopeTask:removed', { projectId, taskId })
  }
}
