import type en from '../../en/cards/tile.ts'

const texts: Record<keyof typeof en, string> = {
  'agent.action.running': 'En cours',
  'agent.inQueue': 'En file',
  'card.dates': 'Dates',
  'card.deleteConfirmMessage':
    'Ses commentaires, fichiers et sous-tâches partent avec elle. Cette action est définitive.',
  'card.deleteTitle': 'Supprimer cette carte ?',
  'card.fieldValue': '{{name}} : {{value}}',
  'card.planning.dueSoonWithDue': 'Pour le {{date}}',
  'card.planning.dueWithDate': 'Pour le {{date}}',
  'card.planning.overdueWithDue': 'En retard depuis le {{date}}',
  'card.planning.startWithDate': 'Dès le {{date}}',
  'contextMenu.duplicateCard': 'Dupliquer la carte',
  'contextMenu.openCard': 'Ouvrir la carte',
}
export default texts
