import { addDays, todayIso, type IsoDate } from './iso-date.ts'

const SOON_DAYS = 7

export type CardDueState = 'overdue' | 'due_soon' | null

/** How a card stands with its due date, by this computer's day; `today` comes from `useNow` where it is drawn. */
export function getCardDueState(
  { status, dueDate }: { status: string; dueDate?: string | null },
  today: IsoDate = todayIso(),
): CardDueState {
  const day = dueDate?.trim().slice(0, 10)
  if (!day || status === 'done' || status === 'cancelled') return null
  if (day < today) return 'overdue'
  return day <= addDays(today, SOON_DAYS) ? 'due_soon' : null
}
