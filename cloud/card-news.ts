/*
 * Notifies each distinct person once about a card, leaving out the actor and agent accounts; an id
 * for which no account is found is still notified.
 */
import { accounts, type Account } from './accounts.ts'
import type { CardRow } from './cards.ts'
import type { Cloud } from './cloud.ts'
import { notify } from './notify.ts'
import { projects } from './projects.ts'

/** Tells people what somebody else did to a card that concerns them. */
export function tellPeople(cloud: Cloud, actor: Account, card: CardRow, type: string, userIds: readonly string[]) {
  // The card's project must exist, or this destructuring throws before anybody is told.
  const { id: projectId, name: projectName, workspaceId } = projects(cloud).get(card.projectId)!
  const news = { workspaceId, projectId, projectName, taskId: card.id, taskTitle: card.title, actorName: actor.name }
  for (const userId of new Set(userIds))
    if (userId !== actor.id && !accounts(cloud).get(userId)?.isAgent) notify(cloud, userId, { type, ...news })
}
