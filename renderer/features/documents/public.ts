import { lend } from '../../core/lend.ts'

export { useDocumentAbilities, type DocumentAbilities } from './abilities.ts'
export { DOCUMENT_IMPORT_ACCEPT, readImportFiles } from './import/files.ts'
export { importSummaryMessage, runDocumentImport } from './import/run.ts'
export type { DocumentContextInfo } from './view/props.ts'
export { isVisibleTag } from './view/tags.ts'

/** One document, read and changed in place. Whoever shows it owns the list of documents and sends every change. */
export const DocumentView = lend('documents', () => import('./view/DocumentView.tsx'))
export const ArchivedDocumentsList = lend('documents', () => import('./archive/ArchivedDocumentsList.tsx'))
export const DocumentArchiveOrDeleteDialog = lend(
  'documents',
  () => import('./archive/DocumentArchiveOrDeleteDialog.tsx'),
)
