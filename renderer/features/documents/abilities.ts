/*
 * Combines workspace permissions with the person's role on a single document. Abilities that need
 * no document are plain booleans, while the others are functions to be called with the item.
 */
import type { Document } from '../../api/documents.ts'
import { useOptionalPermissions } from '../../contexts/permissions.ts'
import { canReviewDocument, isDocumentReviewPending } from '../../ui/document-parts/review.ts'

type Item = Pick<Document, 'effectiveRole'>

/**
 * A document that carries no role counts as managed, so the workspace permission alone decides
 * then.
 */
const isManaged = ({ effectiveRole }: Item) => effectiveRole === undefined || effectiveRole === 'manager'

/** What the person may do with documents of the workspace. */
export function useDocumentAbilities() {
  const { can } = useOptionalPermissions()
  const edit = (item: Item) => can('document.update') && canReviewDocument(item)
  return {
    create: can('document.create'),
    summarize: can('ai.use'),
    refreshBrief: can('project.update'),
    share: can('document.share'),
    edit,
    /** Where somebody still has to. */
    approve: (item: Pick<Document, 'effectiveRole' | 'reviewStatus'>) =>
      edit(item) && isDocumentReviewPending(item.reviewStatus),
    // Both conditions must hold: the permission without the manager role isn't enough, nor the
    // reverse.
    archive: (item: Item) => can('document.archive') && isManaged(item),
    /** For good. */
    remove: (item: Item) => can('document.delete') && isManaged(item),
  }
}
export type DocumentAbilities = ReturnType<typeof useDocumentAbilities>
