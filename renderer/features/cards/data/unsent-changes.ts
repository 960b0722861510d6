import type { CardPatch } from '../../../api/cards.ts'
import { useStore } from '../../../core/store.ts'
import { outbox } from '../../../ui/forms/outbox.ts'

/** What a person has done with a card and the cloud has not confirmed. */
export type UnsentChange = { cardId: string } & (
  | { patch: CardPatch }
  | { scopeId: string; place: { columnId: string; order?: number } }
)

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
