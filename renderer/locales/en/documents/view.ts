const texts = {
  'cardModal.summaryError': 'The summary could not be written. Try again.',
  'cardModal.summaryInsufficient': 'There is too little text to sum up.',
  'cardModal.summaryTitle': 'Summary',
  'cardModal.summaryTooltip': 'Sum it up with AI',
  'docProperties.title': 'Properties',
  'docView.addTag': 'Add a tag',
  'docView.changeTypeMenuAria': 'Type: {{type}}',
  'docView.clickToEditTitle': 'Rename',
  'docView.conflict.body': 'Nothing of yours is saved until you choose. The version that you don’t choose is replaced.',
  'docView.conflict.title': 'Somebody has saved another version of this document',
  'docView.documentTitle': 'Title of the document',
  'docView.edit': 'Edit',
  'docView.editorPlaceholder': 'Write, or type “/” for blocks…',
  'docView.lastUpdated': 'Changed {{time}}',
  'docView.leftGone': '“{{title}}” was deleted while you were writing. Copy your text before you close this.',
  'docView.leftUnsaved': 'Your last changes to “{{title}}” are not saved yet. Open it again to continue.',
  'docView.locationNav': 'Location',
  'docView.preview': 'Done',
  'docView.removeTag': 'Remove the tag {{tag}}',
  'docView.startWriting': 'Start writing',
  'docView.typeMenu': 'Type of the document',
  'documents.sourceAiNotReadable': 'Agents can’t read the text of this file.',
  'documents.sourceAiReadable': 'Agents can read the text of this file.',
  'documents.sourceConversionError': 'This file could not be converted, so there is no preview.',
  'documents.sourceDownloadFallback': 'You can still download it.',
  'documents.sourceEncrypted': 'This file is protected by a password. Download it to open it.',
  'documents.sourceExtracting': 'Reading the text of the file…',
  'documents.sourcePreviewLoading': 'Loading the file…',
  'documents.updateFailed': 'The change could not be saved.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
