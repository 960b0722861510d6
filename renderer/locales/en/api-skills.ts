const texts = {
  'api.skills.assignError': 'The agent could not be given the skill.',
  'api.skills.createError': 'The skill could not be created. Its identifier may be in use already.',
  'api.skills.deleteError': 'The skill could not be deleted.',
  'api.skills.fetchError': 'The skills could not be loaded.',
  'api.skills.unassignError': 'The skill could not be taken from the agent.',
  'api.skills.updateError': 'The skill could not be saved.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
