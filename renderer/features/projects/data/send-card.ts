/*
 * Pairs the call that makes a card with a way to look for it, and hands both to sendOnce for an
 * entry of the outbox. The place decides which call is used: with a column the card goes right
 * into it, without one it goes to the project along with its scope, if any.
 */
import {
  CARD_PAGE_SIZE,
  createCard,
  createCardInColumn,
  listCardsPage,
  type Card,
  type CardInput,
} from '../../../api/cards.ts'
import { sendOnce } from '../../../ui/forms/made-once.ts'
import type { Unsent } from '../../../ui/forms/outbox.ts'
import type { ProjectId } from './records.ts'

export interface CardPlace extends ProjectId {
  scopeId?: string | undefined
  columnId?: string | undefined
}

/** Makes a card at the end of a column, and finds out whether it was made. */
export const cardCalls = ({ orgSlug, wsSlug, projectId, scopeId, columnId }: CardPlace, input: CardInput) => {
  const at = [orgSlug, wsSlug, projectId] as const
  // Only the search and the comparison use the trimmed title; make sends the input as it is. For "
  // Pay " a card "Pay" matches, but "Pay now" does not.
  const title = input.title.trim()
  return {
    make: () => (columnId ? createCardInColumn(...at, columnId, input) : createCard(...at, { ...input, scopeId })),
    look: {
      list: async () => (await listCardsPage(...at, { search: title, limit: CARD_PAGE_SIZE })).data,
      isIt: (one: Card) => one.title === title && (one.description ?? '') === (input.description?.trim() ?? ''),
    },
  }
}

/**
 * The entry must carry its place.
 */
export default function sendCard(entry: Unsent<CardInput, CardPlace>) {
  const { make, look } = cardCalls(entry.at!, entry.input)
  return sendOnce(entry, make, look)
}
