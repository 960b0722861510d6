const texts = {
  'agent.action.running': 'Running',
  'agent.inQueue': 'Queued',
  'card.dates': 'Dates',
  'card.deleteConfirmMessage': 'Its comments, files and subtasks go with it. This cannot be undone.',
  'card.deleteTitle': 'Delete this card?',
  'card.planning.dueSoonWithDue': 'Due {{date}}',
  'card.planning.dueWithDate': 'Due {{date}}',
  'card.planning.overdueWithDue': 'Overdue since {{date}}',
  'card.planning.startWithDate': 'From {{date}}',
  'contextMenu.duplicateCard': 'Duplicate card',
  'contextMenu.openCard': 'Open card',
  'dashboard.needsAttention': 'Needs attention',
  'pipelines.testRun.approvalPendingCount_one': '1 approval to give',
  'pipelines.testRun.approvalPendingCount_other': '{{count}} approvals to give',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
