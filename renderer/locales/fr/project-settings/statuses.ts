import type en from '../../en/project-settings/statuses.ts'

const texts: Record<keyof typeof en, string> = {
  'progressStatuses.add': 'Ajouter une étape',
  'progressStatuses.colorSwatch': 'Choisir cette couleur',
  'progressStatuses.custom': 'Propres au projet',
  'progressStatuses.error': 'Les étapes de progression n’ont pas pu être enregistrées.',
  'progressStatuses.final': 'Finale',
  'progressStatuses.inherited': 'De l’espace de travail',
  'progressStatuses.name': 'Nom',
  'progressStatuses.newStatus': 'Nouvelle étape',
  'progressStatuses.notSaved': 'Pas encore enregistré',
  'progressStatuses.progress': 'Pourcentage',
  'progressStatuses.projectTitle': 'Étapes de progression',
  'progressStatuses.readOnly': 'Seuls les administrateurs de l’espace de travail peuvent modifier ces étapes.',
  'progressStatuses.readOnlyProject': 'Seuls les propriétaires du projet peuvent modifier ces étapes.',
  'progressStatuses.reset': 'Reprendre celles de l’espace',
  'progressStatuses.saved': 'Enregistré',
  'progressStatuses.statusNamePlaceholder': 'Nom de l’étape',
  'progressStatuses.subtitle': 'Chaque colonne correspond à une étape, qui dit où en sont ses cartes.',
  'progressStatuses.workspaceTitle': 'Progression des cartes',
}
export default texts
