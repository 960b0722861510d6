const texts = {
  'editor.label': 'Text',
  'editor.placeholder': 'Write, or type “/” for blocks…',
  'editor.source.label': 'Source of the text',
  'editor.source.long': 'This text is very long. You change its source, so that typing stays quick.',
  'editor.source.open': 'Show it formatted',
  'editor.unknownPart':
    'This text holds something that this version of the program does not know. It can be read here, but not changed, so that nothing of it is lost.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
