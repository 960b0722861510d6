const texts = {
  'column.activeStatus': 'Stands for',
  'column.cardLimitEmptyHint': 'There is room for any number of cards.',
  'column.cardsCount': 'Cards',
  'column.cardsOfLimit': '{{count}} of {{limit}} cards',
  'column.cardsUnit_one': 'card',
  'column.cardsUnit_other': 'cards',
  'column.cards_one': '{{count}} card',
  'column.cards_other': '{{count}} cards',
  'column.clearCardLimit': 'No limit',
  'column.color': 'Colour',
  'column.configureProgress': 'Change the progress statuses',
  'column.decreaseCardLimit': 'One card fewer',
  'column.exactProgress': 'Progress',
  'column.exactProgressOwnerOnly': 'Only an owner of the project can add a percentage that doesn’t exist yet.',
  'column.finalStatus': 'Final',
  'column.increaseCardLimit': 'One card more',
  'column.name': 'Name',
  'column.noWipLimitShort': 'No limit',
  'column.progressAuto': 'Auto',
  'column.progressOther': 'Other',
  'column.progressPresets': 'Usual percentages',
  'column.progressStatus': 'Status',
  'column.resetColor': 'Back to the status’s colour',
  'column.setCardLimit': 'Set a limit',
  'column.wipLimit': 'Card limit',
  'column.wipLimitHint': 'How many cards should be here at most. More are let in, and shown in amber.',
  'column.wipLimitReached': 'The limit is reached: finish something first.',
  'column.wipLimitRemaining_one': 'Room for {{count}} more card.',
  'column.wipLimitRemaining_other': 'Room for {{count}} more cards.',
  'overview.addColumn': 'Add a column',
  'overview.columnNamePlaceholder': 'Name of the column',
  'overview.columnsHelperProject':
    'Cards move through these columns from top to bottom. Each stands for a progress status, which says how far they are.',
  'overview.columnsHelperScopes':
    'Every board has columns of its own. Each stands for a progress status, which says how far its cards are.',
  'overview.columnsLoadError': 'The columns could not be loaded.',
  'overview.noColumns': 'No columns yet',
  'overview.noScopes': 'This project has no board yet.',
  'overview.openColumnProperties': 'Open the settings of “{{name}}”',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
