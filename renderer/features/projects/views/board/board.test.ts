/*
 * Checks the rules of the board that need no rendering: where a dropped card lands, how columns
 * change places, how cards are grouped and what a turned wheel does. The functions get plain
 * objects and their answers are compared, so no DOM is involved. The columns and tasks at the top
 * are shared by the tests, which only read them.
 */
import { describe, expect, it } from 'vitest'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import type { ScopeTask } from '../../../../api/scopes.ts'
import type { PlacedCard } from '../../page-context.ts'
import { columnKey, groupByColumn, movedColumn, placeInLane, placeOfDrop } from './lanes.ts'
import { resolveBoardWheel } from './wheel.ts'

const columns = ['todo', 'doing', 'done'].map((id, order) => ({ id, order }) as ScopeColumn)
/**
 * The placement's `id` differs from `taskId`, so code that mixed up the two would find no card.
 */
const task = (taskId: string, columnId: string, order: number): ScopeTask => ({
  id: `at-${taskId}`,
  taskId,
  columnId,
  order,
})
/**
 * `done` has no tasks, and `gone` is missing from `columns`: these are the edge cases of an empty
 * and of an unknown column.
 */
const tasks = [
  task('a', 'todo', 0),
  task('b', 'todo', 1),
  task('c', 'todo', 2),
  task('d', 'doing', 0),
  task('x', 'gone', 0),
]
const card = (id: string, columnId: string) => ({ id, columnId }) as PlacedCard

describe('a card that is dropped', () => {
  // Orders count without the dragged card. `a` on its own column of three gets 3 - 1 = 2, the end;
  // `c` already stands at 2, hence null.
  it.each([
    ['on the first of another column', 'a', 'd', { columnId: 'doing', order: 0 }],
    ['on one further down', 'a', 'c', { columnId: 'todo', order: 2 }],
    ['on one further up', 'c', 'a', { columnId: 'todo', order: 0 }],
    ['on an empty column', 'a', columnKey('done'), { columnId: 'done', order: 0 }],
    ['on its own column', 'a', columnKey('todo'), { columnId: 'todo', order: 2 }],
    ['where it is', 'b', 'b', null],
    ['on its own column, as its last card', 'c', columnKey('todo'), null],
    ['on a column that the board has no more', 'a', 'x', null],
  ])('%s', (_, id, over, place) => {
    expect(placeOfDrop(id, over, columns, tasks)).toEqual(place)
  })

  // `b` is hidden. Index 1 points at `c`, which is at 2 among all tasks, so the order is 2 and not
  // 1. Index 2 has no card below it and gives the full length, 3.
  it('by keyboard, goes above the card that is shown below it, whatever a filter hides', () => {
    const shown = [card('a', 'todo'), card('c', 'todo')]
    expect(placeInLane('d', { columnId: 'todo', index: 1 }, shown, tasks)).toEqual({ columnId: 'todo', order: 2 })
    expect(placeInLane('d', { columnId: 'todo', index: 2 }, shown, tasks)).toEqual({ columnId: 'todo', order: 3 })
    expect(placeInLane('a', { columnId: 'todo', index: 0 }, [card('a', 'todo'), card('b', 'todo')], tasks)).toBeNull()
  })
})

it('moves a column to the place of another one', () => {
  expect(movedColumn(columns, 'todo', 2)).toEqual(['doing', 'done', 'todo'])
  expect(movedColumn(columns, 'done', 0)).toEqual(['done', 'todo', 'doing'])
  expect([movedColumn(columns, 'todo', 0), movedColumn(columns, 'todo', -1), movedColumn(columns, 'x', 1)]).toEqual([
    null,
    null,
    null,
  ])
})

it('keeps the list of a column in which nothing has changed', () => {
  const [a, b, d, x] = [card('a', 'todo'), card('b', 'todo'), card('d', 'doing'), card('x', 'gone')]
  const before = groupByColumn(columns, [a, d, b, x], new Map())
  expect([...before.values()]).toEqual([[a, b], [d], []])
  const after = groupByColumn(columns, [b, a, d], before)
  expect(after.get('todo')).toEqual([b, a])
  expect(after.get('doing')).toBe(before.get('doing'))
})

describe('a turned wheel', () => {
  // A turn that does nothing; each row overrides only the fields it is about.
  const turn = {
    isNatural: false,
    deltaX: 0,
    deltaY: 0,
    deltaMode: 0,
    ctrlKey: false,
    isOutside: false,
    boardWidth: 900,
  }
  const list = { canGoUp: false, canGoDown: true }
  // Three lines are expected to make 48 pixels, thus 16 a line, and one page the board's width of
  // 900.
  it.each([
    ['scrolls a column that goes on', { deltaY: 30, list }, null],
    ['goes sideways at the end of a column', { deltaY: -30, list }, { sideways: -30, down: 0 }],
    ['counts lines and pages', { deltaY: 3, deltaMode: 1, list: null }, { sideways: 48, down: 0 }],
    ['goes sideways by pages', { deltaY: 1, deltaMode: 2, list: null }, { sideways: 900, down: 0 }],
    ['leaves a sideways wheel alone', { deltaX: 40, deltaY: 30, list: null }, null],
    ['zooms with Ctrl', { deltaY: -30, ctrlKey: true, list }, null],
    ['scrolls an open menu', { deltaY: -30, isOutside: true, list }, null],
    ['moves both on a trackpad', { isNatural: true, deltaX: 9, deltaY: 30, list }, { sideways: 9, down: 30 }],
    ['leaves a straight stroke alone', { isNatural: true, deltaY: 30, list }, null],
  ])('%s', (_, given, way) => {
    expect(resolveBoardWheel({ ...turn, ...given })).toEqual(way)
  })
})
