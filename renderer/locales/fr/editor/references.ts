import type en from '../../en/editor/references.ts'

const texts: Record<keyof typeof en, string> = {
  'appChat.suggestionKind.command': 'Commandes',
  'mention.back': 'Retour',
  'mention.documents': 'Documents',
  'mention.folders': 'Dossiers',
  'mention.goBack': 'Retour',
  'mention.label': 'Références',
  'mention.members': 'Personnes et agents',
  'mention.openFolder': 'Ouvrir le dossier',
  'mention.projects': 'Projets',
  'mention.scopes': 'Tableaux',
  'mention.tasks': 'Cartes',
}
export default texts
