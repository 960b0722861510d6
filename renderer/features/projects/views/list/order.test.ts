/*
 * Pins down the ordering rules of the list with small hand-made cards: sorting by each kind of
 * column, when rows count as grouped by status, and which index a dropped card gets. It also
 * covers changing the first assignee and putting chosen cards in listed order. The functions are
 * pure, so nothing is rendered or mocked.
 */
import { describe, expect, it } from 'vitest'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import type { ProjectMember } from '../../../../api/projects.ts'
import type { PlacedCard } from '../../page-context.ts'
import { inListOrder, isByStatus, computeListDropIndex, sortCards, withFirstAssignee } from './order.ts'

const columns = [
  { id: 'todo', name: 'To do', order: 0 },
  { id: 'done', name: 'Done', order: 1 },
] as ScopeColumn[]
/**
 * The name is empty on purpose of the case: the member must still sort as somebody, after the
 * cards with nobody.
 */
const members = new Map([['m1', { userId: 'm1', name: '', email: 'bo@acme.test' } as ProjectMember]])

/**
 * The title equals the id, so an expected order such as 'a é f' reads as both; given fields
 * override the defaults.
 */
const card = (id: string, fields: Partial<PlacedCard> = {}) =>
  ({ id, title: id, columnId: 'todo', order: 0, assignees: [], ...fields }) as PlacedCard

describe('the order of the table', () => {
  // The accented title tells a language-aware comparison from a plain one, which would put é after
  // f.
  const cards = [
    card('é', { order: 1, priority: 'low', dueDate: '2027-02-01' }),
    card('a', { order: 0, columnId: 'done', dueDate: null, assigneeId: 'm1' }),
    card('f', { order: 0, priority: 'high', dueDate: '2027-01-01' }),
  ]
  it.each([
    ['title', false, 'a é f'],
    ['column', false, 'f é a'],
    ['column', true, 'a é f'],
    ['priority', true, 'f é a'],
    // Without a date: last at first, and first at last.
    ['dueDate', false, 'f é a'],
    ['dueDate', true, 'a é f'],
    // Nobody comes first; equal cards keep their order.
    ['assignee', false, 'é f a'],
  ])('by %s (descending: %s) is %s', (by, isDown, order) => {
    expect(sortCards(cards, { by, isDown }, columns, members).map(({ id }) => id)).toEqual(order.split(' '))
  })

  it('has statuses only while each card has one that is known', () => {
    const sort = { by: 'column', isDown: false }
    expect(isByStatus(cards, sort, columns)).toBe(true)
    expect(isByStatus([...cards, card('lost', { columnId: '' })], sort, columns)).toBe(false)
    expect(isByStatus(cards, { by: 'title', isDown: false }, columns)).toBe(false)
  })
})

describe('a card that is put down', () => {
  // The place ids differ from the task ids, so a lookup by the wrong one finds nothing.
  const tasks = ['a', 'b', 'c', 'x'].map((taskId, order) => ({
    id: `place of ${taskId}`,
    taskId,
    columnId: taskId === 'x' ? 'done' : 'todo',
    order,
  }))
  // Indexes leave out the moved card. For a dropped below c, the others are b and c, c is at 1,
  // and below it makes 2.
  it.each([
    // With the last status first, what is shown above comes later.
    ['above the second of another status', 'x', 'b', false, false, 1],
    ['the same, upside down', 'x', 'b', false, true, 2],
    ['below the last of its own', 'a', 'c', true, false, 2],
    ['the same, upside down', 'c', 'a', true, true, 0],
    ['in a status that shows none of its cards', 'x', null, true, false, 0],
  ])('%s', (_, movedId, cardId, isBelow, isDown, place) => {
    expect(computeListDropIndex(tasks, movedId, { columnId: 'todo', cardId, isBelow }, isDown)).toBe(place)
  })
})

it('makes somebody the first assignee without losing the others', () => {
  // Somebody already assigned moves to the front, while a newcomer takes the place of the first.
  expect(withFirstAssignee(['a', 'b'], 'b')).toEqual(['b', 'a'])
  expect(withFirstAssignee(['a', 'b'], 'new')).toEqual(['new', 'b'])
  expect(withFirstAssignee(['a', 'b'], 'a')).toEqual(['a', 'b'])
  expect(withFirstAssignee(['a', 'b'], '')).toEqual([])
})

it('takes chosen cards as they are listed, those in folded groups last', () => {
  // The id 'folded' has no listed card, so it can only come from the chosen set and goes to the
  // end.
  expect(inListOrder(new Set(['folded', 'c', 'a']), [card('a'), card('b'), card('c')])).toEqual(['a', 'c', 'folded'])
})
