const texts = {
  'markdown.contents': 'Contents',
  'markdown.cut': 'The text continues. It is too long to be shown here.',
  'markdown.done': 'Done: {{task}}',
  'markdown.filePathCopied': 'Copied: {{path}}',
  'markdown.referenceLost': 'This reference leads to nothing that you can open.',
  'markdown.showImage': 'Show image from {{host}}',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
