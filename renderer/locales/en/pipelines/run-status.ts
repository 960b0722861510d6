const texts = {
  'pipelines.runPage.cancelled_status': 'Stopped',
  'pipelines.runPage.completed': 'Done',
  'pipelines.runPage.failed': 'Failed',
  'pipelines.runPage.testRunning': 'Being tested',
  'pipelines.runPage.waitingApproval': 'Waits for an approval',
  'pipelines.runPage.waitingInput': 'Waits for an answer',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
