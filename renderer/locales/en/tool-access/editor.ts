const texts = {
  'agent.toolAccess.dirty': 'Not saved',
  'agent.toolAccess.discardConfirm': 'Discard changes',
  'agent.toolAccess.discardMessage': 'What you changed here has not been saved.',
  'agent.toolAccess.discardTitle': 'Discard your changes?',
  'agent.toolAccess.errorDeleteProfile': 'The profile could not be deleted.',
  'agent.toolAccess.errorImpact': 'The agents that this affects could not be counted.',
  'agent.toolAccess.errorImpactPending': 'Wait until it is clear which agents this change affects.',
  'agent.toolAccess.errorLoad': 'The tools could not be loaded.',
  'agent.toolAccess.errorOvertaken':
    'Somebody else has just changed this agent’s tools, and that doesn’t go together with your change. Nothing was saved. Reload to see what holds now.',
  'agent.toolAccess.errorPartialAcceptance':
    'Accept the coding apps marked “In part” first: these rules use tools that they can’t fully control.',
  'agent.toolAccess.errorSave': 'The changes could not be saved. They are still here.',
  'agent.toolAccess.introTooltip':
    'Each tool can be allowed, can ask a person first, or can be off. Missions get exactly what you see here.',
  'agent.toolAccess.profileNameRequired': 'The profile needs a name.',
  'agent.toolAccess.profileSaved': '“{{name}}” is saved',
  'agent.toolAccess.refresh': 'Reload',
  'agent.toolAccess.reviewCount_one': '{{count}} changed tool to review',
  'agent.toolAccess.reviewCount_other': '{{count}} changed tools to review',
  'agent.toolAccess.saveProfile': 'Save profile',
  'agent.toolAccess.title': 'Tool access',
  'agent.toolAccess.viewMode.easy': 'Quick',
  'agent.toolAccess.viewMode.expert': 'Every tool',
  'agent.toolAccess.viewMode.simple': 'By use',
  'agent.toolAccess.viewModeHint.easy': 'One of four answers for all tools.',
  'agent.toolAccess.viewModeHint.expert': 'Down to the single tool, and what happens to new ones.',
  'agent.toolAccess.viewModeHint.simple': 'Shared rules, and one level for each kind of use.',
  'agent.toolAccess.viewModeLabel': 'View',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
