const texts = {
  'pipelines.testRun.cardTab': 'A card of the workspace',
  'pipelines.testRun.cardsLoadError': 'The cards of this project could not be read.',
  'pipelines.testRun.chooseCardFirst': 'Choose a card to test on.',
  'pipelines.testRun.clearSelectedCard': 'Choose another card',
  'pipelines.testRun.customDescription': 'Description',
  'pipelines.testRun.customDescriptionPlaceholder': 'What the agents should know',
  'pipelines.testRun.customPriority': 'Priority',
  'pipelines.testRun.customStatus': 'Status',
  'pipelines.testRun.customTab': 'A card of your own words',
  'pipelines.testRun.customTitle': 'Title',
  'pipelines.testRun.customTitlePlaceholder': 'What is to be done',
  'pipelines.testRun.editorGraphHint': 'The steps are tested as they stand in the editor, published or not.',
  'pipelines.testRun.mode': 'What the test may do',
  'pipelines.testRun.modeDry': 'Dry run',
  'pipelines.testRun.modeDryTooltip': 'Nothing changes: actions and messages are only shown.',
  'pipelines.testRun.modeWet': 'For real',
  'pipelines.testRun.modeWetTooltip':
    'The test changes the card and sends its messages, as a real run would. Its approvals are given by themselves after 10 seconds.',
  'pipelines.testRun.noCards': 'This project has no cards.',
  'pipelines.testRun.noProjectSelected': 'Choose a project to see its cards.',
  'pipelines.testRun.noResults': 'No card has these words.',
  'pipelines.testRun.preset.priorityCritical': 'Critical',
  'pipelines.testRun.preset.priorityHigh': 'High',
  'pipelines.testRun.preset.priorityLow': 'Low',
  'pipelines.testRun.preset.priorityMedium': 'Medium',
  'pipelines.testRun.preset.statusDone': 'Done',
  'pipelines.testRun.preset.statusInProgress': 'In progress',
  'pipelines.testRun.preset.statusTodo': 'To do',
  'pipelines.testRun.presetTitle': 'Test the workflow',
  'pipelines.testRun.projectsLoadError': 'The projects could not be read.',
  'pipelines.testRun.rolesHelp': 'The same questions as before a real run.',
  'pipelines.testRun.rolesTitle': 'What it starts with',
  'pipelines.testRun.sampleTab': 'A sample card',
  'pipelines.testRun.searchCards': 'Search titles',
  'pipelines.testRun.selectCard': 'Card',
  'pipelines.testRun.selectProject': 'Project',
  'pipelines.testRun.startTest': 'Start the test',
  'pipelines.testRun.stillToAnswer': 'Still to answer: {{inputs}}.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
