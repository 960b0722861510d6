/*
 * Gives each list of a card its own name followed by the same orgSlug, wsSlug, projectId and
 * cardId, so that a list of one card never shares a cache entry with that of another card.
 */
import type { QueryKey } from '@tanstack/react-query'
import type { CardProject } from './card-context.ts'

export type ProjectIds = Pick<CardProject, 'orgSlug' | 'wsSlug' | 'projectId'>

/** Where the lists of a card stand in the query cache. */
export const cardKeys = ({ orgSlug, wsSlug, projectId }: ProjectIds, cardId: string) => {
  const key = (name: string): QueryKey => [name, orgSlug, wsSlug, projectId, cardId]
  return {
    attachments: key('card-attachments'),
    comments: key('card-comments'),
    documents: key('card-documents'),
    linkableDocuments: key('card-linkable-documents'),
    mediaAssets: key('card-media-assets'),
    relations: key('card-relations'),
    subtasks: key('subtasks'),
  }
}
