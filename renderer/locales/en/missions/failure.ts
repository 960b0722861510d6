const texts = {
  'mission.cure.app': 'Look for the app',
  'mission.cure.folder': 'Choose the folder',
  'mission.cure.model': 'Choose another model',
  'mission.cure.quota': 'Choose another model',
  'mission.cure.signedOut': 'Sign in',
  'mission.cure.tools': 'Allow its tools',
  'mission.failure.app': 'The agent’s coding app can’t be used on its computer: it is missing, or too old.',
  'mission.failure.folder': 'No folder for this project on the agent’s computer.',
  'mission.failure.model': 'The model that this agent works with isn’t available.',
  'mission.failure.quota': 'Limit reached: the agent’s coding app has used up what its account allows for now.',
  'mission.failure.signedOut': 'Signed out: the agent’s coding app has to be signed in again.',
  'mission.failure.tools': 'The agent may not use its coding app’s own tools yet.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
