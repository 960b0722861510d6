const texts = {
  'editor.placeholder': 'Write, or type “/” for blocks…',
  'editorToolbar.bold': 'Bold',
  'editorToolbar.bulletList': 'Bulleted list',
  'editorToolbar.italic': 'Italic',
  'editorToolbar.label': 'Formatting',
  'editorToolbar.redo': 'Redo',
  'editorToolbar.undo': 'Undo',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
