/*
 * Reads and changes what is recorded on one card: the blockers and questions raised on it, and a
 * timeline of mixed events. The calls build a workspace address and hand it, with the text key for
 * a failure, to the shared callers. Attentions come as one list, the timeline in pages: the
 * nextCursor of a page goes back in as the cursor of the next call.
 */
import { callJson, callList, workspaceApiPath, query } from './client.ts'
import { filling } from './plain-parts.ts'

/** A blocker or a question that an agent raised on a card. */
export interface CardAttention {
  id: string
  kind: 'blocker' | 'question'
  code?: string
  title: string
  details: string
  proposedAnswers: string[]
  status: 'open' | 'resolved' | 'dismissed'
  /** The human answer. */
  resolutionText: string | null
  lastMissionRunId: string | null
  originMissionRunId: string | null
  createdAt: string
}

/**
 * Only a resolution carries a text, and it has to be stated even when there is none: { status:
 * 'resolved', resolutionText: null }. The update is sent as the body unchanged.
 */
export type CardAttentionUpdate =
  | { status: 'resolved'; resolutionText: string | null }
  | { status: 'dismissed' }
  | { status: 'open' }

export interface CardActivityItem {
  id: string
  kind: 'comment' | 'card_event' | 'mission' | 'pipeline_run' | 'attention' | 'history'
  occurredAt: string
  payload: Record<string, unknown>
}

export interface CardActivityPage {
  items: CardActivityItem[]
  /** Null after the last page. */
  nextCursor: string | null
  /** What can be done about the card's mission. */
  missionActionState: 'none' | 'live' | 'blocked' | 'continue' | 'replay' | 'resolve_then_replay' | 'run'
}

export const listCardAttentions = (orgSlug: string, wsSlug: string, projectId: string, cardId: string) =>
  callList<CardAttention>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/attentions`,
    'api.cards.fetchError',
    { plain: { title: '', details: '', proposedAnswers: [] } },
  )

export const updateCardAttention = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  attentionId: string,
  update: CardAttentionUpdate,
) =>
  callJson<CardAttention>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/attentions/${attentionId}`,
    'api.cards.updateError',
    { json: update },
  )

const fillItem = filling<CardActivityItem>({ payload: {} })

export const listCardActivity = async (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  { cursor, limit }: { cursor?: string | null; limit?: number } = {},
) => {
  const page = await callJson<CardActivityPage>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/activity` + query({ cursor, limit }),
    'api.cards.activityError',
    { lists: ['items'] },
  )
  // Fills the items in place, so the page returned below holds the same objects, with an empty
  // payload where none came.
  page.items.forEach(fillItem)
  return page
}
