import type { Card } from '../../../api/cards.ts'

export interface CardFilterCriteria {
  searchQuery: string
  /** Null for all columns. */
  selectedColumnIds: readonly string[] | null
  /** Null for all labels; a card with one of several passes. */
  filterLabelIds: readonly string[] | null
}

type Filtered = Pick<Card, 'title'> & Partial<Pick<Card, 'description' | 'columnId' | 'labelIds'>>

/** The words of each card in small letters: thousands are searched at every key. */
const lowered = new WeakMap<object, string>()
function wordsOf(card: Filtered) {
  const words = lowered.get(card) ?? `${card.title}\0${card.description ?? ''}`.toLowerCase()
  lowered.set(card, words)
  return words
}

export function matchesCardFilter(card: Filtered, criteria: CardFilterCriteria): boolean {
  const { selectedColumnIds, filterLabelIds } = criteria
  const wanted = criteria.searchQuery.trim().toLowerCase()
  if (wanted && !wordsOf(card).includes(wanted)) return false
  if (selectedColumnIds && !selectedColumnIds.includes(card.columnId ?? '')) return false
  return !filterLabelIds?.length || (card.labelIds ?? []).some((id) => filterLabelIds.includes(id))
}
