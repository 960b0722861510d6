import type { CardDocumentsByLevel, Document } from '../../../api/documents.ts'
import { includesWords } from '../../../core/names.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { Hue } from '../../../ui/format/hues.ts'

interface DocumentLevel {
  key: keyof CardDocumentsByLevel
  label: TextKey
  hue: Hue
}

export const DIRECT_DOCUMENT_LEVEL: DocumentLevel = { key: 'direct', label: 'cardDocuments.levelDirect', hue: 'blue' }
/** What a card sees without a link, from near to far. */
export const INHERITED_DOCUMENT_LEVELS: readonly DocumentLevel[] = [
  { key: 'scope', label: 'cardDocuments.levelScope', hue: 'violet' },
  { key: 'project', label: 'cardDocuments.levelProject', hue: 'cyan' },
  { key: 'workspace', label: 'cardDocuments.levelWorkspace', hue: 'slate' },
  { key: 'organization', label: 'cardDocuments.levelOrganization', hue: 'amber' },
]

/** Where a document that a card sees opens. */
export function cardDocumentHref(
  orgSlug: string,
  wsSlug: string,
  { id, contextType, projectId }: Pick<Document, 'id' | 'contextType' | 'projectId'>,
): string {
  const workspace = `/o/${orgSlug}/w/${wsSlug}`
  const document = encodeURIComponent(id)
  return contextType === 'project' && projectId
    ? `${workspace}/projects/${projectId}?view=documents&document=${document}`
    : `${workspace}/knowledge?document=${document}`
}

/** The documents whose title, or one of whose tags, has the searched words. */
export function findDocuments(documents: readonly Document[], search: string): readonly Document[] {
  if (!search.trim()) return documents
  const words = search.toLowerCase()
  return documents.filter(({ title, tags }) => [title, ...(tags ?? [])].some((text) => includesWords(text, words)))
}
