/*
 * Pins down how progress statuses are ordered, repaired, inserted and matched to board columns.
 * The small helpers build whole statuses or reduce a list to its ids, so a case spells out just
 * the fields it depends on. Many cases pass an empty list, which the rules read as the four
 * defaults at 0, 50, 80 and 100 percent. Expectations name the ids of defaults and not their
 * names, because those names follow the current language.
 */
import { expect, it } from 'vitest'
import type { ProgressStatus } from './progress-statuses.ts'
import type { ScopeColumn } from './project-columns.ts'
import {
  createProgressStatus,
  defaultProgressStatuses,
  finalColumnIds,
  insertStatusAtProgress,
  isFinalStatus,
  normalizeProgressStatuses,
  sortProgressStatuses,
  statusColorWithAlpha,
  statusForColumn,
} from './progress-status-rules.ts'

const status = (id: string, more: Partial<ProgressStatus> = {}): ProgressStatus => ({
  id,
  name: id,
  color: '#123456',
  progress: 0,
  isFinal: false,
  order: 0,
  ...more,
})
const ids = (statuses: readonly ProgressStatus[]) => statuses.map(({ id }) => id)

it('sorts by order, then by progress, and reads an empty list as the defaults', () => {
  const list = [status('a', { progress: 80 }), status('b', { progress: 20 }), status('c', { order: 1 })]
  // "a" and "b" share order 0, so 20 percent comes before 80; "c" has 0 percent but order 1, which
  // weighs more.
  expect(ids(sortProgressStatuses(list))).toEqual(['b', 'a', 'c'])
  expect(ids(sortProgressStatuses([]))).toEqual(['todo', 'in-progress', 'validation', 'done'])
})

it('makes whole records of what people and older programs have saved', () => {
  const [, second, third] = normalizeProgressStatuses([
    status('a', { order: 0 }),
    status('b', { order: 4, color: 'blue', progress: '42.6' as never, name: ' Half ' }),
    status('', { order: 9, progress: 250 }),
  ])
  // "blue" gives way to the colour of the default step at the same index, 1, and order 4 closes up
  // to 1.
  expect(second).toMatchObject({ color: '#3b82f6', progress: 43, name: 'Half', order: 1 })
  // The missing id is made from the position after sorting, and 250 is cut to 100.
  expect(third).toMatchObject({ id: 'status-2', progress: 100, order: 2 })
})

// 65 is 15 away from both 50 and 80, and the earlier one lends its colour. 0 goes behind the
// status that already has 0, since the place is before the first greater one. 120.4 is cut to 100,
// finds none greater and goes to the end.
it.each([
  [65, '65%', 2, '#3b82f6', false],
  [0, '0%', 1, '#64748b', false],
  [120.4, '100%', 4, '#10b981', true],
])('puts a status for %j percent where it belongs', (percentage, name, order, color, isFinal) => {
  const { statuses, created } = insertStatusAtProgress([], percentage)
  expect(created).toMatchObject({ name, order, color, isFinal })
  expect(statuses.map((each) => each.order)).toEqual([0, 1, 2, 3, 4])
  expect(statuses[order]).toEqual(created)
  // The defaults are one shared list, so an insertion has to work on a copy.
  expect(defaultProgressStatuses()).toHaveLength(4)
})

it('adds a status at the end, as far along as the last one', () => {
  expect(createProgressStatus([], 'New')).toMatchObject({ name: 'New', progress: 100, order: 4, isFinal: false })
  // Reaching 100 percent is enough, even with `isFinal` unset.
  expect(isFinalStatus(status('x', { progress: 100 }))).toBe(true)
})

it('tells what a column stands for by its link, then by its name, then by its place', () => {
  const of = (column: Partial<ScopeColumn>, at = 0, count = 3, statuses: ProgressStatus[] = []) =>
    statusForColumn(statuses, { name: '', ...column }, count, at).id
  expect(of({ name: 'Done', progressStatusId: 'validation' })).toBe('validation')
  // A link to a status that is not in the list counts as no link, and the name decides.
  expect(of({ name: 'Done', progressStatusId: 'gone' })).toBe('done')
  expect(of({ name: 'Code review' })).toBe('validation')
  expect(of({ name: 'Terminé' })).toBe('done')
  // Words inside of others tell nothing.
  expect(['Latest ideas', 'Inactive', 'Unplanned'].map((name) => of({ name }))).toEqual(['todo', 'todo', 'todo'])
  expect(of({ name: 'Inactive' }, 2)).toBe('done')
  // The middle of three columns is halfway along: 0.5 * 3 = 1.5, which rounds to index 2.
  expect([0, 1, 2].map((at) => of({ name: 'Zzz' }, at))).toEqual(['todo', 'validation', 'done'])
  // A single column must not divide by `count - 1`, which is 0.
  expect(of({ name: 'Zzz' }, 0, 1)).toBe('todo')
  const own = [status('start'), status('end', { progress: 100, order: 1 })]
  expect([of({ name: 'Backlog' }, 0, 2, own), of({ name: 'Fini' }, 0, 2, own)]).toEqual(['start', 'end'])
  const column = (id: string, name: string, order: number) => ({ id, name, order }) as ScopeColumn
  // The columns come in the wrong order on purpose: positions are counted after sorting by
  // `order`.
  expect([...finalColumnIds([column('b', 'Done', 1), column('a', 'To do', 0)], [])]).toEqual(['b'])
  // The last place is for finished work only where no other column is.
  const board = (...names: string[]) => names.map((name, at) => column(name, name, at))
  const finalOf = (...names: string[]) => [...finalColumnIds(board(...names), [])]
  expect(finalOf('To do', 'In progress', 'Shipped')).toEqual(['Shipped'])
  expect(finalOf('To do', 'In progress', 'Done', 'On hold')).toEqual(['Done'])
  const late = board('To do', 'Done', 'On hold')
  // "On hold" would land on "done" by its place, but "Done" stands before it, so it gets the first
  // open status.
  expect(statusForColumn([], late[2]!, 3, 2, late).progress).toBe(0)
})

it('tints with a colour, or with grey where there is none', () => {
  expect(statusColorWithAlpha('#ABCDEF', 1)).toBe('rgba(171,205,239,1)')
  expect(statusColorWithAlpha('red', 0.34)).toBe('rgba(100,116,139,0.34)')
})
