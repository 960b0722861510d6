const texts = {
  'documents.importFileFailed': '{{name}}: {{reason}}',
  'documents.importMoreFailures_one': '1 more file failed.',
  'documents.importMoreFailures_other': '{{count}} more files failed.',
  'documents.importReadErrorCount_one': '1 file could not be read.',
  'documents.importReadErrorCount_other': '{{count}} files could not be read.',
  'documents.importTooLargeCount_one': '1 file is too large.',
  'documents.importTooLargeCount_other': '{{count}} files are too large.',
  'documents.importTruncated': 'Only the first {{max}} files were taken.',
  'documents.importUnsupportedCount_one': '1 file is of a kind that can’t be imported.',
  'documents.importUnsupportedCount_other': '{{count}} files are of a kind that can’t be imported.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
