import type en from '../en/preview.ts'

const texts: Record<keyof typeof en, string> = {
  'preview.download': 'Télécharger',
  'preview.downloadFailed': 'Le fichier n’a pas pu être téléchargé.',
  'preview.empty': 'Ce fichier est vide.',
  'preview.failed': 'L’aperçu n’a pas pu être chargé.',
  'preview.loading': 'Chargement de l’aperçu…',
  'preview.tooLarge': 'Ce fichier est trop volumineux pour être affiché. Télécharge-le pour le voir.',
  'preview.unknown': 'Ce fichier n’est pas ce que dit son nom, et ne peut pas être affiché ici.',
}
export default texts
