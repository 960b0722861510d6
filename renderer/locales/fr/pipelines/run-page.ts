import type en from '../../en/pipelines/run-page.ts'

const texts: Record<keyof typeof en, string> = {
  'pipelines.resolution.hint': 'Comment l’agent dit lui-même que son travail s’est terminé',
  'pipelines.runHistory.testRun': 'Test',
  'pipelines.runPage.agentAwaitingApproval': 'Un agent attend une approbation',
  'pipelines.runPage.answerOnCard': 'Répondre sur la carte',
  'pipelines.runPage.answerOnCardHint': 'Écris ta réponse sur la carte, puis laisse l’exécution continuer.',
  'pipelines.runPage.approve': 'Approuver',
  'pipelines.runPage.awaitingApprovers': 'Attend ses approbateurs',
  'pipelines.runPage.cancel': 'Arrêter l’exécution',
  'pipelines.runPage.cancelConfirmMessage': 'Les étapes terminées restent terminées. Ce qui est en cours s’arrête ici.',
  'pipelines.runPage.cancelConfirmTitle': 'Arrêter cette exécution ?',
  'pipelines.runPage.compacted': 'Abrégée',
  'pipelines.runPage.gateStep': 'Approbation à l’étape {{n}}',
  'pipelines.runPage.graph': 'Étapes de l’exécution',
  'pipelines.runPage.graphHelp':
    'Entrée montre ce qui s’est passé dans l’étape. Les flèches mènent aux étapes voisines.',
  'pipelines.runPage.hideTechnicalReport': 'Masquer le rapport',
  'pipelines.runPage.notFound': 'Cette exécution n’existe plus',
  'pipelines.runPage.openCardWorkflow': 'Ouvrir la carte',
  'pipelines.runPage.openQuestion': 'Voir ce qu’il demande',
  'pipelines.runPage.pendingApprovalsTitle': 'Attend une approbation',
  'pipelines.runPage.refreshFailed': 'Ce que tu vois peut être dépassé : l’exécution n’a pas pu être relue.',
  'pipelines.runPage.reject': 'Refuser',
  'pipelines.runPage.resume': 'Continuer',
  'pipelines.runPage.retentionCompactedDescription':
    'Des détails de cette exécution ont été supprimés pour gagner de la place : il reste {{compacted}} sur {{original}}.',
  'pipelines.runPage.retry': 'Réessayer',
  'pipelines.runPage.retryStep': 'Réessayer l’étape',
  'pipelines.runPage.showTechnicalReport': 'Afficher le rapport',
  'pipelines.runPage.waitingInputDescription':
    'Une étape a besoin d’une réponse avant que l’exécution puisse continuer.',
  'pipelines.runPage.waitingRecoveryDescription':
    '« {{step}} » a échoué. Réessaie-la ici, ou choisis une autre solution sur la carte.',
  'pipelines.runPage.waitingRecoveryNoCard': '« {{step}} » a échoué. Réessaie-la, ou arrête l’exécution.',
}
export default texts
