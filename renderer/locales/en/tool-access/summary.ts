const texts = {
  'agent.toolAccess.addOrRemove': 'Add or remove tools',
  'agent.toolAccess.exception': 'Exception',
  'agent.toolAccess.invalid': 'Can’t be read',
  'agent.toolAccess.manage': 'Manage',
  'agent.toolAccess.presetOverrideHint': 'Single tools count more than the general rule.',
  'agent.toolAccess.sharedOverrideHint': 'What you change applies to this agent alone.',
  'agent.toolAccess.summaryAgentOverride': 'Rules of its own.',
  'agent.toolAccess.summaryApproval': 'after approval',
  'agent.toolAccess.summaryConfigured_one': 'tool',
  'agent.toolAccess.summaryConfigured_other': 'tools',
  'agent.toolAccess.summaryDirect': 'at once',
  'agent.toolAccess.summaryEffectiveRunner_one':
    'The tool doesn’t work here: the coding app or a missing plugin holds it back.',
  'agent.toolAccess.summaryEffectiveRunner_other':
    'Only {{effective}} of {{configured}} tools work here: the coding app or a missing plugin holds the rest back.',
  'agent.toolAccess.summaryLoading': 'Counting the tools…',
  'agent.toolAccess.summaryNoTools': 'No tool to show.',
  'agent.toolAccess.summaryRunnerBlockedHint': '“{{name}}” is granted, but can’t be used here.',
  'agent.toolAccess.summarySharedProfile': 'Follows the shared profile “{{name}}”.',
  'agent.toolAccess.summaryToolsLabel': 'Tools',
  'agent.toolAccess.summaryUnavailable': 'The tools could not be counted. Open “Manage” to see them.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
