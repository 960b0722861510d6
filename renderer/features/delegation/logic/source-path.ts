/*
 * Builds the in-app path to what an item asks about, chosen by its kind. Ids placed in query
 * strings here are encoded, while questions and cards in a project's orchestration view go through
 * the shared route builder.
 */
import type { DelegationItem } from '../../../api/delegation.ts'
import { buildProjectOrchestrationPath } from '../../../core/orchestration-route.ts'

export const cardPath = (wsBase: string, projectId: string, cardId: string) =>
  `${wsBase}/projects/${projectId}?card=${encodeURIComponent(cardId)}`

/** Where the thing is at home that an item asks about. */
export function delegationSourcePath(wsBase: string, item: DelegationItem): string {
  const { kind, sourceId, projectId, cardId, runId } = item
  const source = encodeURIComponent(sourceId)
  switch (kind) {
    case 'correction':
      return `${wsBase}/delegation?tab=deliveries&delivery=${source}`
    case 'pipeline_approval':
      return `${wsBase}/pipelines/${source}`
    case 'document_review':
      return `${wsBase}/knowledge?document=${source}`
    case 'project_question':
      return buildProjectOrchestrationPath(wsBase, projectId, { kind: 'question', id: sourceId }, runId)
    case 'milestone':
    case 'human_contribution':
      // Without a card id, the source id serves as the id of the card.
      return buildProjectOrchestrationPath(wsBase, projectId, { kind: 'card', id: cardId ?? sourceId }, runId)
    case 'proposal':
      return cardId ? cardPath(wsBase, projectId, cardId) : `${wsBase}/projects/${projectId}`
    default:
      // `cardPath` already holds the `?`, so more parameters are joined with `&`. Without a card
      // the workspace's base path is the fallback.
      return cardId ? `${cardPath(wsBase, projectId, cardId)}&panel=attention&attention=${source}` : wsBase
  }
}
