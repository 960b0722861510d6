/*
 * Carries out a project's automation rules when something has happened to a card. `runAutomations`
 * picks the enabled rules that match the card's project, the trigger and the column, and `act`
 * turns the action of each into a change of the card.
 */
import type { AutomationTrigger, ProjectAutomation } from '../../renderer/api/project-settings.ts'
import { placeInSight } from '../projects/card-places.ts'
import { cards, changeCard, type CardRow } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { automations } from '../projects/project-settings.ts'
import { columns } from '../projects/scopes.ts'

function act(cloud: Cloud, card: CardRow, { type, columnId, status, priority, userId }: ProjectAutomation['action']) {
  if (type === 'archive_card') changeCard(cloud, card.id, { archived: true })
  if (type === 'set_status' && status) changeCard(cloud, card.id, { status })
  if (type === 'set_priority' && priority) changeCard(cloud, card.id, { priority })
  // The set keeps a user who is already assigned from being listed twice.
  if (type === 'assign_user' && userId)
    changeCard(cloud, card.id, { assigneeIds: [...new Set([...card.assigneeIds, userId])] })
  const column = type === 'move_card' ? columns(cloud).get(columnId ?? '') : undefined
  // A column that is unknown or belongs to another project moves nothing.
  if (column?.projectId === card.projectId) placeInSight(cloud, card, { scopeId: column.scopeId, columnId: column.id })
}

/** Lets the rules of a project act on a card to which something happened. What they do sets off no further rule. */
export function runAutomations(cloud: Cloud, trigger: AutomationTrigger, cardId: string, columnId?: string) {
  const card = cards(cloud).get(cardId)!
  // A rule without `toColumnId` applies whatever the column; one that has it never applies when
  // the caller passes no `columnId`.
  const applies = ({ projectId, enabled, trigger: asked, condition }: ProjectAutomation & { projectId: string }) =>
    enabled &&
    projectId === card.projectId &&
    asked === trigger &&
    (!condition.toColumnId || condition.toColumnId === columnId)
  for (const { action } of automations(cloud).filter(applies)) act(cloud, card, action)
}
