/*
 * Reduces a list of cards to plain numbers and to maps keyed by column or priority. The day and
 * the moment come from the caller, which lets a test fix them.
 */
import type { Card, CardPriority } from '../../../../api/cards.ts'
import { getCardDueState } from '../../../../ui/dates/due-state.ts'
import type { IsoDate } from '../../../../ui/dates/iso-date.ts'
import type { PlacedCard } from '../../page-context.ts'

const WEEK_MS = 7 * 24 * 60 * 60 * 1000

const countBy = <Key>(keys: readonly Key[]) => {
  const counts = new Map<Key, number>()
  // Keys keep the order in which they were first met, and a key that never occurs is absent rather
  // than 0.
  for (const key of keys) counts.set(key, (counts.get(key) ?? 0) + 1)
  return counts
}

/** Who a card is for; older ones name a single person. */
const peopleOf = ({ assignees, assigneeId }: Card) =>
  assignees.length ? assignees.map(({ userId }) => userId) : [assigneeId || null]

/** What the cards of a board come to. Archived ones count in their column, but not as work. */
export function countCards(cards: readonly PlacedCard[], today: IsoDate, now: number) {
  // Only active and done leave archived cards out. A finished card counts in both, since active
  // drops just the cancelled ones.
  const kept = cards.filter(({ archived }) => !archived)
  const dueStates = countBy(cards.map((card) => getCardDueState(card, today)))
  // A card for a and b gives two keys, and a card for nobody gives null, which is read below as
  // unassigned.
  const people = countBy(cards.flatMap(peopleOf))
  const items = cards.flatMap(({ checklist }) => checklist ?? [])
  // Compared with updatedAt as text, which follows time only while both are ISO strings in UTC.
  const weekAgo = new Date(now - WEEK_MS).toISOString()
  return {
    total: cards.length,
    active: kept.filter(({ status }) => status !== 'cancelled').length,
    done: kept.filter(({ status }) => status === 'done').length,
    byColumn: countBy(cards.map(({ columnId }) => columnId)),
    byPriority: countBy<CardPriority | null>(cards.map(({ priority }) => priority ?? null)),
    /** The busiest first. */
    byMember: [...people]
      .flatMap(([userId, count]) => (userId ? [{ userId, count }] : []))
      .toSorted((a, b) => b.count - a.count),
    unassigned: people.get(null) ?? 0,
    dated: cards.filter(({ dueDate }) => dueDate?.trim()).length,
    overdue: dueStates.get('overdue') ?? 0,
    dueSoon: dueStates.get('due_soon') ?? 0,
    items: items.length,
    itemsDone: items.filter(({ done }) => done).length,
    updatedThisWeek: cards.filter(({ updatedAt }) => updatedAt >= weekAgo).length,
  }
}
