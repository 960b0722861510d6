const texts = {
  'api.attachments.defaultFilename': 'attachment',
  'api.attachments.deleteError': 'The attachment could not be deleted.',
  'api.attachments.downloadError': 'The file could not be downloaded.',
  'api.attachments.fetchError': 'The attachments could not be loaded.',
  'api.attachments.uploadError': 'The file could not be added.',
  'api.cardRelations.createError': 'The relation could not be created.',
  'api.cardRelations.deleteError': 'The relation could not be deleted.',
  'api.cardRelations.fetchError': 'The relations could not be loaded.',
  'api.cards.activityError': 'The activity could not be loaded.',
  'api.cards.createError': 'The card could not be created.',
  'api.cards.createSubtaskError': 'The subtask could not be created.',
  'api.cards.createTaskError': 'The card could not be created.',
  'api.cards.deleteError': 'The card could not be deleted.',
  'api.cards.deleteSubtaskError': 'The subtask could not be deleted.',
  'api.cards.fetchError': 'The cards could not be loaded.',
  'api.cards.fetchSubtasksError': 'The subtasks could not be loaded.',
  'api.cards.structureContextPreviewError': 'The context documents could not be checked.',
  'api.cards.structureError': 'The structure could not be generated.',
  'api.cards.structureRefineError': 'The card could not be refined.',
  'api.cards.updateError': 'The card could not be changed.',
  'api.comments.createError': 'The comment could not be added.',
  'api.comments.deleteError': 'The comment could not be deleted.',
  'api.comments.fetchError': 'The comments could not be loaded.',
  'api.comments.reactionError': 'The reaction could not be changed.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
