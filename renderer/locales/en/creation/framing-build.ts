const texts = {
  'wizard.exec.automationsCreated_one': '{{count}} automation',
  'wizard.exec.automationsCreated_other': '{{count}} automations',
  'wizard.exec.degradedCards': 'Some cards could not be created. Add them by hand, or from the roadmap.',
  'wizard.exec.degradedLabels': 'The labels could not be created.',
  'wizard.exec.documentsCreated_one': '{{count}} document',
  'wizard.exec.documentsCreated_other': '{{count}} documents',
  'wizard.exec.exploreBoard': 'Open the board',
  'wizard.exec.exploreBoardHint': 'The cards of the first phase wait there.',
  'wizard.exec.failedDescription': 'What was planned is kept.',
  'wizard.exec.firstPhase': 'Phase 1: {{name}}',
  'wizard.exec.generating': 'Your project takes shape',
  'wizard.exec.generatingDescription': 'You can leave this page: the list of AI work tells you when it is ready.',
  'wizard.exec.generationDetails': 'What was created ({{count}})',
  'wizard.exec.initializing': 'The first columns are on their way…',
  'wizard.exec.labelsCreated_one': '{{count}} label',
  'wizard.exec.labelsCreated_other': '{{count}} labels',
  'wizard.exec.log': 'What was created',
  'wizard.exec.phaseGenerated': 'Has its cards',
  'wizard.exec.phaseNext': 'Next',
  'wizard.exec.progress': 'Progress',
  'wizard.exec.projectReady': 'Your project is ready',
  'wizard.exec.projectReadyDescription': 'Begin wherever you like.',
  'wizard.exec.relationsCreated_one': '{{count}} link between cards',
  'wizard.exec.relationsCreated_other': '{{count}} links between cards',
  'wizard.exec.roadmap': 'Roadmap',
  'wizard.exec.statusesCreated_one': '{{count}} column: {{names}}',
  'wizard.exec.statusesCreated_other': '{{count}} columns: {{names}}',
  'wizard.exec.tipLabel': 'Next phases:',
  'wizard.exec.tipText': 'the roadmap opens them one after the other, with their cards.',
  'wizard.exec.viewRoadmap': 'Look at the roadmap',
  'wizard.exec.viewRoadmapHint': 'All phases, and how far they are.',
  'wizard.projectGenerated': 'The project is ready.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
