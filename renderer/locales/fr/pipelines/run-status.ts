import type en from '../../en/pipelines/run-status.ts'

const texts: Record<keyof typeof en, string> = {
  'pipelines.runPage.cancelled_status': 'Arrêtée',
  'pipelines.runPage.completed': 'Terminée',
  'pipelines.runPage.failed': 'Échouée',
  'pipelines.runPage.testRunning': 'En test',
  'pipelines.runPage.waitingApproval': 'Attend une approbation',
  'pipelines.runPage.waitingInput': 'Attend une réponse',
}
export default texts
