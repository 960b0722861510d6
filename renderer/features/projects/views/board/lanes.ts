import type { ScopeColumn } from '../../../../api/project-columns.ts'
import type { ScopeTask } from '../../../../api/scopes.ts'
import { tasksInColumn } from '../../logic/placements.ts'
import type { PlacedCard } from '../../page-context.ts'

/** The shown cards of each column, by its id. */
export type Lanes = ReadonlyMap<string, readonly PlacedCard[]>
export const EMPTY_LANE: readonly PlacedCard[] = []

const isSame = (one: readonly PlacedCard[] | undefined, other: readonly PlacedCard[]) =>
  one?.length === other.length && one.every((card, at) => card === other[at])

/** Cards of columns that the board doesn't have are left out. A column whose cards are the same keeps its list. */
export function groupByColumn(columns: readonly ScopeColumn[], cards: readonly PlacedCard[], before: Lanes): Lanes {
  const lanes = new Map<string, PlacedCard[]>(columns.map(({ id }) => [id, []]))
  for (const card of cards) lanes.get(card.columnId)?.push(card)
  return new Map(
    [...lanes].map(([id, lane]) => {
      const known = before.get(id)
      return [id, known && isSame(known, lane) ? known : lane]
    }),
  )
}

/** Things that can be dragged have one name space: a column is `col-` and its id, a card its own id. */
const COLUMN = 'col-'
export const columnKey = (columnId: string) => COLUMN + columnId
export const columnIdOf = (key: string) => (key.startsWith(COLUMN) ? key.slice(COLUMN.length) : undefined)

/** Where a card goes; `order` counts the column's cards without it. */
export interface CardPlace {
  columnId: string
  order: number
}

/**
 * What dropping a card on another one, or on a column, asks for: the place of the one, the end of the other. Null when
 * that changes nothing.
 */
export function placeOfDrop(
  cardId: string,
  over: string,
  columns: readonly ScopeColumn[],
  scopeTasks: readonly ScopeTask[],
): CardPlace | null {
  const columnId = columnIdOf(over) ?? scopeTasks.find(({ taskId }) => taskId === over)?.columnId
  if (!columnId || !columns.some(({ id }) => id === columnId)) return null
  const tasks = tasksInColumn(scopeTasks, columnId)
  const now = tasks.findIndex(({ taskId }) => taskId === cardId)
  const end = now < 0 ? tasks.length : tasks.length - 1
  const order = columnIdOf(over) ? end : tasks.findIndex(({ taskId }) => taskId === over)
  return order === now ? null : { columnId, order }
}

/** The place above the card that is shown below it; others may be hidden by a filter. Null when it stands there. */
export function placeInLane(
  cardId: string,
  { columnId, index }: { columnId: string; index: number },
  lane: readonly PlacedCard[],
  scopeTasks: readonly ScopeTask[],
): CardPlace | null {
  const next = lane.filter(({ id }) => id !== cardId)[index]
  const others = tasksInColumn(scopeTasks, columnId, cardId)
  const order = next ? others.findIndex(({ taskId }) => taskId === next.id) : others.length
  const now = tasksInColumn(scopeTasks, columnId).findIndex(({ taskId }) => taskId === cardId)
  return order === now ? null : { columnId, order }
}

/** The ids of a board's columns once one of them has taken another place; null when nothing changes. */
export function movedColumn(columns: readonly ScopeColumn[], columnId: string, index: number): string[] | null {
  const ids = columns.map(({ id }) => id)
  const from = ids.indexOf(columnId)
  if (from < 0 || index < 0 || from === index) return null
  ids.splice(index, 0, ...ids.splice(from, 1))
  return ids
}
