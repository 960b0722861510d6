const texts = {
  'agent.action.running': 'Running',
  'agent.inQueue': 'Queued',
  'card.dates': 'Dates',
  'card.deleteConfirmMessage': 'Its comments, files and subtasks go with it. This cannot be undone.',
  'card.deleteTitle': 'Delete this card?',
  'card.fieldValue': '{{name}}: {{value}}',
  'card.planning.dueSoonWithDue': 'Due {{date}}',
  'card.planning.dueWithDate': 'Due {{date}}',
  'card.planning.overdueWithDue': 'Overdue since {{date}}',
  'card.planning.startWithDate': 'From {{date}}',
  'contextMenu.duplicateCard': 'Duplicate card',
  'contextMenu.openCard': 'Open card',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
