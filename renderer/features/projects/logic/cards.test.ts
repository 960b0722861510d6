import { expect, it } from 'vitest'
import type { Card } from '../../../api/cards.ts'
import type { ScopeTask } from '../../../api/scopes.ts'
import { countAttention } from './attention.ts'
import { matchesCardFilter } from './card-filter.ts'
import { buildCopyTitle } from './copy-title.ts'
import { takeCard, takeScopeTask } from './list-changes.ts'
import { placeCards, placeScopeTask } from './placements.ts'

const card = (id: string, more: Partial<Card> = {}) =>
  ({ id, title: id, description: '', labelIds: [], updatedAt: '2026-01-02', archived: false, ...more }) as Card
const task = (taskId: string, columnId: string, order: number): ScopeTask => ({
  taskId,
  columnId,
  order,
  id: `place of ${taskId}`,
})

/** The cards of each column from top to bottom. */
function board(tasks: readonly ScopeTask[]) {
  const columns: Record<string, string> = {}
  for (const { columnId, taskId, order } of tasks.toSorted((a, b) => a.order - b.order))
    columns[columnId!] = `${columns[columnId!] ?? ''} ${taskId}${order}`.trim()
  return columns
}

it('moves a card within its column and to another, and numbers both anew', () => {
  const tasks = [task('a', 'x', 0), task('b', 'x', 1), task('c', 'x', 5), task('d', 'y', 0), task('e', 'z', 7)]
  const move = (id: string, column: string, index: number) => board(placeScopeTask(tasks, id, column, index))
  expect(move('a', 'x', 2)).toEqual({ x: 'b0 c1 a2', y: 'd0', z: 'e7' })
  expect(move('c', 'y', 0)).toEqual({ x: 'a0 b1', y: 'c0 d1', z: 'e7' })
  expect(move('a', 'y', 99)).toEqual({ x: 'b0 c1', y: 'd0 a1', z: 'e7' })
  expect(placeScopeTask(tasks, 'unknown', 'y', 0)).toBe(tasks)
  const once = placeScopeTask(tasks, 'a', 'y', Infinity)
  expect(board(placeScopeTask(once, 'a', 'y', Infinity))).toEqual(board(once))
})

it('places the cards of the board alone, and keeps each that did not change', () => {
  const cards = [card('a'), card('b'), card('elsewhere')]
  const before = placeCards(cards, [task('a', 'x', 1), task('b', 'x', 0)])
  expect(before.map(({ id }) => id)).toEqual(['b', 'a'])
  const after = placeCards(cards, [task('a', 'x', 1), task('b', 'y', 0)])
  expect([after[1] === before[1], after[0] === before[0]]).toEqual([true, false])
})

it('takes a card as it is by now, leaves out subtasks, and is not set back by older news', () => {
  const cards = [card('a')]
  const ids = (all: readonly Card[]) => all.map(({ id }) => id)
  expect(ids(takeCard(card('b'))(cards))).toEqual(['a', 'b'])
  expect(ids(takeCard(card('b', { parentTaskId: 'a' }))(cards))).toEqual(['a'])
  expect(ids(takeCard(card('a', { archived: true }))(cards))).toEqual([])
  expect(takeCard(card('a', { title: 'old', updatedAt: '2026-01-01' }))(cards)).toBe(cards)
  expect(takeCard(card('a', { title: 'new' }))(cards)[0]?.title).toBe('new')
  const labelsAfter = (told: object) =>
    takeCard({ id: 'a', title: 'a', ...told } as Card)([card('a', { labelIds: ['bug'] })])[0]?.labelIds
  expect([labelsAfter({}), labelsAfter({ labelIds: null })]).toEqual([['bug'], []])
})

it('takes the place that the cloud tells of, in place of the one that stood for it', () => {
  const tasks = [task('a', 'x', 0), { ...task('b', 'x', 1), id: 'new-b' }]
  const orders = [{ id: 'place of a', columnId: 'x', order: 1 }]
  expect(board(takeScopeTask(task('b', 'x', 0), orders)(tasks))).toEqual({ x: 'b0 a1' })
})

const all = { searchQuery: '', selectedColumnIds: null, filterLabelIds: null }
it.each([
  [{ searchQuery: ' Login ' }, true],
  [{ searchQuery: 'fix form' }, false],
  [{ searchQuery: 'TYPO' }, true],
  [{ selectedColumnIds: [] }, false],
  [{ selectedColumnIds: ['x'] }, true],
  [{ filterLabelIds: [] }, true],
  [{ filterLabelIds: ['other'] }, false],
  [{ filterLabelIds: ['other', 'bug'] }, true],
])('filters by %j: %j', (criteria, passes) =>
  expect(
    matchesCardFilter(
      { title: 'Fix login form', description: 'a typo', columnId: 'x', labelIds: ['bug'] },
      { ...all, ...criteria },
    ),
  ).toBe(passes),
)

it('counts what is late by this day, and nothing that is over', () => {
  const due = (dueDate: string, more: Partial<Card> = {}) => card(dueDate, { dueDate, ...more })
  const cards = [
    due('2026-03-09'),
    due('2026-03-09', { status: 'done' }),
    due('2026-03-09', { status: 'cancelled', priority: 'high' }),
    due('2026-03-10T23:00:00Z'),
    due('2026-03-17', { priority: 'high' }),
    due('2026-03-18'),
  ]
  expect(countAttention(cards, '2026-03-10')).toEqual({ overdue: 1, dueSoon: 2, highPriority: 1 })
})

it('names a copy, however long the title is', () => {
  expect(buildCopyTitle('  ', 'Untitled', 'copy')).toBe('Untitled (copy)')
  const long = buildCopyTitle('x'.repeat(499), 'Untitled', 'copy')
  expect([long.length, long.endsWith('x (copy)')]).toEqual([500, true])
})
