const texts = {
  'slashCommand.blockquote.description': 'Set a passage apart',
  'slashCommand.blockquote.title': 'Quote',
  'slashCommand.blocks': 'Blocks',
  'slashCommand.bulletList.description': 'Points in any order',
  'slashCommand.bulletList.title': 'Bulleted list',
  'slashCommand.checklist.description': 'Things to tick off',
  'slashCommand.checklist.title': 'Checklist',
  'slashCommand.code.description': 'Source text, to the letter',
  'slashCommand.code.title': 'Code',
  'slashCommand.divider.description': 'A line between two parts',
  'slashCommand.divider.title': 'Dividing line',
  'slashCommand.heading1.description': 'For the main parts',
  'slashCommand.heading1.title': 'Heading 1',
  'slashCommand.heading2.description': 'For what they divide into',
  'slashCommand.heading2.title': 'Heading 2',
  'slashCommand.heading3.description': 'For the details',
  'slashCommand.heading3.title': 'Heading 3',
  'slashCommand.image.description': 'From your files',
  'slashCommand.image.title': 'Picture',
  'slashCommand.orderedList.description': 'Steps, one after another',
  'slashCommand.orderedList.title': 'Numbered list',
  'slashCommand.table.description': 'Rows and columns',
  'slashCommand.table.title': 'Table',
  'slashCommand.toc.description': 'Leads to every part',
  'slashCommand.toc.title': 'Table of contents',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
