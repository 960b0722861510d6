import type { AutomationTrigger, ProjectAutomation } from '../../renderer/api/project-settings.ts'
import { placeInColumn } from '../projects/card-places.ts'
import { cards, changeCard, type CardRow } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { automations } from '../projects/project-settings.ts'
import { columns, tellScope, toScopeTask } from '../projects/scopes.ts'

function act(cloud: Cloud, card: CardRow, { type, columnId, status, priority, userId }: ProjectAutomation['action']) {
  if (type === 'archive_card') changeCard(cloud, card.id, { archived: true })
  if (type === 'set_status' && status) changeCard(cloud, card.id, { status })
  if (type === 'set_priority' && priority) changeCard(cloud, card.id, { priority })
  if (type === 'assign_user' && userId) changeCard(cloud, card.id, { assigneeIds: [userId] })
  const column = type === 'move_card' ? columns(cloud).get(columnId ?? '') : undefined
  const placed = column?.projectId === card.projectId && placeInColumn(cloud, card, column.id, column.scopeId)
  if (!placed) return
  const moved = { projectId: card.projectId, scopeTask: toScopeTask(placed.row), orders: placed.orders }
  tellScope(cloud, placed.row.scopeId, 'scopeTask:moved', moved)
}

/** Lets the rules of a project act on a card to which something happened. What they do sets off no further rule. */
export function runAutomations(cloud: Cloud, trigger: AutomationTrigger, cardId: string, columnId?: string) {
  const card = cards(cloud).get(cardId)!
  const applies = ({ projectId, enabled, trigger: asked, condition }: ProjectAutomation & { projectId: string }) =>
    enabled &&
    projectId === card.projectId &&
    asked === trigger &&
    (!condition.toColumnId || condition.toColumnId === columnId)
  for (const { action } of automations(cloud).filter(applies)) act(cloud, card, action)
}
