const texts = {
  'api.pilotage.actionFailed': 'That did not work.',
  'api.pilotage.addAssigneeFailed': 'The person could not be added to the mission.',
  'api.pilotage.createDecisionFailed': 'The decision could not be created.',
  'api.pilotage.createMissionFailed': 'The mission could not be created.',
  'api.pilotage.createTodoFailed': 'The to-do could not be created.',
  'api.pilotage.deleteMissionFailed': 'The mission could not be deleted.',
  'api.pilotage.deleteStandingOrderFailed': 'The standing order could not be deleted.',
  'api.pilotage.deleteTodoFailed': 'The to-do could not be deleted.',
  'api.pilotage.executeInsightFailed': 'The suggested action could not be carried out.',
  'api.pilotage.generateBriefingFailed': 'The briefing could not be written.',
  'api.pilotage.launchAgentFailed': 'The agent could not be started.',
  'api.pilotage.loadAiUsageFailed': 'The AI usage could not be loaded.',
  'api.pilotage.loadDashboardFailed': 'The cockpit could not be loaded.',
  'api.pilotage.loadEventsFailed': 'The activity could not be loaded.',
  'api.pilotage.loadTrashFailed': 'The trash could not be loaded.',
  'api.pilotage.removeAssigneeFailed': 'The person could not be removed from the mission.',
  'api.pilotage.restoreMissionFailed': 'The mission could not be restored.',
  'api.pilotage.updateDecisionFailed': 'The decision could not be changed.',
  'api.pilotage.updateMissionFailed': 'The mission could not be changed.',
  'api.pilotage.updatePrefsFailed': 'The cockpit preferences could not be saved.',
  'api.pilotage.updateStandingOrderFailed': 'The standing order could not be changed.',
  'api.pilotage.updateTodoFailed': 'The to-do could not be changed.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
