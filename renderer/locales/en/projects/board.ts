const texts = {
  'board.cardKeys': 'Arrow keys lead to the next card, Enter opens it, Tab leads to what can be done with it.',
  'board.dnd.cancel': '{{item}} is back where it was.',
  'board.dnd.end': '{{item}} is now in {{column}}.',
  'board.dnd.instructions':
    'Space picks it up: then the arrow keys move it, Space puts it down, and Escape puts it back.',
  'board.dnd.over': '{{item}} is over {{column}}.',
  'board.dnd.place': '{{item}} is over {{column}}, {{place}} of {{total}}.',
  'board.dnd.role': 'card to move',
  'board.dnd.start': '{{item}} is picked up.',
  'board.movedByOthers_one': '{{count}} card has moved.',
  'board.movedByOthers_other': '{{count}} cards have moved.',
  'boardColumn.dropHere': 'Drop cards here',
  'boardColumn.progress': '{{percent}}%',
  'card.addCard': 'Add a card',
  'card.added': 'Card added: {{title}}',
  'card.descriptionPlaceholder': 'Description',
  'column.deleteEmpty': 'Delete the column “{{name}}”? It has no cards.',
  'column.deleteLastWithCards':
    '“{{name}}” is the only column of this board: its cards leave the board and stay in the project (those that are on no other board go to the main one).',
  'column.deleteMoveAndDelete_one': 'Move the card and delete',
  'column.deleteMoveAndDelete_other': 'Move {{count}} cards and delete',
  'column.deleteMoveTo': 'Move the cards to',
  'column.deleteTitle': 'Delete column',
  'column.deleteWithCards_one': '“{{name}}” has {{count}} card. Where should it go?',
  'column.deleteWithCards_other': '“{{name}}” has {{count}} cards. Where should they go?',
  'column.properties': 'Properties',
  'project.moveStatus': 'Move the column {{name}}',
  'project.statusNamePlaceholder': 'Name of the column',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
