/*
 * Checks the date helpers, the rules for picking a range, the popover's placement and the wording
 * of past times by calling plain functions; nothing is rendered. Where a result hangs on the
 * surroundings, the test sets the time zone, window size, clock or language itself. The expected
 * words are English except in the one test that switches the language.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { changeLanguage } from '../../core/i18n.ts'
import { formatDate, formatTimeAgo } from '../format/date-format.ts'
import { placeCalendar } from './CalendarPopover.tsx'
import { buildMonthGrid, formatDateRangeLabel, parseIsoDate, toIsoDate } from './iso-date.ts'
import { pickRangeDay } from './RangeCalendar.tsx'

it('reads a day as a day here, also west of Greenwich', () => {
  const zone = process.env['TZ']
  process.env['TZ'] = 'America/Los_Angeles'
  // Shows the trap: `Date` reads a bare day as midnight UTC, which is still the evening of May 2
  // in Los Angeles. The next line expects May 3 from `formatDate` all the same.
  expect(new Date('2024-05-03').getDate()).toBe(2)
  expect(formatDate('2024-05-03', { day: 'numeric', month: 'long' })).toBe('May 3')
  // February 2024 has 29 days, so a 30th runs on into March 1.
  expect(toIsoDate(parseIsoDate('2024-02-30')!)).toBe('2024-03-01')
  process.env['TZ'] = zone
  expect([parseIsoDate('2024-2-3'), parseIsoDate(null), parseIsoDate('')]).toEqual([null, null, null])
})

// Months count from 0. February 2021 begins on a Monday and has 28 days, so no cell is empty.
// August 2021 begins on a Sunday: 6 empty cells and 31 days make 37, filled up to 42.
it.each([
  ['four whole weeks', 2021, 1, 0, 28],
  ['a first on a Sunday', 2021, 7, 6, 42],
])('lays a month out from Monday on: %s', (_, year, month, before, cells) => {
  const grid = buildMonthGrid(year, month)
  expect(grid).toHaveLength(cells)
  expect(grid.findIndex(Boolean)).toBe(before)
})

describe('a range', () => {
  const range = (startDate: string | null, dueDate: string | null) => ({ startDate, dueDate })
  // Each row holds the range before, whether it is being drawn, the day pressed, the range after
  // and whether that is complete.
  it.each([
    [
      'the first day keeps a due date',
      range(null, '2024-05-20'),
      false,
      '2024-05-03',
      range('2024-05-03', '2024-05-20'),
      false,
    ],
    [
      'the second is put in order',
      range('2024-05-10', null),
      false,
      '2024-05-03',
      range('2024-05-03', '2024-05-10'),
      true,
    ],
    [
      'while drawing, the old due date gives way',
      range('2024-05-03', '2024-05-20'),
      true,
      '2024-05-04',
      range('2024-05-03', '2024-05-04'),
      true,
    ],
    [
      'a whole range starts anew',
      range('2024-05-03', '2024-05-20'),
      false,
      '2024-05-09',
      range('2024-05-09', null),
      false,
    ],
    ['one day is a range too', range('2024-05-03', null), true, '2024-05-03', range('2024-05-03', '2024-05-03'), true],
  ])('%s', (_, before, drawing, day, after, complete) => {
    expect(pickRangeDay(before, drawing, day)).toEqual({ range: after, complete })
  })

  it('is named by what is set', () => {
    expect(formatDateRangeLabel('2024-05-03', '2024-05-20')).toBe('May 3, 2024 → May 20, 2024')
    expect(formatDateRangeLabel(null, '2024-05-20')).toBe('May 20, 2024')
    expect(formatDateRangeLabel(null, null)).toBeNull()
  })
})

it('opens the calendar where it fits, and never above the window', () => {
  vi.stubGlobal('innerHeight', 800)
  vi.stubGlobal('innerWidth', 1000)
  // A button 36 high, given by its bottom edge. With room below, the calendar opens 4 under it:
  // 100 gives 104.
  const below = (bottom: number, left = 20) => placeCalendar({ left, top: bottom - 36, bottom })
  expect(below(100)).toEqual({ left: 20, top: 104 })
  expect(below(700, 900)).toEqual({ left: 712, top: 320 })
  vi.stubGlobal('innerHeight', 400)
  // Too little room in a window 400 high: the calendar moves up, but stops 8 from the top edge.
  expect(below(300).top).toBe(8)
  vi.unstubAllGlobals()
})

describe('time ago', () => {
  // The clock stands still, so each age is exact to the second.
  beforeEach(() => void vi.useFakeTimers({ now: new Date('2024-05-31T12:00:00Z') }))
  afterEach(() => void vi.useRealTimers())
  const ago = (seconds: number) => formatTimeAgo(new Date(Date.now() - seconds * 1_000))
  const [minute, hour, day] = [60, 3_600, 86_400]

  // The rows sit on both sides of each change of unit. A time 30 seconds ahead still counts as
  // just now, and from 30 days on the date is given: May 31 less 30 days is May 1.
  it.each([
    [-30, 'just now'],
    [59, 'just now'],
    [minute, '1 minute ago'],
    [hour - 1, '59 minutes ago'],
    [hour, '1 hour ago'],
    [day - 1, '23 hours ago'],
    [day, '1 day ago'],
    [30 * day - 1, '29 days ago'],
    [30 * day, 'May 1'],
  ])('%i s: %s', (seconds, said) => expect(ago(seconds)).toBe(said))

  it('speaks the language of the moment', async () => {
    await changeLanguage('fr')
    expect(ago(30 * day)).toBe('1er mai')
    // The language is shared by the whole module, so it is set back for whatever runs next.
    await changeLanguage('en')
  })
})
