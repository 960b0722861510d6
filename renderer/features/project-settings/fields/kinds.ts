import { CalendarDays, Hash, ListChecks, Type } from 'lucide-react'

/** In the order in which they are offered. */
export const FIELD_TYPES = [
  { type: 'text', Icon: Type },
  { type: 'number', Icon: Hash },
  { type: 'select', Icon: ListChecks },
  { type: 'date', Icon: CalendarDays },
] as const
