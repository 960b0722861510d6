import type en from '../en/api-pilotage.ts'

const texts: Record<keyof typeof en, string> = {
  'api.pilotage.actionFailed': 'L’action a échoué',
  'api.pilotage.addAssigneeFailed': 'Impossible d’ajouter la personne à la mission',
  'api.pilotage.createDecisionFailed': 'Impossible de créer la décision',
  'api.pilotage.createMissionFailed': 'Impossible de créer la mission',
  'api.pilotage.createTodoFailed': 'Impossible de créer la tâche',
  'api.pilotage.deleteMissionFailed': 'Impossible de supprimer la mission',
  'api.pilotage.deleteStandingOrderFailed': 'Impossible de supprimer la consigne permanente',
  'api.pilotage.deleteTodoFailed': 'Impossible de supprimer la tâche',
  'api.pilotage.executeInsightFailed': 'Impossible d’exécuter l’action proposée',
  'api.pilotage.generateBriefingFailed': 'Impossible de rédiger la synthèse',
  'api.pilotage.launchAgentFailed': 'Impossible de lancer l’agent',
  'api.pilotage.loadAiUsageFailed': 'Impossible de charger l’utilisation de l’IA',
  'api.pilotage.loadDashboardFailed': 'Impossible de charger le cockpit',
  'api.pilotage.loadEventsFailed': 'Impossible de charger l’activité',
  'api.pilotage.loadTrashFailed': 'Impossible de charger la corbeille',
  'api.pilotage.removeAssigneeFailed': 'Impossible de retirer la personne de la mission',
  'api.pilotage.restoreMissionFailed': 'Impossible de restaurer la mission',
  'api.pilotage.updateDecisionFailed': 'Impossible de modifier la décision',
  'api.pilotage.updateMissionFailed': 'Impossible de modifier la mission',
  'api.pilotage.updatePrefsFailed': 'Impossible d’enregistrer les préférences du cockpit',
  'api.pilotage.updateStandingOrderFailed': 'Impossible de modifier la consigne permanente',
  'api.pilotage.updateTodoFailed': 'Impossible de modifier la tâche',
}
export default texts
