const texts = {
  'api.teams.addMemberFailed': 'The team could not take in this member.',
  'api.teams.createFailed': 'The team could not be created.',
  'api.teams.deleteFailed': 'The team could not be deleted.',
  'api.teams.deleteMemoryFailed': 'This could not be taken from the team’s memory.',
  'api.teams.fetchFailed': 'The teams could not be loaded.',
  'api.teams.fetchMemoriesFailed': 'The team’s memory could not be loaded.',
  'api.teams.goneMeanwhile': 'Somebody has deleted the team “{{name}}” meanwhile.',
  'api.teams.removeMemberFailed': 'The member could not be taken out of the team.',
  'api.teams.updateFailed': 'The team could not be changed.',
  'api.teams.upsertMemoryFailed': 'This could not be added to the team’s memory.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
