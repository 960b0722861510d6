const texts = {
  'api.documents.archiveError': 'The document could not be archived.',
  'api.documents.createError': 'The document could not be created.',
  'api.documents.deleteError': 'The document could not be deleted.',
  'api.documents.fetchArchivedError': 'The archived documents could not be loaded.',
  'api.documents.fetchCardDocsError': 'The card’s documents could not be loaded.',
  'api.documents.fetchError': 'The documents could not be loaded.',
  'api.documents.fetchProjectError': 'The project’s documents could not be loaded.',
  'api.documents.importFileError': 'This file could not be imported.',
  'api.documents.linkError': 'The document could not be linked.',
  'api.documents.reviewError': 'The review could not be saved.',
  'api.documents.summaryError': 'The document could not be summarized.',
  'api.documents.unarchiveError': 'The document could not be restored.',
  'api.documents.unarchiveFolderError': 'The folder could not be restored.',
  'api.documents.unlinkError': 'The document could not be unlinked.',
  'api.documents.updateError': 'The document could not be saved.',
  'api.mediaAssets.defaultFilename': 'image',
  'api.mediaAssets.deleteError': 'The image could not be deleted.',
  'api.mediaAssets.downloadError': 'The image could not be downloaded.',
  'api.mediaAssets.fetchError': 'The images could not be loaded.',
  'api.mediaAssets.updateError': 'The image could not be changed.',
  'api.mediaAssets.uploadError': 'The image could not be uploaded.',
  'api.meetings.fetchError': 'The meeting could not be loaded.',
  'api.meetings.finalizeError': 'The meeting could not be saved.',
  'api.meetings.liveTranscriptionError': 'The recording could not be transcribed.',
  'api.meetings.reportError': 'The report could not be written.',
  'api.meetings.updateSpeakersError': 'The names of the speakers could not be saved.',
  'documents.sourceExtractError': 'The text of this file could not be read.',
  'documents.sourcePreviewLoadError': 'The file could not be loaded.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
