import { toldCard, type Card } from '../../../api/cards.ts'
import type { ScopeTask } from '../../../api/scopes.ts'

type Identified = { id: string }

/** Replaces the record with the same id, or adds it at the end. */
export const put =
  <Row extends Identified>(row: Row) =>
  (rows: readonly Row[]): readonly Row[] => {
    const at = rows.findIndex(({ id }) => id === row.id)
    return at < 0 ? [...rows, row] : rows.with(at, row)
  }

export const replace =
  <Row extends Identified>(row: Row) =>
  (rows: readonly Row[]): readonly Row[] =>
    rows.some(({ id }) => id === row.id) ? put(row)(rows) : rows

export const drop =
  (id: string) =>
  <Row extends Identified>(rows: readonly Row[]): readonly Row[] =>
    rows.some((row) => row.id === id) ? rows.filter((row) => row.id !== id) : rows

export const patch =
  <Row extends Identified>(id: string, changesOf: (row: Row) => Partial<Row>) =>
  (rows: readonly Row[]): readonly Row[] => {
    const row = rows.find((known) => known.id === id)
    return row ? replace({ ...row, ...changesOf(row) })(rows) : rows
  }

/** Takes a card as somebody has just changed it. Subtasks and archived cards are none of the project's list. */
export const takeCard =
  (card: Card) =>
  (cards: readonly Card[]): readonly Card[] => {
    if (card.archived || card.parentTaskId) return drop(card.id)(cards)
    const known = cards.find(({ id }) => id === card.id)
    return known && known.updatedAt > card.updatedAt ? cards : put(toldCard(card, known))(cards)
  }

export interface OrderChange {
  id: string
  columnId?: string | null
  order: number
}

/** Takes the place that a card has got, with what became of its neighbours. */
export const takeScopeTask =
  (scopeTask: ScopeTask, orders: readonly OrderChange[] = []) =>
  (tasks: readonly ScopeTask[]): readonly ScopeTask[] => {
    const changes = new Map(orders.map((change) => [change.id, change]))
    const others = tasks.filter(({ id, taskId }) => id !== scopeTask.id && taskId !== scopeTask.taskId)
    return [
      ...others.map((task) => {
        const change = changes.get(task.id)
        return change ? { ...task, columnId: change.columnId ?? null, order: change.order } : task
      }),
      scopeTask,
    ]
  }

export const dropScopeTask =
  (cardId: string) =>
  (tasks: readonly ScopeTask[]): readonly ScopeTask[] =>
    tasks.some(({ taskId }) => taskId === cardId) ? tasks.filter(({ taskId }) => taskId !== cardId) : tasks
