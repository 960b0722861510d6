const texts = {
  'orchestration.assignmentLocksRemoved_one': '{{count}} card is no longer locked: its assignee doesn’t take part.',
  'orchestration.assignmentLocksRemoved_other':
    '{{count}} cards are no longer locked: their assignees don’t take part.',
  'orchestration.authorizeMember': '{{name}} gets cards',
  'orchestration.chooseOrchestrator': 'Agent that drives the cards',
  'orchestration.concurrency': 'Cards at the same time',
  'orchestration.concurrencyInvalid': 'Enter a whole number from 1 up.',
  'orchestration.concurrencyLimitError_one': 'Not more than {{count}} card at the same time.',
  'orchestration.concurrencyLimitError_other': 'Not more than {{count}} cards at the same time.',
  'orchestration.concurrencyLimit_one': '{{count}} at most',
  'orchestration.concurrencyLimit_other': '{{count}} at most',
  'orchestration.criteriaPlaceholder': 'One criterion per line',
  'orchestration.criteriaRequired': 'Name at least one criterion.',
  'orchestration.emptyTeam': 'Nobody belongs to this project yet.',
  'orchestration.governance': 'Rules for single cards',
  'orchestration.governanceDescription':
    'A locked card stays with its assignees. A milestone is done once a person accepts it.',
  'orchestration.governanceSummary': '{{assignments}}, {{milestones}}',
  'orchestration.humanMilestoneCount_one': '{{count}} milestone',
  'orchestration.humanMilestoneCount_other': '{{count}} milestones',
  'orchestration.increaseConcurrency': 'One card more',
  'orchestration.localRunnerHelp': 'A computer with this agent’s coding app has to stay on during the run.',
  'orchestration.lockAssignment': 'Locked',
  'orchestration.lockCard': 'Locked: {{title}}',
  'orchestration.lockUnavailablePilot': 'Can’t be locked: it belongs to the pilot',
  'orchestration.lockUnavailableTeam': 'Can’t be locked: an assignee doesn’t take part',
  'orchestration.lockUnavailableUnassigned': 'Can’t be locked: nobody is assigned',
  'orchestration.lockedAssignmentCount_one': '{{count}} locked card',
  'orchestration.lockedAssignmentCount_other': '{{count}} locked cards',
  'orchestration.mandate': 'Mandate',
  'orchestration.mcpRunnerHelp': 'The run waits until the tool of this agent connects.',
  'orchestration.milestoneCard': 'Milestone: {{title}}',
  'orchestration.mode.cloud': 'Works in the cloud',
  'orchestration.mode.local': 'Works on a computer',
  'orchestration.mode.mcp': 'Works through its own tool',
  'orchestration.noOrchestrator': 'No agent of this project can be the pilot. Add one to the project first.',
  'orchestration.objectiveRequired': 'Say what the run has to reach.',
  'orchestration.pilotRequired': 'Choose a pilot.',
  'orchestration.reduceConcurrency': 'One card less',
  'orchestration.searchOrchestrator': 'Search agents',
  'orchestration.team': 'Team',
  'orchestration.teamDescription': 'Only those chosen get cards.',
  'orchestration.unavailable': 'Not available',
  'orchestration.unavailableHelp': 'This agent doesn’t take work at the moment.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
