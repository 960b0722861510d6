import type en from '../../en/editor/editor.ts'

const texts: Record<keyof typeof en, string> = {
  'editor.label': 'Texte',
  'editor.placeholder': 'Écris, ou tape « / » pour les blocs…',
  'editor.source.label': 'Source du texte',
  'editor.source.long': 'Ce texte est très long. Tu modifies sa source, pour que la frappe reste fluide.',
  'editor.source.open': 'Afficher avec la mise en forme',
  'editor.unknownPart':
    'Ce texte contient quelque chose que cette version du programme ne connaît pas. Tu peux le lire ici, mais pas le modifier, pour que rien ne s’y perde.',
}
export default texts
