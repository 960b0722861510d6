/*
 * Checks the figures drawn from a board: the order of its cards, the count and colour per column,
 * the progress, and the sizes used in small pictures of it.
 */
import { expect, test } from 'vitest'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import type { PlacedCard } from '../page-context.ts'
import { blocksOf, priorityBars, summarizeScope } from './scope-summary.ts'

const column = (id: string, color?: string) => ({ id, name: id, color }) as ScopeColumn
const card = (id: string, columnId: string, order: number, more: Partial<PlacedCard> = {}) =>
  ({ id, columnId, order, status: 'open', archived: false, priority: null, ...more }) as PlacedCard

test('a board is summed up column by column, without its archived cards', () => {
  const { cards, columns, done, progress } = summarizeScope(
    {
      columns: [column('todo', '#112233'), column('done')],
      placedCards: [
        card('lost', 'gone', 0),
        card('third', 'done', 0, { status: 'done' }),
        card('second', 'todo', 1, { status: 'cancelled' }),
        card('archived', 'todo', 0, { archived: true, status: 'done' }),
        card('first', 'todo', 0),
      ],
    },
    [{ id: 'done', name: 'Done', color: '#445566', progress: 100, isFinal: true, order: 0 }],
  )
  // Cards are sorted by column and then by order. The column "gone" is not on the board, so its
  // card comes last.
  expect(cards.map(({ id }) => id)).toEqual(['first', 'second', 'third', 'lost'])
  // The second column has no colour of its own and takes that of the matching status.
  expect(columns).toEqual([
    { id: 'todo', count: 2, color: '#112233' },
    { id: 'done', count: 1, color: '#445566' },
  ])
  // Four cards are not archived, the lost and the cancelled one included, and one is done: 25 per
  // cent.
  expect([done, progress]).toEqual([1, 25])
})

test('pictures show one card beside a hundred', () => {
  // One of a hundred would round to 0 blocks and is lifted to 1.
  expect([0, 1, 50, 100].map((count) => blocksOf(count, 100))).toEqual([0, 1, 2, 4])
  const many = Array.from({ length: 40 }, () => ({ priority: 'low' as const }))
  // One card against 40 would be 2.5 per cent and is lifted to 10, while a priority without cards
  // stays at 0.
  expect(priorityBars([...many, { priority: 'high' }])).toEqual([
    ['high', 10],
    ['medium', 0],
    ['low', 100],
  ])
})
