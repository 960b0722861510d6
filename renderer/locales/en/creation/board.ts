const texts = {
  'board.defaultColumns.inProgress': 'In progress',
  'board.defaultColumns.todo': 'To do',
  'manualSetup.chooseStatuses': 'Choose the columns of your board',
  'manualSetup.columnLabels.closed': 'Closed',
  'manualSetup.columnLabels.ideas': 'Ideas',
  'manualSetup.columnLabels.inReview': 'In review',
  'manualSetup.columnLabels.inTest': 'In test',
  'manualSetup.columnLabels.new': 'New',
  'manualSetup.columnLabels.resolved': 'Resolved',
  'manualSetup.columnLabels.shipped': 'Shipped',
  'manualSetup.columnLabels.toPlan': 'To plan',
  'manualSetup.customPlaceholder': 'To do, In progress, Done',
  'manualSetup.customStatuses': 'Your own columns',
  'manualSetup.selectTemplate': 'You can rename, add and move them later.',
  'manualSetup.separateByCommas': 'Separate them by commas.',
  'manualSetup.templates.bugs.name': 'Bugs',
  'manualSetup.templates.empty.name': 'Plain board',
  'manualSetup.templates.features.name': 'Features',
  'manualSetup.templates.kanban.name': 'Kanban',
  'projectOnboarding.ai.description': 'It asks until the idea is clear, then proposes a roadmap and its cards.',
  'projectOnboarding.ai.launch': 'Plan with AI',
  'projectOnboarding.ai.step1': 'Describe the idea in a few words',
  'projectOnboarding.ai.step2': 'Answer its questions',
  'projectOnboarding.ai.step3': 'Correct the roadmap and get your board',
  'projectOnboarding.ai.title': 'Plan it with AI',
  'projectOnboarding.manual.description': 'You know what there is to do and only need a board.',
  'projectOnboarding.manual.start': 'Set up the board',
  'projectOnboarding.manual.step1': 'Choose the columns',
  'projectOnboarding.manual.step2': 'Add your first card',
  'projectOnboarding.manual.title': 'Set up a board yourself',
  'projectOnboarding.reassurance': 'Nothing is final: both ways lead to a board that you can change.',
  'projectOnboarding.subtitle': 'The board is still empty.',
  'projectOnboarding.title': 'How do you want to begin?',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
