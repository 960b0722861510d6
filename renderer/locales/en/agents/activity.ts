const texts = {
  'aiActivity.action.cancel': 'Stop',
  'aiActivity.cancelConfirm.keep': 'Let it continue',
  'aiActivity.cancelConfirm.message': '“{{title}}” stops where it is. What it has done stays.',
  'aiActivity.cancelConfirm.title': 'Stop this mission?',
  'aiActivity.empty.filtered.awaitingApproval': 'Nothing waits for an approval',
  'aiActivity.empty.filtered.cancelled': 'No mission was stopped',
  'aiActivity.empty.filtered.completed': 'No mission is done yet',
  'aiActivity.empty.filtered.failed': 'No mission has failed',
  'aiActivity.empty.filtered.queued': 'No mission waits for its turn',
  'aiActivity.empty.filtered.running': 'No agent is working right now',
  'aiActivity.empty.hint': 'Assign a card to an agent: its work shows up here.',
  'aiActivity.empty.noMissions': 'No missions yet',
  'aiActivity.empty.showAll': 'Show all',
  'aiActivity.error.cancelFailed': 'The mission could not be stopped.',
  'aiActivity.filter.all': 'All',
  'aiActivity.filter.label': 'Which missions are shown',
  'aiActivity.filter.pending': 'To approve',
  'aiActivity.loadingEvents': 'Loading the events…',
  'aiActivity.missionCount_one': '{{count}} mission',
  'aiActivity.missionCount_other': '{{count}} missions',
  'aiActivity.noAccess': 'You need the right to use AI to see what agents do here.',
  'aiActivity.notification.missionCancelled': 'Mission stopped',
  'aiActivity.notification.proposalApproved': 'Approved: the agent continues',
  'aiActivity.notification.proposalDecided': 'This has already been settled.',
  'aiActivity.notification.proposalRejected': 'Rejected',
  'aiActivity.runningCount_one': '{{count}} running',
  'aiActivity.runningCount_other': '{{count}} running',
  'aiActivity.taskCount_one': '{{count}} AI task',
  'aiActivity.taskCount_other': '{{count}} AI tasks',
  'aiActivity.toolCalls': 'Tool calls',
  'aiActivity.unknownCard': 'Mission without a card',
  'aiActivity.unknownProject': 'No project',
  'aiActivity.unlinkedProposalsDetail': 'Their missions are not in the list below.',
  'aiActivity.unlinkedProposalsTitle': 'Agents ask for your approval',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
