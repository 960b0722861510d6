import { updateCard } from '../../../api/cards.ts'
import { moveScopeTask } from '../../../api/scopes.ts'
import { pause } from '../../../core/pause.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { keptUntilStored, patchOf, saveWithSteps, type UnsentChange } from '../../cards/public.ts'
import { takeCard } from '../logic/list-changes.ts'
import { placeScopeTask } from '../logic/placements.ts'
import type { ProjectLists } from './lists.ts'
import type { ProjectId } from './records.ts'

/** The cloud counts places as the moves before left them, so a move waits for the one before; not for a lost answer. */
const PATIENCE_MS = 1_500
let lastMove: Promise<unknown> = Promise.resolve()
/** Two moves of one card never overtake each other. */
const lastOfCard = new Map<string, Promise<unknown>>()

function inTurn<Result>(cardId: string, move: () => Promise<Result>): Promise<Result> {
  const before = Promise.all([lastOfCard.get(cardId), Promise.race([lastMove, pause(PATIENCE_MS)])])
  const turn = before.then(move)
  const ended = turn.then(
    () => {},
    () => {},
  )
  lastMove = ended
  lastOfCard.set(cardId, ended)
  void ended.then(() => {
    if (lastOfCard.get(cardId) === ended) lastOfCard.delete(cardId)
  })
  return turn
}

/** Stores a change of a card that shows at once. It rejects when the cloud refuses, and outlives a reload until then. */
export async function storeChange(
  { orgSlug, wsSlug, projectId }: ProjectId,
  lists: ProjectLists,
  change: UnsentChange,
  options?: { isOneOfMany: boolean },
) {
  const { cardId } = change
  const at = [orgSlug, wsSlug, projectId] as const
  if ('patch' in change) {
    const { patch } = change
    const before = lists.known.cards().find(({ id }) => id === cardId)
    await keptUntilStored(projectId, before ? patchOf(cardId, before, patch) : change, async () =>
      lists.cards.change(takeCard(await saveWithSteps(before, patch, (rest) => updateCard(...at, cardId, rest)))),
    )
    return
  }
  const { scopeId, place } = change
  const from = lists.known.tasks(scopeId).find(({ taskId }) => taskId === cardId)?.columnId
  await keptUntilStored(projectId, { ...change, from }, () =>
    lists.tasks(scopeId).attempt(
      (tasks) => placeScopeTask(tasks, cardId, place.columnId, place.order ?? Infinity),
      () => inTurn(cardId, () => sendAgainIfLost(() => moveScopeTask(...at, scopeId, cardId, place))),
      options,
    ),
  )
}
