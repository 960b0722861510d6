import type en from '../../en/editor/editor.ts'

const texts: Record<keyof typeof en, string> = {
  'editor.placeholder': 'Écris, ou tape « / » pour les blocs…',
  'editorToolbar.bold': 'Gras',
  'editorToolbar.bulletList': 'Liste à puces',
  'editorToolbar.italic': 'Italique',
  'editorToolbar.label': 'Mise en forme',
  'editorToolbar.redo': 'Rétablir',
  'editorToolbar.undo': 'Annuler',
}
export default texts
