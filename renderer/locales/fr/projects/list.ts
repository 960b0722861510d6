import type en from '../../en/projects/list.ts'

const texts: Record<keyof typeof en, string> = {
  'automation.action.moveCard': 'Déplacer la carte',
  'card.bulkDeleteConfirmMessage_one':
    'Ses commentaires, ses fichiers et ses sous-tâches partent avec elle. C’est définitif.',
  'card.bulkDeleteConfirmMessage_other':
    'Les {{count}} cartes choisies partent avec leurs commentaires, leurs fichiers et leurs sous-tâches. C’est définitif.',
  'card.bulkDeleteTitle': 'Supprimer les cartes choisies ?',
  'listView.archive': 'Archiver',
  'listView.bulk.move': 'Déplacer',
  'listView.bulk.progress': '{{done}} sur {{total}}',
  'listView.checklist': 'Checklist',
  'listView.comments_one': '{{count}} commentaire',
  'listView.comments_other': '{{count}} commentaires',
  'listView.dropHere': 'Dépose la carte ici',
  'listView.files_one': '{{count}} fichier',
  'listView.files_other': '{{count}} fichiers',
  'listView.header.assignee': 'Responsable',
  'listView.header.dueDate': 'Échéance',
  'listView.header.priority': 'Priorité',
  'listView.header.progress': 'Avancement',
  'listView.header.status': 'Statut',
  'listView.header.title': 'Titre',
  'listView.header.updated': 'Modifiée',
  'listView.newTaskPlaceholder': 'Ajouter une carte',
  'listView.noTaskInStatus': 'Aucune carte ici',
  'listView.subtasks': 'Sous-tâches',
  'listView.taskCount_one': '{{count}} carte',
  'listView.taskCount_other': '{{count}} cartes',
}
export default texts
