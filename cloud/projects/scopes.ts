/*
 * Holds the tables for boards, their views, columns and placed cards, and tells open boards of
 * changes. A card's placement is a row of its own, so one card can stand on several boards.
 */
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

/**
 * Leaves out scopeId, which belongs to the row but not to the shape handed out.
 */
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
  // Without a scopeId each placement of the card matches, and each board concerned gets its own
  // event in its own room.
  for (const row of scopeTasks(cloud).filter(
    (task) => task.taskId === taskId && (!scopeId || task.scopeId === scopeId),
  )) {
    scopeTasks(cloud).remove(row.id)
    tellScope(cloud, row.scopeId, 'scopeTask:removed', { projectId, taskId })
  }
}
