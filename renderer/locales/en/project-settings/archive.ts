const texts = {
  'archivedCards.archivedBadge': 'Archived',
  'archivedCards.attachments': 'Attachments',
  'archivedCards.checklist': 'Checklist',
  'archivedCards.comments': 'Comments',
  'archivedCards.createdAt': 'Created',
  'archivedCards.customFields': 'Custom fields',
  'archivedCards.dates': 'Dates',
  'archivedCards.description': 'Description',
  'archivedCards.emptyDescription': 'Cards that you archive wait here, with everything in them.',
  'archivedCards.emptyTitle': 'Nothing is archived',
  'archivedCards.labels': 'Labels',
  'archivedCards.loadError': 'The archived cards could not be loaded.',
  'archivedCards.loadMore': 'Load more',
  'archivedCards.noDescription': 'No description',
  'archivedCards.noSearchResults': 'No archived card matches',
  'archivedCards.noStatus': 'Not on this board',
  'archivedCards.openDetails': 'Open “{{title}}”',
  'archivedCards.restore': 'Restore',
  'archivedCards.restoreError': 'The card could not be restored.',
  'archivedCards.restorePlacementWarning': 'The card found no place on the board and stays archived.',
  'archivedCards.restored': '“{{title}}” is back.',
  'archivedCards.restoredSubtask': '“{{title}}” is a subtask of its card again.',
  'archivedCards.searchPlaceholder': 'Search archived cards',
  'archivedCards.subtask': 'Subtask',
  'archivedCards.total_one': '{{count}} card',
  'archivedCards.total_other': '{{count}} cards',
  'archivedCards.updated': 'Changed {{date}}',
  'archivedCards.updatedAt': 'Changed',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
