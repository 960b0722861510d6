import { addDays, todayIso, type IsoDate } from './iso-date.ts'

const SOON_DAYS = 7

export type CardDueState = 'overdue' | 'due_soon' | null

/** The last day that is soon. It is asked for thousands of cards at once, on one and the same day. */
let soon = { today: '', last: '' }
function lastSoonDay(today: IsoDate) {
  if (soon.today !== today) soon = { today, last: addDays(today, SOON_DAYS) }
  return soon.last
}

/** How a card stands with its due date, by this computer's day; `today` comes from `useNow` where it is drawn. */
export function getCardDueState(
  { status, dueDate }: { status: string; dueDate?: string | null },
  today: IsoDate = todayIso(),
): CardDueState {
  const day = dueDate?.trim().slice(0, 10)
  if (!day || status === 'done' || status === 'cancelled') return null
  if (day < today) return 'overdue'
  return day <= lastSoonDay(today) ? 'due_soon' : null
}
