import type en from '../en/markdown.ts'

const texts: Record<keyof typeof en, string> = {
  'markdown.contents': 'Sommaire',
  'markdown.cut': 'Le texte continue. Il est trop long pour être affiché ici.',
  'markdown.done': 'Fait : {{task}}',
  'markdown.filePathCopied': 'Copié : {{path}}',
  'markdown.referenceLost': 'Cette référence ne mène à rien que tu puisses ouvrir.',
  'markdown.showImage': 'Afficher l’image de {{host}}',
}
export default texts
