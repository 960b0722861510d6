const texts = {
  'appChat.suggestionKind.command': 'Commands',
  'mention.back': 'Back',
  'mention.documents': 'Documents',
  'mention.folders': 'Folders',
  'mention.goBack': 'Back',
  'mention.label': 'References',
  'mention.members': 'People and agents',
  'mention.openFolder': 'Open the folder',
  'mention.projects': 'Projects',
  'mention.scopes': 'Boards',
  'mention.tasks': 'Cards',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
