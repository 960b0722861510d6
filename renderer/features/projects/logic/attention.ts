import type { Card } from '../../../api/cards.ts'
import type { IsoDate } from '../../../ui/dates/iso-date.ts'
import { getCardDueState } from '../../../ui/dates/due-state.ts'

/** How many cards want to be looked at. */
export function countAttention(cards: readonly Card[], today: IsoDate) {
  const counts = { overdue: 0, dueSoon: 0, highPriority: 0 }
  for (const card of cards) {
    if (card.status === 'done' || card.status === 'cancelled') continue
    const state = getCardDueState(card, today)
    if (state === 'overdue') counts.overdue++
    else if (state === 'due_soon') counts.dueSoon++
    if (card.priority === 'high') counts.highPriority++
  }
  return counts
}
