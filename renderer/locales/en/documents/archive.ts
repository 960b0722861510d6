const texts = {
  'documents.archive.archivedOn': 'Archived on {{date}}',
  'documents.archive.deleteAria': 'Delete “{{title}}” for good',
  'documents.archive.deleteMessage': '“{{title}}” goes for good, for everybody. This cannot be undone.',
  'documents.archive.description': 'What was put aside. Restore it to find it where it was.',
  'documents.archive.empty': 'Nothing is archived',
  'documents.archive.emptyDescription': 'Documents that you archive wait here until somebody needs them again.',
  'documents.archive.loadError': 'The archive could not be loaded.',
  'documents.archive.restore': 'Restore',
  'documents.archive.title': 'Archive',
  'documents.deleteDocumentMessage': 'Archived, “{{title}}” can be restored at any time. Deleted for good, it can’t.',
  'documents.deleteDocumentTitle': 'Delete this document?',
  'documents.deleteError': 'The document could not be deleted.',
  'documents.deletePermanently': 'Delete for good',
  'documents.unarchiveError': 'The document could not be restored.',
  'documents.unarchiveFolderError': 'The folder could not be restored.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
