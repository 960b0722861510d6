import type en from '../../en/pipelines/run-loading.ts'

const texts: Record<keyof typeof en, string> = {
  'pipelines.runPage.activeMissionDetailsError': 'Ce que font les agents en ce moment n’a pas pu être lu.',
  'pipelines.runPage.approved': 'Approuvé. L’exécution continue.',
  'pipelines.runPage.cancelled': 'L’exécution est arrêtée.',
  'pipelines.runPage.rejected': 'Refusé. L’exécution prend l’autre chemin.',
  'pipelines.runPage.resuming': 'L’exécution reprend.',
  'pipelines.runPage.retrying': 'L’étape échouée est reprise.',
  'pipelines.runPage.waitingInputTitle': 'Un agent attend une réponse',
  'pipelines.testRun.approvalApplied': 'Approuvé. Le test continue.',
  'pipelines.testRun.approvedBefore': 'Cela venait d’être approuvé. Ta réponse est arrivée trop tard.',
  'pipelines.testRun.rejectedBefore': 'Cela venait d’être refusé. Ta réponse est arrivée trop tard.',
  'pipelines.testRun.rejectionApplied': 'Refusé. Le test prend l’autre chemin.',
  'pipelines.testRun.runCancelledReason': 'Quelqu’un a arrêté cette exécution.',
  'pipelines.testRun.runFailedReason': 'L’exécution a échoué sans dire pourquoi.',
}
export default texts
