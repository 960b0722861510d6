import type { Card, CardPatch } from '../../../api/cards.ts'
import { useStore } from '../../../core/store.ts'
import { outbox } from '../../../ui/forms/outbox.ts'
import { seenOf, type SeenCard } from '../logic/unsent-patch.ts'

export interface UnsentPatch {
  cardId: string
  patch: CardPatch
  /** What the card said before. */
  seen?: SeenCard
  title?: string
  parentId?: string | null
}
export interface UnsentMove {
  cardId: string
  scopeId: string
  place: { columnId: string; order?: number }
  from?: string | null | undefined
}
/** What a person has done with a card and the cloud has not confirmed. */
export type UnsentChange = UnsentPatch | UnsentMove

/** The change of a card as it stands now: whoever sends it later sees what others have done since. */
export const patchOf = (cardId: string, card: Card | undefined, patch: CardPatch): UnsentPatch => ({
  cardId,
  patch,
  ...(card && { seen: seenOf(card, patch), title: card.title, parentId: card.parentTaskId }),
})

export const unsentChanges = (projectId: string) => outbox<UnsentChange>(`card-changes:${projectId}`)

/** Remembers the change while the cloud has not answered: a reload in that moment doesn't lose it. */
export async function keptUntilStored<Result>(projectId: string, change: UnsentChange, work: () => Promise<Result>) {
  const box = unsentChanges(projectId)
  const key = box.note(change)
  try {
    return await work()
  } finally {
    box.drop(key)
  }
}

export function useIsUnsent(projectId: string, cardId: string): boolean {
  const { subscribe, get } = unsentChanges(projectId).entries
  return useStore({ subscribe, get: () => get().some(({ input }) => input.cardId === cardId) })
}
