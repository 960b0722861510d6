/*
 * Lists, creates and deletes the links between cards. Links are read for one card or for a whole
 * project, with the same shape and the same failure text. A new link is created under a card, but
 * deleted by its own id under the project, so a caller needs no card to remove it.
 */
import { call, callJson, callList, workspaceApiPath } from './client.ts'

export type CardRelationType = 'blocks' | 'blocked_by' | 'related_to' | 'duplicates' | 'parent_of'

export interface CardRelation {
  id: string
  fromCardId: string
  toCardId: string
  fromCardTitle: string
  toCardTitle: string
  type: CardRelationType
}

/** Relations in both directions. */
export const listCardRelations = (orgSlug: string, wsSlug: string, projectId: string, cardId: string) =>
  callList<CardRelation>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/relations`,
    'api.cardRelations.fetchError',
  )

export const listProjectRelations = (orgSlug: string, wsSlug: string, projectId: string) =>
  callList<CardRelation>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/relations`,
    'api.cardRelations.fetchError',
  )

/**
 * The body names only the other card and the type; the first card is in the address. From card c,
 * { toCardId: 'd', type: 'blocks' } links c to d.
 */
export const createCardRelation = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  relation: { toCardId: string; type: CardRelationType },
) =>
  callJson<CardRelation>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/relations`,
    'api.cardRelations.createError',
    { json: relation },
  )

export const deleteCardRelation = (orgSlug: string, wsSlug: string, projectId: string, relationId: string) =>
  call(
    'DELETE',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/relations/${relationId}`,
    'api.cardRelations.deleteError',
  )
