const texts = {
  'api.aiConfig.createProfileFailed': 'The AI account could not be created.',
  'api.aiConfig.deleteProfileFailed': 'The AI account could not be deleted.',
  'api.aiConfig.loadDefaultFailed': 'The default configuration could not be loaded.',
  'api.aiConfig.loadModelOptionsFailed': 'The available models could not be loaded.',
  'api.aiConfig.loadProfilesFailed': 'The AI accounts could not be loaded.',
  'api.aiConfig.loadRoutingCatalogFailed': 'The available AI sources could not be loaded.',
  'api.aiConfig.loadRoutingFailed': 'The AI routing could not be loaded.',
  'api.aiConfig.loadServerProfileFailed': 'The built-in server could not be loaded.',
  'api.aiConfig.saveRoutingFailed': 'The AI routing could not be saved.',
  'api.aiConfig.saveServerProfileFailed': 'The built-in server could not be saved.',
  'api.aiConfig.setDefaultFailed': 'The default configuration could not be changed.',
  'api.aiConfig.testProfileFailed': 'The AI account could not be tested.',
  'api.aiConfig.updateProfileFailed': 'The AI account could not be updated.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
