import type en from '../../en/compare/compare.ts'

const texts: Record<keyof typeof en, string> = {
  'compare.changedMeanwhile': 'Quelqu’un d’autre a modifié ceci entre-temps.',
  'compare.differences': 'Ce qui diffère entre les deux versions',
  'compare.mine': 'Ta version',
  'compare.nothing': 'Rien à cet endroit',
  'compare.onlyHere': 'Seulement ici : {{words}}',
  'compare.question': 'Quelle version garder ?',
  'compare.theirs': 'L’autre version',
  'docView.conflict.keepMine': 'Garder la mienne',
  'docView.conflict.reloaded': 'L’autre version est affichée.',
  'docView.conflict.reloadedCopied': 'L’autre version est affichée. Ton texte est dans le presse-papiers.',
  'docView.conflict.saveFailed': 'Ta version n’a pas pu être enregistrée.',
  'docView.conflict.takeTheirs': 'Prendre l’autre',
}
export default texts
