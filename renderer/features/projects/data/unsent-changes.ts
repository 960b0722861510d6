import { useEffect, useEffectEvent } from 'react'
import { listCardSubtasks } from '../../../api/cards.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import {
  patchOf,
  restOfPatches,
  unsentChanges,
  type UnsentChange,
  type UnsentMove,
  type UnsentPatch,
} from '../../cards/public.ts'
import type { ProjectLists } from './lists.ts'
import { storeChange } from './moves.ts'
import type { ProjectId } from './records.ts'

/** Later, somebody else may have gone on with the card. */
const STILL_MEANT_MS = 10 * 60_000

const isPatch = (change: UnsentChange): change is UnsentPatch => 'patch' in change
const isMove = (change: UnsentChange): change is UnsentMove => 'place' in change

/**
 * What is left to do of changes that belong together, in their order: the cloud may have some of them, and others may
 * have changed the same since.
 */
async function restOf(
  changes: readonly UnsentChange[],
  { orgSlug, wsSlug, projectId }: ProjectId,
  { known }: ProjectLists,
): Promise<UnsentChange | 'stored' | 'overtaken'> {
  const moves = changes.filter(isMove)
  const lastMove = moves.at(-1)
  if (lastMove) {
    const { cardId, scopeId, place } = lastMove
    const now = known.tasks(scopeId).find(({ taskId }) => taskId === cardId)?.columnId
    const own = [moves[0]!.from, ...moves.slice(0, -1).map((move) => move.place.columnId)]
    // Only a place within its column may still be another one.
    if (now === undefined || own[0] === undefined || own.includes(now)) return lastMove
    return now === place.columnId ? 'stored' : 'overtaken'
  }
  const patches = changes.filter(isPatch)
  const { cardId, parentId } = patches.at(-1)!
  // Subtasks stand in no list of their project.
  const subtasks = parentId ? await listCardSubtasks(orgSlug, wsSlug, projectId, parentId) : []
  const card = [...subtasks, ...known.cards()].find(({ id }) => id === cardId)
  if (!card && parentId) return 'overtaken'
  const patch = restOfPatches(patches, card)
  return typeof patch === 'string' ? patch : patchOf(cardId, card, patch)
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
  const store = async (changes: readonly UnsentChange[], isOld: boolean) => {
    const { cardId } = changes[0]!
    const complain = (why: string) => {
      const card = lists.known.cards().find((known) => known.id === cardId) ?? changes.find(isPatch)
      showError(`${text('card.error.notStored', { title: card?.title ?? text('common.untitled') })} ${why}`.trim())
    }
    // Until the cloud has told how the card stands now.
    const box = unsentChanges(id.projectId)
    const kept = changes.map((change) => box.note(change))
    try {
      const rest = await restOf(changes, id, lists).finally(() => kept.forEach(box.drop))
      if (rest === 'stored') return
      if (rest === 'overtaken' || isOld) complain('')
      else await storeChange(id, lists, rest)
    } catch (error) {
      complain(safeErrorMessage(error, ''))
    }
  }
  const resume = useEffectEvent(() => {
    const box = unsentChanges(id.projectId)
    const left = box.entries.get().filter(({ state }) => state === 'waiting')
    for (const { key } of left) box.drop(key)
    /** Each of those that belong together may be what the next one saw. */
    const placeOf = ({ input }: (typeof left)[number]) =>
      isPatch(input) ? input.cardId : `${input.cardId} ${input.scopeId}`
    for (const place of new Set(left.map(placeOf))) {
      const entries = left.filter((entry) => placeOf(entry) === place)
      void store(
        entries.map(({ input }) => input),
        Date.now() - entries.at(-1)!.since > STILL_MEANT_MS,
      )
    }
  })
  useEffect(() => {
    if (isKnown) resume()
  }, [id.projectId, isKnown])
}
