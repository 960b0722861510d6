import { useQueryClient } from '@tanstack/react-query'
import type { Card } from '../../../api/cards.ts'
import { drop, takeCard } from '../logic/list-changes.ts'
import { projectLists } from './lists.ts'
import { useProjectRealtime } from './live.ts'
import { useCardRecords, type ProjectId } from './records.ts'

/** What a card needs of its project on a screen that doesn't show the project. Kept up to date, as its page is. */
export function useProjectAroundCard(id: ProjectId) {
  const { cards, members, labels, customFields } = useCardRecords(id)
  useProjectRealtime(id, undefined)
  const lists = projectLists(useQueryClient(), id)
  const isLoaded = cards.data && members.data && labels.data && customFields.data
  return {
    project: isLoaded
      ? { ...id, cards: cards.data, members: members.data, labels: labels.data, customFields: customFields.data }
      : null,
    error: isLoaded ? null : (cards.error ?? members.error ?? labels.error ?? customFields.error),
    cardSaved: (card: Card) => lists.cards.change(takeCard(card)),
    cardDeleted: (cardId: string) => lists.cards.change(drop(cardId)),
  }
}
