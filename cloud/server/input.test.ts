/*
 * Pins down how request input is checked, picked and paged. Bodies go through rules that name each
 * field's type, and lists are cut by a cursor that is the id of the last row handed out.
 */
import { expect, it } from 'vitest'
import { fieldsOf, numberIn, recordsOf, rowsAfter } from './input.ts'

// Each body breaks its one rule; the last shows that null needs the `text?` form.
it.each([
  [{ name: 5 }, { name: 'text' }],
  [{ size: '5' }, { size: 'number' }],
  [{ names: ['a', null] }, { names: 'texts' }],
  [{ place: [] }, { place: 'record' }],
  [{ items: [null] }, { items: 'records' }],
  [{ status: 'gone' }, { status: ['open', 'done'] }],
  [{ name: null }, { name: 'text' }],
] as const)('refuses %j', (body, rules) => {
  expect(() => fieldsOf(body, rules as never)).toThrow()
})

it('takes the named fields and nothing else', () => {
  const body = { name: 'A', note: null, role: 'owner', items: [{ id: '1', hidden: true }] }
  expect(fieldsOf(body, { name: 'text', note: 'text?' })).toEqual({ name: 'A', note: null })
  expect(recordsOf(body, 'items', { id: 'text' })).toEqual([{ id: '1' }])
  // A list that was not sent is undefined, which a caller can tell from an empty one.
  expect(recordsOf(body, 'steps', { id: 'text' })).toBeUndefined()
})

it('ends a list whose last known row has gone, instead of beginning it again', () => {
  const rows = ['a', 'b', 'c'].map((id) => ({ id }))
  expect(rowsAfter(rows, undefined, 2)).toEqual({ page: rows.slice(0, 2), nextCursor: 'b' })
  expect(rowsAfter(rows, 'b', 2)).toEqual({ page: rows.slice(2), nextCursor: null })
  expect(rowsAfter(rows, 'gone', 2)).toEqual({ page: [], nextCursor: null })
  // Zero is a valid number and stays, while an empty, negative or non-numeric text falls back to
  // 20.
  expect(['', '-1', 'x', '0', '7'].map((asked) => numberIn(asked, 20))).toEqual([20, 20, 20, 0, 7])
})
