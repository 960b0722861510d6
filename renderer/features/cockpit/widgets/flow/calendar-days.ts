import type { CalendarEntry } from '../../../../api/cockpit-data.ts'
import { addDays, parseIsoDate, type IsoDate } from '../../../../ui/dates/iso-date.ts'
import { DUE_PRIORITIES } from './due-priorities.ts'

/** "2026-01" moved by some months. */
export function shiftMonth(month: string, by: number): string {
  const months = Number(month.slice(0, 4)) * 12 + Number(month.slice(5)) - 1 + by
  return `${String(Math.floor(months / 12)).padStart(4, '0')}-${String((months % 12) + 1).padStart(2, '0')}`
}

const CELLS = 42

/** The six weeks around a month, from a Monday on. */
export function calendarGridDays(month: string): IsoDate[] {
  const first: IsoDate = `${month}-01`
  const before = (parseIsoDate(first)!.getDay() + 6) % 7
  return Array.from({ length: CELLS }, (_, at) => addDays(first, at - before))
}

const rankOf = ({ priority }: CalendarEntry) => {
  const at = DUE_PRIORITIES.indexOf(priority)
  return at < 0 ? DUE_PRIORITIES.length : at
}

/** What is due on each day, most urgent first, and last whatever has a priority that this version doesn't know. */
export function entriesByDay(entries: readonly CalendarEntry[]) {
  const days = new Map<string, CalendarEntry[]>()
  for (const entry of entries.toSorted((one, other) => rankOf(one) - rankOf(other))) {
    const own = days.get(entry.date)
    if (own) own.push(entry)
    else days.set(entry.date, [entry])
  }
  return days
}
