import type { Card } from '../../../api/cards.ts'
import type { ScopeTask } from '../../../api/scopes.ts'
import type { PlacedCard } from '../page-context.ts'

/** The cards of a column but for one, in their order. */
export const tasksInColumn = (scopeTasks: readonly ScopeTask[], columnId: string, exceptTaskId?: string) =>
  scopeTasks
    .filter((task) => task.columnId === columnId && task.taskId !== exceptTaskId)
    .toSorted((a, b) => a.order - b.order)

/**
 * The placements after a card moved to a place in a column, counted without the card itself. Both columns are numbered
 * anew; a card that has no place in the scope changes nothing.
 */
export function placeScopeTask(
  scopeTasks: readonly ScopeTask[],
  taskId: string,
  columnId: string,
  index: number,
): readonly ScopeTask[] {
  const moved = scopeTasks.find((task) => task.taskId === taskId)
  if (!moved) return scopeTasks
  const target = tasksInColumn(scopeTasks, columnId, taskId)
  target.splice(Math.min(Math.max(0, index), target.length), 0, { ...moved, columnId })
  const left = moved.columnId && moved.columnId !== columnId ? tasksInColumn(scopeTasks, moved.columnId, taskId) : []
  const changed = new Map(
    [target, left].flatMap((column) => column.map((task, order) => [task.id, { ...task, order }])),
  )
  return scopeTasks.map((task) => changed.get(task.id) ?? task)
}

/** The placements after all cards of a column went to the end of another one. */
export function emptyColumn(scopeTasks: readonly ScopeTask[], from: string, to: string): readonly ScopeTask[] {
  const end = tasksInColumn(scopeTasks, to).length
  const moved = new Map(
    tasksInColumn(scopeTasks, from).map((task, at) => [task.id, { ...task, columnId: to, order: end + at }]),
  )
  return scopeTasks.map((task) => moved.get(task.id) ?? task)
}

/** The last placed form of each card, so that views draw only those anew that changed. */
const known = new WeakMap<Card, PlacedCard>()

function placed(card: Card, { columnId, order }: ScopeTask): PlacedCard {
  const before = known.get(card)
  const column = columnId ?? ''
  if (before?.columnId === column && before.order === order) return before
  const now = { ...card, columnId: column, order }
  known.set(card, now)
  return now
}

/** A project that is visited again shows thousands of cards in the places where they were. */
const lastPlaced = new WeakMap<readonly Card[], { scopeTasks: readonly ScopeTask[]; all: readonly PlacedCard[] }>()

/** The cards that have a place in the scope, by their order there. */
export function placeCards(cards: readonly Card[], scopeTasks: readonly ScopeTask[]): readonly PlacedCard[] {
  const last = lastPlaced.get(cards)
  if (last?.scopeTasks === scopeTasks) return last.all
  const places = new Map(scopeTasks.map((task) => [task.taskId, task]))
  const all = cards
    .flatMap((card) => {
      const place = places.get(card.id)
      return place ? placed(card, place) : []
    })
    .sort((a, b) => a.order - b.order)
  lastPlaced.set(cards, { scopeTasks, all })
  return all
}
