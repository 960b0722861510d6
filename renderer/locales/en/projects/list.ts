const texts = {
  'automation.action.moveCard': 'Move card',
  'card.bulkDeleteConfirmMessage_one': 'Its comments, files and subtasks go with it. This cannot be undone.',
  'card.bulkDeleteConfirmMessage_other':
    'The {{count}} chosen cards go with their comments, files and subtasks. This cannot be undone.',
  'card.bulkDeleteTitle': 'Delete the chosen cards?',
  'listView.archive': 'Archive',
  'listView.bulk.move': 'Move',
  'listView.bulk.progress': '{{done}} of {{total}}',
  'listView.checklist': 'Checklist',
  'listView.comments_one': '{{count}} comment',
  'listView.comments_other': '{{count}} comments',
  'listView.dropHere': 'Drop the card here',
  'listView.files_one': '{{count}} file',
  'listView.files_other': '{{count}} files',
  'listView.header.assignee': 'Assignee',
  'listView.header.dueDate': 'Due',
  'listView.header.priority': 'Priority',
  'listView.header.progress': 'Progress',
  'listView.header.status': 'Status',
  'listView.header.title': 'Title',
  'listView.header.updated': 'Updated',
  'listView.newTaskPlaceholder': 'Add a card',
  'listView.noTaskInStatus': 'No cards here',
  'listView.subtasks': 'Subtasks',
  'listView.taskCount_one': '{{count}} card',
  'listView.taskCount_other': '{{count}} cards',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
