const texts = {
  'workspaceSetup.errors.agentSuggestions': 'No agent could be proposed.',
  'workspaceSetup.errors.apply': 'The set-up could not be applied.',
  'workspaceSetup.errors.draft': 'The proposal could not be prepared.',
  'workspaceSetup.errors.questions': 'The questions could not be loaded.',
  'workspaceSetup.errors.status': 'The state of the workspace could not be read.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
