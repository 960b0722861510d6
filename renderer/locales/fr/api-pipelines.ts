import type en from '../en/api-pipelines.ts'

const texts: Record<keyof typeof en, string> = {
  'aiReview.error': 'L’analyse n’a pas fonctionné.',
  'aiReview.loadError': 'Les analyses n’ont pas pu être chargées.',
  'api.progressStatuses.fetchError': 'Impossible de charger les étapes de progression',
  'api.progressStatuses.resetError': 'Impossible de réinitialiser les étapes de progression',
  'api.progressStatuses.updateError': 'Impossible d’enregistrer les étapes de progression',
  'pipelines.aiWizard.errors.generate': 'Impossible de générer le workflow',
  'pipelines.aiWizard.errors.questions': 'Impossible de préparer les questions',
  'pipelines.api.approveError': 'Impossible d’approuver l’étape',
  'pipelines.api.cancelError': 'Impossible d’arrêter l’exécution',
  'pipelines.api.deleteError': 'Impossible de supprimer le workflow',
  'pipelines.api.fetchError': 'Impossible de charger les workflows',
  'pipelines.api.rejectError': 'Impossible de rejeter l’étape',
  'pipelines.api.resumeError': 'Impossible de reprendre l’exécution',
  'pipelines.api.retryError': 'Impossible de relancer l’exécution',
  'pipelines.api.runError': 'Impossible de lancer le workflow',
  'pipelines.api.testApprovalError': 'Impossible d’approuver l’étape du test',
  'pipelines.api.testRejectionError': 'Impossible de rejeter l’étape du test',
  'pipelines.api.testRunError': 'Impossible de lancer le test',
  'pipelines.api.updateError': 'Impossible d’enregistrer le workflow',
  'pipelines.context.previewErrorNetwork': 'Impossible de lire le workflow qui s’applique ici. Vérifie ta connexion.',
}
export default texts
