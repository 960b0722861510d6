const texts = {
  'admin.edits.discard': 'Discard changes',
  'admin.edits.overtaken':
    'Somebody has changed this meanwhile: {{fields}}. Nothing was saved. Saving again stores your version over theirs; “Discard changes” shows theirs.',
  'admin.edits.unsaved': 'Not saved yet',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
