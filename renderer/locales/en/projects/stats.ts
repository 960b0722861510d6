const texts = {
  'board.defaultColumns.done': 'Done',
  'stats.activeCards': 'Active cards',
  'stats.cardCount_one': '{{count}} card',
  'stats.cardCount_other': '{{count}} cards',
  'stats.cardsDueSoon_one': '{{count}} card is due within a week',
  'stats.cardsDueSoon_other': '{{count}} cards are due within a week',
  'stats.cardsOverdue_one': '{{count}} card is overdue',
  'stats.cardsOverdue_other': '{{count}} cards are overdue',
  'stats.cardsWithDueDate': 'Cards with a due date',
  'stats.checklistProgress': 'Checklist items done',
  'stats.distributionByPriority': 'Cards by priority',
  'stats.distributionByStatus': 'Cards by column',
  'stats.dueDateAndChecklist': 'Due dates and checklists',
  'stats.high': 'High',
  'stats.low': 'Low',
  'stats.medium': 'Medium',
  'stats.noCards': 'No cards yet',
  'stats.overdue': 'Overdue',
  'stats.unassigned': 'Nobody yet',
  'stats.undefined': 'Without priority',
  'stats.updatedThisWeek': 'Changed this week',
  'stats.workloadByMember': 'Cards by person',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
