import { formatDate } from '../format/date-format.ts'

/** A day without time or zone: year-month-day. Two of them compare as texts. */
export type IsoDate = string

const ISO_DATE = /^(\d{4})-(\d{2})-(\d{2})$/
const twoDigits = (part: number) => String(part).padStart(2, '0')

export const toIsoDate = (date: Date): IsoDate =>
  `${String(date.getFullYear()).padStart(4, '0')}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`

/** The day of a date that may come with a time, which would move it into another day elsewhere. */
export const isoDayOf = (date: string | null | undefined): IsoDate | null => date?.trim().slice(0, 10) || null

export const todayIso = () => toIsoDate(new Date())

/** The day's midnight here. A day that its month lacks runs on into the next. */
export function parseIsoDate(text: string | null | undefined): Date | null {
  const parts = ISO_DATE.exec(text ?? '')
  return parts && new Date(Number(parts[1]), Number(parts[2]) - 1, Number(parts[3]))
}

export function formatIsoDateShort(text: string | null | undefined): string {
  const date = parseIsoDate(text)
  return date ? formatDate(date) : ''
}

export function formatDateRangeLabel(startDate: IsoDate | null, dueDate: IsoDate | null): string | null {
  const [start, due] = [formatIsoDateShort(startDate), formatIsoDateShort(dueDate)]
  return start && due ? `${start} → ${due}` : due || start || null
}

/** The days of a month in weeks from Monday on, with empty cells where other months' days would be. */
export function buildMonthGrid(year: number, month: number): (IsoDate | null)[] {
  const before = (new Date(year, month, 1).getDay() + 6) % 7
  const days = new Date(year, month + 1, 0).getDate()
  return Array.from({ length: Math.ceil((before + days) / 7) * 7 }, (_, cell) => {
    const day = cell - before + 1
    return day >= 1 && day <= days ? toIsoDate(new Date(year, month, day)) : null
  })
}

export const addDays = (day: IsoDate, count: number): IsoDate => {
  const date = parseIsoDate(day)!
  return toIsoDate(new Date(date.getFullYear(), date.getMonth(), date.getDate() + count))
}
