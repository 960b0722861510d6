import type en from '../../en/editor/contents.ts'

const texts: Record<keyof typeof en, string> = {
  'documents.toc.depth': 'Niveaux affichés',
  'documents.toc.empty': 'Les titres de ce texte apparaissent ici.',
  'documents.toc.title': 'Sommaire',
  'documents.toc.untitled': 'Sans titre',
}
export default texts
