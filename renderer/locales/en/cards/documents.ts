const texts = {
  'cardDocuments.levelDirect': 'On this card',
  'cardDocuments.levelOrganization': 'Organization',
  'cardDocuments.levelProject': 'Project',
  'cardDocuments.levelScope': 'Board',
  'cardDocuments.levelWorkspace': 'Workspace',
  'cardDocuments.linkDocument': 'Link documents',
  'cardDocuments.loadingDocuments': 'Loading the documents…',
  'cardDocuments.openDocument': 'Open the document',
  'cardDocuments.projectLibrary': 'Documents around this card',
  'cardDocuments.statusApproved': 'Approved',
  'cardDocuments.statusChanges': 'Changes requested',
  'cardDocuments.statusPending': 'To review',
  'cardDocuments.unlink': 'Unlink “{{title}}”',
  'cardDocuments.unlinkFailed': 'The document could not be unlinked.',
  'cardDocuments.unlinked': 'The document is no longer linked.',
  'documentPicker.linkFailed': 'The documents could not all be linked.',
  'documentPicker.linkSelected': 'Link',
  'documentPicker.linked': 'The document is linked.',
  'documentPicker.linkedCount_one': '{{count}} document is linked.',
  'documentPicker.linkedCount_other': '{{count}} documents are linked.',
  'documentPicker.loadFailed': 'The documents could not be loaded.',
  'documentPicker.noDocsAvailable': 'There is no other document to link.',
  'documentPicker.noMatch': 'No document matches.',
  'documentPicker.searchPlaceholder': 'Search titles and tags',
  'documentPicker.selectDocument': 'Choose “{{title}}”',
  'documentPicker.selectHint': 'Choose one or more documents',
  'documentPicker.selectedCount_one': '{{count}} chosen',
  'documentPicker.selectedCount_other': '{{count}} chosen',
  'documentPicker.title': 'Link documents',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
