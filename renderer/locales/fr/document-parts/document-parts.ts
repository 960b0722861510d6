import type en from '../../en/document-parts/document-parts.ts'

const texts: Record<keyof typeof en, string> = {
  'docView.approve': 'Approuver',
  'documents.reviewFailed': 'La relecture n’a pas pu être enregistrée.',
}
export default texts
