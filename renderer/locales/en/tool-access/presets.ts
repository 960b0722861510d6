const texts = {
  'agent.toolAccess.countAllowed_one': 'tool at once',
  'agent.toolAccess.countAllowed_other': 'tools at once',
  'agent.toolAccess.countApproval_one': 'after approval',
  'agent.toolAccess.countApproval_other': 'after approval',
  'agent.toolAccess.easyAutonomyGate': 'The agent’s autonomy is “{{mode}}”, so it can still wait for a person.',
  'agent.toolAccess.openExpert': 'See the details',
  'agent.toolAccess.recommendedBadge': 'Recommended',
  'agent.toolAccess.refine': 'Refine',
  'agent.toolAccess.refineByCategory': 'Refine by use',
  'agent.toolAccess.simpleCustomHint': 'A choice below replaces that.',
  'agent.toolAccess.simpleCustomTitle': 'Some tools are decided one by one.',
  'agent.toolAccess.simplePreset.all': 'All tools',
  'agent.toolAccess.simplePreset.none': 'No tools',
  'agent.toolAccess.simplePreset.read': 'Reads only',
  'agent.toolAccess.simplePreset.supervised': 'Asks before it acts',
  'agent.toolAccess.simplePresetHint': 'Start with one of these. You can refine it at any time.',
  'agent.toolAccess.simplePresetHint.all': 'Works on its own, without asking.',
  'agent.toolAccess.simplePresetHint.none': 'Answers, and touches nothing.',
  'agent.toolAccess.simplePresetHint.read': 'Looks at everything, changes nothing.',
  'agent.toolAccess.simplePresetHint.supervised': 'Reads freely. Changes wait for a person.',
  'agent.toolAccess.simplePresetTitle': 'What it may do',
  'agent.toolAccess.simplePresetTooltip':
    'A choice replaces the decisions about single tools. Coding apps that you accepted stay accepted.',
  'agent.toolAccess.simplePresetTooltip.all':
    'Every tool that is there today is allowed at once. New ones that change something ask first.',
  'agent.toolAccess.simplePresetTooltip.none': 'New tools stay off too.',
  'agent.toolAccess.simplePresetTooltip.read': 'New tools that only read wait for your review.',
  'agent.toolAccess.simplePresetTooltip.supervised':
    'Mail, files and commands on a computer stay off: they can’t ask in between.',
  'agent.toolAccess.templateRecommendation': 'Recommended for “{{name}}”.',
  'agent.toolAccess.viewDetail': 'See the details',
  'team.detail.config.autonomy.approval': 'Asks first',
  'team.detail.config.autonomy.autonomous': 'On its own',
  'team.detail.config.autonomy.supervised': 'Supervised',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
