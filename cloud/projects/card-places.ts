import type { Cloud } from '../server/cloud.ts'
import { cards, type CardRow } from './cards.ts'
import { defaultScopeOf } from './projects.ts'
import { scopeTasks, tellScope, toScopeTask } from './scopes.ts'

interface Place {
  scopeId: string
  taskId: string
  columnId: string | null
  /** Its place among the cards that people see; the end when left out. */
  order?: number
}

/**
 * Puts a card into a column and counts the column anew. Archived cards keep their neighbours, but count nothing: who
 * drops a card counts what is on the board.
 */
export function placeCard(cloud: Cloud, { scopeId, taskId, columnId, order }: Place) {
  const known = scopeTasks(cloud).find((row) => row.scopeId === scopeId && row.taskId === taskId)
  const row = known ?? scopeTasks(cloud).add({ scopeId, taskId, columnId, order: 0 })
  const isArchived = (task: { taskId: string }) => cards(cloud).get(task.taskId)?.archived === true
  const column = scopeTasks(cloud)
    .filter((task) => task.scopeId === scopeId && task.columnId === columnId && task !== row)
    .toSorted((a, b) => a.order - b.order || Number(isArchived(b)) - Number(isArchived(a)))
  const next = order === undefined ? undefined : column.filter((task) => !isArchived(task))[order]
  column.splice(next ? column.indexOf(next) : column.length, 0, row)
  row.columnId = columnId
  let seen = 0
  for (const task of column) task.order = isArchived(task) ? seen : seen++
  return { row, orders: column.map(({ id, order: at }) => ({ id, columnId, order: at })) }
}

/** Does the same before the eyes of whoever has the board open. */
export function placeInSight(cloud: Cloud, { id: taskId, projectId }: CardRow, where: Omit<Place, 'taskId'>) {
  const { scopeId } = where
  const isNew = !scopeTasks(cloud).find((known) => known.taskId === taskId && known.scopeId === scopeId)
  const { row, orders } = placeCard(cloud, { ...where, taskId })
  const scopeTask = toScopeTask(row)
  if (isNew) tellScope(cloud, scopeId, 'scopeTask:added', { projectId, scopeTask })
  else tellScope(cloud, scopeId, 'scopeTask:moved', { projectId, scopeTask, orders })
}

/** Puts a card at the end of a column, of the default board when none is named. */
export function placeInColumn(cloud: Cloud, card: CardRow, columnId: string | null, scopeId?: string) {
  const scope = scopeId ?? defaultScopeOf(cloud, card.projectId)?.id
  return scope && placeCard(cloud, { scopeId: scope, taskId: card.id, columnId })
}
