const texts = {
  'pipelines.runPage.activeMissionDetailsError': 'What the agents are doing right now could not be read.',
  'pipelines.runPage.approved': 'Approved. The run continues.',
  'pipelines.runPage.cancelled': 'The run is stopped.',
  'pipelines.runPage.rejected': 'Rejected. The run follows the other way.',
  'pipelines.runPage.resuming': 'The run continues.',
  'pipelines.runPage.retrying': 'The failed step is taken once more.',
  'pipelines.runPage.waitingInputTitle': 'An agent waits for an answer',
  'pipelines.testRun.approvalApplied': 'Approved. The test continues.',
  'pipelines.testRun.approvedBefore': 'This had been approved a moment before. Your answer came too late.',
  'pipelines.testRun.rejectedBefore': 'This had been rejected a moment before. Your answer came too late.',
  'pipelines.testRun.rejectionApplied': 'Rejected. The test follows the other way.',
  'pipelines.testRun.runCancelledReason': 'Somebody stopped this run.',
  'pipelines.testRun.runFailedReason': 'The run failed, and left no word of why.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
