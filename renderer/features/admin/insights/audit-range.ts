import type { DateRange } from '../../../ui/dates/RangeCalendar.tsx'

/** The chosen days as moments, from the first of the one to the last of the other, where the reader is. */
export const momentsOf = ({ startDate, dueDate }: DateRange) => ({
  from: startDate ? new Date(`${startDate}T00:00:00`).toISOString() : '',
  to: dueDate ? new Date(`${dueDate}T23:59:59.999`).toISOString() : '',
})
