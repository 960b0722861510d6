/*
 * Runs countCards on five cards at a fixed moment, so that the result does not depend on the day
 * of the run. The helpers fill in only the fields that the counting reads.
 */
import { expect, it } from 'vitest'
import type { PlacedCard } from '../../page-context.ts'
import { countCards } from './figures.ts'

/**
 * A week earlier is noon on 3 January, so only the card updated in December falls out of
 * updatedThisWeek.
 */
const NOW = Date.parse('2027-01-10T12:00:00Z')
const card = (fields: Partial<PlacedCard>) =>
  ({ columnId: 'todo', status: 'open', assignees: [], updatedAt: '2027-01-09T00:00:00Z', ...fields }) as PlacedCard
const person = (userId: string) => ({ userId }) as PlacedCard['assignees'][number]

it('counts archived cards in their column but not as work, and finished ones never as late', () => {
  const figures = countCards(
    [
      card({ dueDate: '2027-01-09', assignees: [person('a'), person('b')], priority: 'high' }),
      card({ dueDate: '2027-01-10T08:00', assigneeId: 'b', updatedAt: '2026-12-01T00:00:00Z' }),
      card({ dueDate: '2027-01-01', status: 'done', checklist: [{ done: true }, { done: false }] as never }),
      card({ dueDate: '2027-01-01', status: 'cancelled' }),
      card({ archived: true, status: 'done', columnId: 'done' }),
    ],
    '2027-01-10',
    NOW,
  )
  // Person b comes to 2, once from assignees and once from assigneeId. The archived card is done
  // too, yet done stays at 1.
  expect(figures).toMatchObject({
    total: 5,
    active: 3,
    done: 1,
    dated: 4,
    overdue: 1,
    dueSoon: 1,
    items: 2,
    itemsDone: 1,
    updatedThisWeek: 4,
    unassigned: 3,
    byMember: [
      { userId: 'b', count: 2 },
      { userId: 'a', count: 1 },
    ],
  })
  expect([...figures.byColumn]).toEqual([
    ['todo', 4],
    ['done', 1],
  ])
  expect([...figures.byPriority]).toEqual([
    ['high', 1],
    [null, 4],
  ])
})
