const texts = {
  'progressStatuses.add': 'Add a status',
  'progressStatuses.custom': 'Its own',
  'progressStatuses.deleteAnywhere':
    'Columns that stand for it then take the status that fits their name or their place.',
  'progressStatuses.deleteTitle': 'Delete the status “{{name}}”?',
  'progressStatuses.deleteUsed_one':
    '1 column stands for it. It then takes the status that fits its name or its place.',
  'progressStatuses.deleteUsed_other':
    '{{count}} columns stand for it. They then take the status that fits their name or their place.',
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
  'progressStatuses.resetConfirm': 'Take the workspace’s',
  'progressStatuses.resetMessage_one':
    'The project’s only status is deleted. Its columns then stand for the statuses of the workspace.',
  'progressStatuses.resetMessage_other':
    'The {{count}} statuses of this project are deleted. Its columns then stand for those of the workspace.',
  'progressStatuses.resetTitle': 'Go back to the workspace’s statuses?',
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
