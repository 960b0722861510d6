import { lend } from '../../core/lend.ts'

export { useDocumentAbilities, type DocumentAbilities } from './abilities.ts'
export { useDoomed } from './archive/useDoomed.ts'
export { useDocumentActions, type DocumentActions } from './data/actions.ts'
export { useDocumentLibrary, type DocumentLibrary } from './data/library.ts'
export { documentEntries, documentReference, DocumentButtons } from './document-tools.tsx'
export { DropZone } from './import/DropZone.tsx'
export { DOCUMENT_IMPORT_ACCEPT } from './import/files.ts'
export type { DocumentContextInfo } from './view/props.ts'
export { isVisibleTag } from './view/tags.ts'

/** One document of a library, read and changed in place. */
export const DocumentReader = lend('documents', () => import('./view/DocumentReader.tsx'))
export const ArchivedDocumentsList = lend('documents', () => import('./archive/ArchivedDocumentsList.tsx'))
export const DocumentArchiveOrDeleteDialog = lend(
  'documents',
  () => import('./archive/DocumentArchiveOrDeleteDialog.tsx'),
)
