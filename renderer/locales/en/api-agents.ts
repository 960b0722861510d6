const texts = {
  'api.agents.approveProposalFailed': 'The proposal could not be approved.',
  'api.agents.archiveError': 'The agent could not be archived.',
  'api.agents.cancelMissionError': 'The mission could not be stopped.',
  'api.agents.claimDesktopCommandError': 'This computer could not take on the command.',
  'api.agents.completeDesktopCommandError': 'The result of the command could not be sent.',
  'api.agents.createDesktopCommandError': 'The command could not be sent to the computer.',
  'api.agents.createError': 'The agent could not be created.',
  'api.agents.failDesktopCommandError': 'The failure of the command could not be reported.',
  'api.agents.fetchArchivedError': 'The archived agents could not be loaded.',
  'api.agents.fetchDesktopCommandsError': 'The commands for this computer could not be loaded.',
  'api.agents.fetchError': 'The agents could not be loaded.',
  'api.agents.fetchHistoryFailed': 'The history could not be loaded.',
  'api.agents.fetchLocalModelsError': 'The local models could not be loaded.',
  'api.agents.fetchMemoriesFailed': 'The agent’s memories could not be loaded.',
  'api.agents.fetchMissionDetailError': 'The mission’s details could not be loaded.',
  'api.agents.fetchMissionsError': 'The missions could not be loaded.',
  'api.agents.fetchStatsFailed': 'The statistics could not be loaded.',
  'api.agents.fetchTemplatesError': 'The templates could not be loaded.',
  'api.agents.fetchToolsError': 'The tools could not be loaded.',
  'api.agents.guidanceError': 'Your message could not be sent to the agent.',
  'api.agents.launchRunFailed': 'The run could not be started.',
  'api.agents.loadProposalsFailed': 'The proposals could not be loaded.',
  'api.agents.proposalNotDone': 'Approved, but the agent could not do it. Something may have changed since it asked.',
  'api.agents.regenerateTokenError': 'A new token could not be created.',
  'api.agents.rejectProposalFailed': 'The proposal could not be rejected.',
  'api.agents.updateError': 'The agent could not be changed.',
  'api.agents.upsertMemoryFailed': 'The memory could not be saved.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
