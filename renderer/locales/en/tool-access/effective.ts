const texts = {
  'agent.toolAccess.acceptPartial': 'Accept it as it is',
  'agent.toolAccess.allowed': 'Allowed',
  'agent.toolAccess.ask': 'Ask first',
  'agent.toolAccess.denied': 'Off',
  'agent.toolAccess.effective': 'What this comes to',
  'agent.toolAccess.effectiveTooltip': 'Counted with the tools and coding apps that are there now.',
  'agent.toolAccess.fidelity.exact': 'Fully',
  'agent.toolAccess.fidelity.partial': 'In part',
  'agent.toolAccess.fidelity.unsupported': 'Not at all',
  'agent.toolAccess.fidelityHint.exact': 'Can be held to each decision.',
  'agent.toolAccess.fidelityHint.partial':
    'Can’t be held to every decision. Its own tools stay off until you accept that.',
  'agent.toolAccess.fidelityHint.unsupported': 'Can’t be controlled, so it stays off.',
  'agent.toolAccess.impact_one': '{{count}} agent follows this profile',
  'agent.toolAccess.impact_other': '{{count}} agents follow this profile',
  'agent.toolAccess.impactPending': 'Being worked out.',
  'agent.toolAccess.impactSummary': '{{allow}} at once, {{ask}} after approval, {{deny}} off',
  'agent.toolAccess.partialBlocked': 'Some tools stay off until the coding app is accepted.',
  'agent.toolAccess.partialRunnerDetails': 'Details',
  'agent.toolAccess.partialRunnerNotice':
    '{{runner}} can’t be held to every decision. Its own tools stay off until you accept that.',
  'agent.toolAccess.practicalRunnerUpdates': 'Accept its updates too',
  'agent.toolAccess.practicalRunnerUpdatesHint': 'As long as it behaves the same on this computer.',
  'agent.toolAccess.profileImpact': 'Agents affected',
  'agent.toolAccess.profileImpactTooltip':
    'Agents that follow this profile, each with its tools at once and after approval.',
  'agent.toolAccess.review': 'To review',
  'agent.toolAccess.runnerContextPending': 'No coding app is known yet.',
  'agent.toolAccess.runnerFidelity': 'Coding apps',
  'agent.toolAccess.runnerFidelityTooltip':
    'The apps on computers that carry out missions, and how far each can be held to these rules.',
  'agent.toolAccess.runnerOnHost': '{{runner}} on {{host}}',
  'agent.toolAccess.runnerRefuses': '{{runner}} will refuse every mission with these rules.',
  'agent.toolAccess.runnerRefusesHint':
    'It takes its own tools (files, commands, web) only all together, and can’t ask in between. Allow all five, or use another coding app.',
  'agent.toolAccess.runnerWholeOnly': 'Takes its own tools only all together: with these rules it refuses missions.',
  'agent.toolAccess.showLessImpact': 'Show fewer',
  'agent.toolAccess.showMoreImpact_one': '{{count}} more',
  'agent.toolAccess.showMoreImpact_other': '{{count}} more',
  'agent.toolAccess.summaryHint.allowed': 'Used without asking.',
  'agent.toolAccess.summaryHint.ask': 'Each use waits for a person.',
  'agent.toolAccess.summaryHint.denied': 'Not allowed, or not available here.',
  'agent.toolAccess.summaryHint.review': 'New or changed tools, and tools that could not reach a person to ask.',
  'agent.toolAccess.unsupportedRunner': 'Can’t be controlled here, so it stays off.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
