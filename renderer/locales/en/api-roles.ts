const texts = {
  'api.roles.createError': 'The role could not be created.',
  'api.roles.deleteError': 'The role could not be deleted.',
  'api.roles.duplicateError': 'The role could not be duplicated.',
  'api.roles.fetchError': 'The roles could not be loaded.',
  'api.roles.updateError': 'The role could not be changed.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
