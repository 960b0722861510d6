import type en from '../../en/editor/conflict.ts'

const texts: Record<keyof typeof en, string> = {
  'docView.conflict.reloaded': 'L’autre version est affichée.',
  'docView.conflict.reloadedCopied': 'L’autre version est affichée. Ton texte est dans le presse-papiers.',
  'docView.conflict.saveFailed': 'Ta version n’a pas pu être enregistrée.',
}
export default texts
