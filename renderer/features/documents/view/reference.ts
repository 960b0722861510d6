import type { Document } from '../../../api/documents.ts'
import { text } from '../../../core/i18n.ts'
import type { ContextReference } from '../../../ui/menu/reference-menu.ts'
import { resolveReferenceRoute } from '../../../ui/references/reference-route.ts'

/** What a document is and where it stands, for menus and assistants. */
export function referenceOf(document: Document, orgSlug: string, wsSlug: string): ContextReference {
  const { id, title, description, projectId, scopeId } = document
  const path = resolveReferenceRoute(`#doc:${id}`, { orgSlug, wsSlug, mentionData: { documents: [document] } })
  return {
    kind: 'document',
    id,
    name: title,
    ...(description && { summary: description }),
    ...(path && { path }),
    ...(projectId && { project: { id: projectId }, view: { id: 'documents', name: text('docSidebar.documents') } }),
    ...(scopeId && { scope: { id: scopeId } }),
  }
}
