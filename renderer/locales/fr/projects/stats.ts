import type en from '../../en/projects/stats.ts'

const texts: Record<keyof typeof en, string> = {
  'board.defaultColumns.done': 'Terminé',
  'stats.activeCards': 'Cartes actives',
  'stats.cardCount_one': '{{count}} carte',
  'stats.cardCount_other': '{{count}} cartes',
  'stats.cardsDueSoon_one': '{{count}} carte arrive à échéance sous une semaine',
  'stats.cardsDueSoon_other': '{{count}} cartes arrivent à échéance sous une semaine',
  'stats.cardsOverdue_one': '{{count}} carte est en retard',
  'stats.cardsOverdue_other': '{{count}} cartes sont en retard',
  'stats.cardsWithDueDate': 'Cartes avec une échéance',
  'stats.checklistProgress': 'Éléments de checklist cochés',
  'stats.distributionByPriority': 'Cartes par priorité',
  'stats.distributionByStatus': 'Cartes par colonne',
  'stats.dueDateAndChecklist': 'Échéances et checklists',
  'stats.high': 'Haute',
  'stats.low': 'Basse',
  'stats.medium': 'Moyenne',
  'stats.noCards': 'Aucune carte pour l’instant',
  'stats.overdue': 'En retard',
  'stats.unassigned': 'Sans responsable',
  'stats.undefined': 'Sans priorité',
  'stats.updatedThisWeek': 'Modifiées cette semaine',
  'stats.workloadByMember': 'Cartes par personne',
}
export default texts
