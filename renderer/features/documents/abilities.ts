import type { Document } from '../../api/documents.ts'
import { useOptionalPermissions } from '../../contexts/permissions.ts'

type Item = Pick<Document, 'effectiveRole'>

export interface DocumentAbilities {
  create: boolean
  summarize: boolean
  archive(item: Item): boolean
  /** For good. */
  remove(item: Item): boolean
}

const isManaged = ({ effectiveRole }: Item) => effectiveRole === undefined || effectiveRole === 'manager'

/** What the person may do with documents of the workspace. */
export function useDocumentAbilities(): DocumentAbilities {
  const { can } = useOptionalPermissions()
  return {
    create: can('document.create'),
    summarize: can('ai.use'),
    archive: (item) => can('document.archive') && isManaged(item),
    remove: (item) => can('document.delete') && isManaged(item),
  }
}
