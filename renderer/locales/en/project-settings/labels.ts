const texts = {
  'projectModals.cardsLoseLabel_one': '{{count}} card loses it, besides subtasks and archived cards.',
  'projectModals.cardsLoseLabel_other': '{{count}} cards lose it, besides subtasks and archived cards.',
  'projectModals.color.amber': 'Amber',
  'projectModals.color.blue': 'Blue',
  'projectModals.color.cyan': 'Cyan',
  'projectModals.color.green': 'Green',
  'projectModals.color.grey': 'Grey',
  'projectModals.color.indigo': 'Indigo',
  'projectModals.color.orange': 'Orange',
  'projectModals.color.pink': 'Pink',
  'projectModals.color.red': 'Red',
  'projectModals.color.teal': 'Teal',
  'projectModals.color.violet': 'Violet',
  'projectModals.colorOf': 'Colour of “{{name}}”',
  'projectModals.deleteLabelTitle': 'Delete the label “{{name}}”?',
  'projectModals.newLabel': 'New label',
  'projectModals.nextColor': 'Next colour',
  'projectModals.noCardHasLabel': 'No card on the boards has it.',
  'projectModals.noLabels': 'No labels yet',
  'projectModals.noLabelsHint': 'Labels sort cards by what they are about. Boards and lists can be filtered by them.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
