import { expect, it } from 'vitest'
import { adaptSelection } from './column-selection.ts'

const columns = (ids: string) => ids.split('').map((id) => ({ id }))

it.each([
  ['B', 'ABC', 'ABCD', 'BD'],
  ['BD', 'ABCD', 'ACD', 'D'],
  ['A', 'AB', 'ABC', 'AC'],
  ['AC', 'ABC', 'AC', null],
  ['B', '', 'ABC', 'B'],
  ['', 'AB', 'AB', ''],
])('%s of %s, when they become %s, is %s', (selected, before, now, after) => {
  const next = adaptSelection(selected.split(''), columns(before), columns(now))
  expect(next && next.join('')).toBe(after)
})
