/*
 * Checks the month arithmetic and the grouping of cards by day, with cases at year ends, odd first
 * weekdays and untidy dates.
 */
import { expect, it } from 'vitest'
import type { Card } from '../../../../api/cards.ts'
import { addMonths, daysAround, groupByDay } from './month.ts'

// Stepping over a year's end is covered both ways, also by more than twelve months at once.
it('shows six weeks from Monday on', () => {
  expect([addMonths('2026-12', 1), addMonths('2027-01', -1), addMonths('2027-03', -15)]).toEqual([
    '2027-01',
    '2026-12',
    '2025-12',
  ])
  // The first day, the last of the 42 and their number, which together pin down the range.
  const shown = (month: string) => [daysAround(month)[0], daysAround(month)[41], daysAround(month).length]
  // August 2027 begins on a Sunday, March 2027 on a Monday; summer time begins in it.
  expect(shown('2027-08')).toEqual(['2027-07-26', '2027-09-05', 42])
  expect(shown('2027-03')).toEqual(['2027-03-01', '2027-04-11', 42])
})

it('puts cards on their due days, by title', () => {
  // The cast will do because groupByDay reads only these two fields.
  const card = (title: string, dueDate: string | null) => ({ title, dueDate }) as Card
  const days = groupByDay([
    card('Zebra', '2027-03-05'),
    card('Éclair', ' 2027-03-05T23:30:00Z'),
    card('Never', null),
    card('Blank', ' '),
  ])
  // By plain character codes É would come after Z, so this order shows that titles are compared by
  // language.
  expect([...days].map(([day, cards]) => [day, cards.map(({ title }) => title)])).toEqual([
    ['2027-03-05', ['Éclair', 'Zebra']],
  ])
})
