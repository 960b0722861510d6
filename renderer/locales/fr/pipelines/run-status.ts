import type en from '../../en/pipelines/run-status.ts'

const texts: Record<keyof typeof en, string> = {
  'pipelines.runPage.cancelled_status': 'Arrêté',
  'pipelines.runPage.completed': 'Terminé',
  'pipelines.runPage.failed': 'Échec',
  'pipelines.runPage.testRunning': 'En test',
  'pipelines.runPage.waitingApproval': 'Attend une approbation',
  'pipelines.runPage.waitingInput': 'Attend une réponse',
}
export default texts
