import type en from '../../en/project-settings/statuses.ts'

const texts: Record<keyof typeof en, string> = {
  'progressStatuses.add': 'Ajouter une étape',
  'progressStatuses.custom': 'Propres au projet',
  'progressStatuses.deleteAnywhere':
    'Les colonnes qui y correspondent prennent alors l’étape qui convient à leur nom ou à leur place.',
  'progressStatuses.deleteTitle': 'Supprimer l’étape « {{name}} » ?',
  'progressStatuses.deleteUsed_one':
    '{{count}} colonne y correspond. Elle prend alors l’étape qui convient à son nom ou à sa place.',
  'progressStatuses.deleteUsed_other':
    '{{count}} colonnes y correspondent. Elles prennent alors l’étape qui convient à leur nom ou à leur place.',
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
  'progressStatuses.resetConfirm': 'Reprendre celles de l’espace',
  'progressStatuses.resetMessage_one':
    'La seule étape du projet est supprimée. Ses colonnes correspondent alors aux étapes de l’espace de travail.',
  'progressStatuses.resetMessage_other':
    'Les {{count}} étapes de ce projet sont supprimées. Ses colonnes correspondent alors à celles de l’espace de travail.',
  'progressStatuses.resetTitle': 'Revenir aux étapes de l’espace de travail ?',
  'progressStatuses.saved': 'Enregistré',
  'progressStatuses.statusNamePlaceholder': 'Nom de l’étape',
  'progressStatuses.subtitle': 'Chaque colonne correspond à une étape, qui dit où en sont ses cartes.',
  'progressStatuses.workspaceTitle': 'Progression des cartes',
}
export default texts
