const texts = {
  'agent.section.aiConfig': 'AI configuration',
  'agent.section.roleAutonomy': 'Role and autonomy',
  'team.agents.system': 'System',
  'team.detail.config.pollingEnabled': 'Looks for work by itself',
  'team.detail.config.pollingEnabledHint': 'Takes up open cards without being asked. Only agents in the cloud can.',
  'team.detail.cost': 'Cost this month',
  'team.detail.descriptionPlaceholder': 'What the agent is for',
  'team.detail.health': 'Health',
  'team.detail.healthStatus.critical': 'Critical',
  'team.detail.healthStatus.healthy': 'Good',
  'team.detail.healthStatus.warning': 'To watch',
  'team.detail.missions': 'Missions',
  'team.detail.noHistory': 'No mission is over yet',
  'team.detail.noMissions': 'No missions yet.',
  'team.detail.pagination': '{{current}} of {{total}}',
  'team.detail.recentMissions': 'Recent missions',
  'team.detail.successRate': 'Success rate',
  'team.detail.tabs.config': 'Configuration',
  'team.detail.tabs.history': 'History',
  'team.detail.tabs.label': 'Agent',
  'team.detail.tabs.memory': 'Memory',
  'team.detail.tabs.overview': 'Overview',
  'team.detail.viewAllMissions': 'See all',
  'team.history.awaiting_approval': 'Needs an approval',
  'team.history.budget_exhausted': 'Steps used up',
  'team.history.cancelled': 'Stopped',
  'team.history.completed': 'Done',
  'team.history.failed': 'Failed',
  'team.history.openPicture': 'Open {{name}}',
  'team.history.queued': 'Queued',
  'team.history.running': 'Running',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
