const texts = {
  'documents.toc.depth': 'Levels shown',
  'documents.toc.empty': 'Headings of this text appear here.',
  'documents.toc.title': 'Contents',
  'documents.toc.untitled': 'Untitled',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
