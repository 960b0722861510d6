import type { Card } from '../../../../api/cards.ts'
import { currentLocale } from '../../../../ui/format/date-format.ts'
import { addDays, isoDayOf, toIsoDate, type IsoDate } from '../../../../ui/dates/iso-date.ts'

/** A month as an ISO date begins: 2027-03. */
export type Month = string

export const monthOf = (day: IsoDate): Month => day.slice(0, 7)

export function addMonths(month: Month, count: number): Month {
  const [year, number] = month.split('-').map(Number) as [number, number]
  return monthOf(toIsoDate(new Date(year, number - 1 + count, 1)))
}

const DAYS = 42

/** Six weeks from Monday on, with the days of the months beside it. */
export function daysAround(month: Month): IsoDate[] {
  const first = `${month}-01`
  const weekday = new Date(`${first}T12:00`).getDay()
  const monday = addDays(first, -((weekday + 6) % 7))
  return Array.from({ length: DAYS }, (_, at) => addDays(monday, at))
}

/** The cards of each day by their titles. Those without a due date stand nowhere. */
export function groupByDay<Row extends Card>(cards: readonly Row[]): ReadonlyMap<IsoDate, Row[]> {
  const days = new Map<IsoDate, Row[]>()
  for (const card of cards) {
    const day = isoDayOf(card.dueDate)
    if (day) days.set(day, [...(days.get(day) ?? []), card])
  }
  const byTitle = new Intl.Collator(currentLocale())
  for (const list of days.values()) list.sort((a, b) => byTitle.compare(a.title, b.title))
  return days
}
