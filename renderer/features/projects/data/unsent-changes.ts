import { useEffect, useEffectEvent } from 'react'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { unsentChanges } from '../../cards/public.ts'
import type { ProjectLists } from './lists.ts'
import { storeChange } from './moves.ts'
import type { ProjectId } from './records.ts'

/** Later, somebody else may have gone on with the card. */
const STILL_MEANT_MS = 10 * 60_000

/** Stores what was on its way when the window was closed or loaded anew, and names the cards that it can't. */
export function useUnsentChanges(id: ProjectId, lists: ProjectLists, showError: (message: string) => void) {
  const resume = useEffectEvent(() => {
    const box = unsentChanges(id.projectId)
    const left = box.entries.get().filter(({ state }) => state === 'waiting')
    for (const { key, input, since } of left) {
      box.drop(key)
      const title = lists.known.cards().find((card) => card.id === input.cardId)?.title ?? ''
      const complain = (why: string) => showError(`${text('card.error.notStored', { title })} ${why}`.trim())
      if (Date.now() - since > STILL_MEANT_MS) complain('')
      else storeChange(id, lists, input).catch((error: unknown) => complain(safeErrorMessage(error, '')))
    }
  })
  useEffect(() => resume(), [id.projectId])
}
