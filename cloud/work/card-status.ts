import { isFinalStatus, statusForColumn } from '../../renderer/api/progress-status-rules.ts'
import type { ScopeColumn } from '../../renderer/api/project-columns.ts'
import { Refusal } from '../server/api.ts'
import { changeCard, dependencyStateOf, type CardRow } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { projectStatuses } from '../projects/progress-statuses.ts'
import { columnsOfScope, projects } from '../projects/projects.ts'

/** A column stands for a progress status; for which one without a link, pages decide by the same rule. */
export function progressOf(cloud: Cloud, column: ScopeColumn) {
  const { workspaceId } = projects(cloud).get(column.projectId)!
  const { statuses } = projectStatuses(cloud, workspaceId, column.projectId)
  const byRule = () => {
    const columns = columnsOfScope(cloud, column.scopeId)
    const at = columns.findIndex(({ id }) => id === column.id)
    return statusForColumn(statuses, column, columns.length, at, columns)
  }
  const status = statuses.find(({ id }) => id === column.progressStatusId) ?? byRule()
  return { progress: status.progress, isFinal: isFinalStatus(status) }
}

/** Work on a card starts or ends only when what it waits for is finished, or with a reason. */
export function refuseBlocked(cloud: Cloud, cardId: string, reason: unknown) {
  const isReason = typeof reason === 'string' && reason.trim().length >= 3 && reason.trim().length <= 1000
  if (!isReason && dependencyStateOf(cloud, cardId).isBlocked)
    throw new Refusal(409, 'CARD_DEPENDENCIES_UNSATISFIED', 'It waits for other cards.')
}

/** A card that reaches the last column is done, and one that leaves it is open again. */
export function settleStatus(cloud: Cloud, card: CardRow, column: ScopeColumn) {
  const { isFinal: final } = progressOf(cloud, column)
  if (final === (card.status === 'done') || card.status === 'cancelled') return
  if (final) refuseBlocked(cloud, card.id, undefined)
  changeCard(cloud, card.id, { status: final ? 'done' : 'open', accepted: false })
}
