import type en from '../en/document-places.ts'

const texts: Record<keyof typeof en, string> = {
  'knowledge.context.organization': 'Organisation',
  'knowledge.context.project': 'Projet',
  'knowledge.context.scope': 'Tableau',
  'knowledge.context.workspace': 'Espace de travail',
}
export default texts
