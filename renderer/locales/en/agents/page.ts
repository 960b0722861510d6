const texts = {
  'agent.action.addSkill': 'Add a skill',
  'agent.action.archive': 'Archive',
  'agent.action.backToAgents': 'All agents',
  'agent.action.pause': 'Pause',
  'agent.action.reactivate': 'Reactivate',
  'agent.confirm.archiveLabel': 'Archive the agent',
  'agent.confirm.archiveMessage': '{{name}} leaves the team and takes no more missions. What it has done stays.',
  'agent.confirm.archiveTitle': 'Archive this agent?',
  'agent.error.archiveFailed': 'The agent could not be archived.',
  'agent.error.loadFailed': 'The agent could not be loaded',
  'agent.error.nameRequired': 'An agent needs a name.',
  'agent.error.notFound': 'This agent is no longer in the workspace',
  'agent.error.pauseFailed': 'The agent could not be changed.',
  'agent.error.updateFailed': 'The changes could not be saved.',
  'agent.hint.archive': 'Leaves the team; its work stays.',
  'agent.hint.noRules': 'It has no rules.',
  'agent.hint.noSkills': 'It has no skills.',
  'agent.hint.pause': 'Takes no missions until you reactivate it.',
  'agent.hint.reactivate': 'Takes missions again.',
  'agent.hint.regenToken': 'The current one stops working.',
  'agent.notification.archived': 'Agent archived',
  'agent.notification.paused': 'Agent paused',
  'agent.notification.reactivated': 'Agent reactivated',
  'agent.notification.reactivatedRegenToken': 'Agent reactivated. If its tool can’t connect, issue a new token.',
  'agent.placeholder.description': 'What it is there for',
  'agent.placeholder.name': 'Name of the agent',
  'agent.placeholder.skill': 'clean-code',
  'agent.section.actions': 'Actions',
  'agent.status.active': 'Active',
  'agent.status.disabled': 'Switched off',
  'agent.status.paused': 'Paused',
  'agent.tab.configuration': 'Configuration',
  'agent.tab.label': 'What is shown of the agent',
  'agent.tab.runs': 'Runs',
  'team.create.removeRule': 'Remove rule {{index}}',
  'team.create.removeSkill': 'Remove skill {{index}}',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
