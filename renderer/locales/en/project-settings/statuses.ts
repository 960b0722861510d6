const texts = {
  'progressStatuses.add': 'Add a status',
  'progressStatuses.colorSwatch': 'Use this colour',
  'progressStatuses.custom': 'Its own',
  'progressStatuses.error': 'The progress statuses could not be saved.',
  'progressStatuses.final': 'Final',
  'progressStatuses.inherited': 'From the workspace',
  'progressStatuses.name': 'Name',
  'progressStatuses.newStatus': 'New status',
  'progressStatuses.notSaved': 'Not saved yet',
  'progressStatuses.progress': 'Percentage',
  'progressStatuses.projectTitle': 'Progress statuses',
  'progressStatuses.readOnly': 'Only administrators of the workspace can change these statuses.',
  'progressStatuses.readOnlyProject': 'Only the owners of the project can change these statuses.',
  'progressStatuses.reset': 'Back to the workspace’s',
  'progressStatuses.saved': 'Saved',
  'progressStatuses.statusNamePlaceholder': 'Name of the status',
  'progressStatuses.subtitle': 'Every column stands for one of these statuses, which says how far its cards are.',
  'progressStatuses.workspaceTitle': 'Progress of cards',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
