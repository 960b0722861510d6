import { useQuery } from '@tanstack/react-query'
import { getDocumentProperties } from '../../../api/documents.ts'

export const propertiesKey = (orgSlug: string, wsSlug: string, documentId: string) => [
  'document-properties',
  orgSlug,
  wsSlug,
  documentId,
]

/** With whom a document is shared, and the cards that use it. */
export const useDocumentProperties = (orgSlug: string, wsSlug: string, documentId: string) =>
  useQuery({
    queryKey: propertiesKey(orgSlug, wsSlug, documentId),
    queryFn: () => getDocumentProperties(orgSlug, wsSlug, documentId),
  })
