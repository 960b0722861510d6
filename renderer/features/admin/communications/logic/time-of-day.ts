import { formatTime } from '../../../../ui/format/date-format.ts'

const TIME = /^(\d{1,2})(?:\s*[:h.]\s*(\d{2})?)?\s*(?:([ap])\.?\s?m\.?)?$/i

/** A time as people write it, such as `9`, `14:30`, `14h30` or `2:30 PM`, as `14:30`; null when it is none. */
export function readTime(typed: string): string | null {
  const [, hourText, minutes = '00', half] = TIME.exec(typed.trim()) ?? []
  const written = Number(hourText)
  if (half && (written < 1 || written > 12)) return null
  const hour = half ? (written % 12) + (half.toLowerCase() === 'p' ? 12 : 0) : written
  return hour < 24 && Number(minutes) < 60 ? `${String(hour).padStart(2, '0')}:${minutes}` : null
}

/** `14:30` as the reader's language writes it. */
export const writeTime = (time: string) =>
  formatTime(`2000-01-01T${time}:00.000Z`, { hour: 'numeric', minute: '2-digit', timeZone: 'UTC' })
