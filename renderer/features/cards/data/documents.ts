/*
 * Reads the documents that a card can see, grouped by level, and keeps them current while the hook
 * is mounted. The query, the live list and the event listener meet in one cache entry, the one
 * under the card's key. A reviewed document that comes with a window event is merged into that
 * entry, while missed news makes the list refresh.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import {
  DOCUMENT_REVIEWED_EVENT,
  listCardDocuments,
  type CardDocumentsByLevel,
  type Document,
} from '../../../api/documents.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { CardDocumentsState, CardProject } from './card-context.ts'
import { cardKeys } from './card-keys.ts'
import { useMissed } from './missed.ts'

/**
 * Matches by id in whatever level holds the document, and spreads the news over the known record,
 * so fields that the news lacks stay. An id that no level holds changes nothing.
 */
const withDocument =
  (document: Document) =>
  (levels: CardDocumentsByLevel): CardDocumentsByLevel =>
    Object.fromEntries(
      Object.entries(levels).map(([level, all]) => [
        level,
        all.map((known) => (known.id === document.id ? { ...known, ...document } : known)),
      ]),
    ) as CardDocumentsByLevel

/** The documents that a card sees, from its own to those of the organization. */
export function useCardDocuments(project: CardProject, cardId: string): CardDocumentsState {
  const { orgSlug, wsSlug, projectId } = project
  const queryKey = cardKeys(project, cardId).documents
  const { data, isLoading, error } = useQuery({
    queryKey,
    queryFn: () => listCardDocuments(orgSlug, wsSlug, projectId, cardId),
  })
  const documents = useLiveList<CardDocumentsByLevel>(queryKey)
  useMissed(documents.refresh)
  const hear = useEffectEvent(({ detail }: WindowEventMap['quillon:document-reviewed']) => {
    documents.change(withDocument(detail.document))
  })
  useEffect(() => {
    const listening = new AbortController()
    // The controller itself serves as the options: addEventListener takes its `signal`, so abort()
    // removes the listener.
    addEventListener(DOCUMENT_REVIEWED_EVENT, (event) => hear(event), listening)
    return () => listening.abort()
  }, [])
  return {
    byLevel: data ?? null,
    isLoading,
    error: error && safeErrorMessage(error, text('api.documents.fetchCardDocsError')),
    reload: documents.reload,
  }
}
