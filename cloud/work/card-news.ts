/*
 * Sends one notification about a card to each of the given people, leaving out the person who
 * acted and accounts that belong to agents.
 */
import { accounts, type Account } from '../server/accounts.ts'
import type { CardRow } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { notify } from '../people/notifications.ts'
import { projects } from '../projects/projects.ts'

/** Tells people what somebody else did to a card that concerns them. */
export function tellPeople(cloud: Cloud, actor: Account, card: CardRow, type: string, userIds: readonly string[]) {
  const { id: projectId, name: projectName, workspaceId } = projects(cloud).get(card.projectId)!
  const news = { workspaceId, projectId, projectName, taskId: card.id, taskTitle: card.title, actorName: actor.name }
  // An id that is listed twice is told once, because the set drops the repeat.
  for (const userId of new Set(userIds))
    if (userId !== actor.id && !accounts(cloud).get(userId)?.isAgent) notify(cloud, userId, { type, ...news })
}
