import type en from '../../en/documents/import.ts'

const texts: Record<keyof typeof en, string> = {
  'documents.importFileFailed': '{{name}} : {{reason}}',
  'documents.importMoreFailures_one': '{{count}} autre fichier a échoué.',
  'documents.importMoreFailures_other': '{{count}} autres fichiers ont échoué.',
  'documents.importReadErrorCount_one': '{{count}} fichier n’a pas pu être lu.',
  'documents.importReadErrorCount_other': '{{count}} fichiers n’ont pas pu être lus.',
  'documents.importTooLargeCount_one': '{{count}} fichier est trop volumineux.',
  'documents.importTooLargeCount_other': '{{count}} fichiers sont trop volumineux.',
  'documents.importTruncated': 'Seuls les {{max}} premiers fichiers ont été pris.',
  'documents.importUnsupportedCount_one': '{{count}} fichier est d’un type qui ne s’importe pas.',
  'documents.importUnsupportedCount_other': '{{count}} fichiers sont d’un type qui ne s’importe pas.',
}
export default texts
