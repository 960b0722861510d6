import type { ScopeColumn } from '../renderer/api/project-columns.ts'
import { Refusal } from './api.ts'
import { changeCard, dependencyStateOf, type CardRow } from './cards.ts'
import type { Cloud } from './cloud.ts'
import { columnsOfScope } from './projects.ts'

/** The last column of a board is where finished cards stand, unless its progress status says otherwise. */
const isFinal = (cloud: Cloud, column: ScopeColumn) => columnsOfScope(cloud, column.scopeId).at(-1)?.id === column.id

/** Work on a card starts or ends only when what it waits for is finished, or with a reason. */
export function refuseBlocked(cloud: Cloud, cardId: string, reason: unknown) {
  const isReason = typeof reason === 'string' && reason.trim().length >= 3 && reason.trim().length <= 1000
  if (!isReason && dependencyStateOf(cloud, cardId).isBlocked)
    throw new Refusal(409, 'CARD_DEPENDENCIES_UNSATISFIED', 'It waits for other cards.')
}

/** A card that reaches the last column is done, and one that leaves it is open again. */
export function settleStatus(cloud: Cloud, card: CardRow, column: ScopeColumn) {
  const final = isFinal(cloud, column)
  if (final === (card.status === 'done') || card.status === 'cancelled') return
  if (final) refuseBlocked(cloud, card.id, undefined)
  changeCard(cloud, card.id, { status: final ? 'done' : 'open', accepted: false })
}
