import { useEffect, useEffectEvent } from 'react'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { restOfPatch, unsentChanges, type UnsentChange } from '../../cards/public.ts'
import type { ProjectLists } from './lists.ts'
import { storeChange } from './moves.ts'
import type { ProjectId } from './records.ts'

/** Later, somebody else may have gone on with the card. */
const STILL_MEANT_MS = 10 * 60_000

/** What is left to do of a change: the cloud may have it, and others may have changed the same since. */
function restOf(change: UnsentChange, { known }: ProjectLists): UnsentChange | 'stored' | 'overtaken' {
  const { cardId } = change
  if ('patch' in change) {
    const card = known.cards().find(({ id }) => id === cardId)
    if (!card || !change.seen) return change
    const patch = restOfPatch(change.patch, change.seen, card)
    return typeof patch === 'string' ? patch : { cardId, patch }
  }
  const { scopeId, place, from } = change
  const now = known.tasks(scopeId).find(({ taskId }) => taskId === cardId)?.columnId
  // Only a place within its column may still be another one.
  if (now === undefined || from === undefined || now === from) return change
  return now === place.columnId ? 'stored' : 'overtaken'
}

/**
 * Stores what was on its way when the window was closed or loaded anew, once the cards and the board are known, and
 * names the cards that it can't.
 */
export function useUnsentChanges(
  id: ProjectId,
  lists: ProjectLists,
  isKnown: boolean,
  showError: (message: string) => void,
) {
  const resume = useEffectEvent(() => {
    const box = unsentChanges(id.projectId)
    const left = box.entries.get().filter(({ state }) => state === 'waiting')
    for (const { key, input, since } of left) {
      box.drop(key)
      const title = lists.known.cards().find((card) => card.id === input.cardId)?.title ?? ''
      const complain = (why: string) => showError(`${text('card.error.notStored', { title })} ${why}`.trim())
      // Of several changes each may be what the next one saw; steps are told apart by themselves.
      const isAlone = left.filter((other) => other.input.cardId === input.cardId).length === 1
      const rest = isAlone || ('patch' in input && input.patch.checklist) ? restOf(input, lists) : input
      if (rest === 'stored') continue
      if (rest === 'overtaken' || Date.now() - since > STILL_MEANT_MS) complain('')
      else storeChange(id, lists, rest).catch((error: unknown) => complain(safeErrorMessage(error, '')))
    }
  })
  useEffect(() => {
    if (isKnown) resume()
  }, [id.projectId, isKnown])
}
