const texts = {
  'pipelines.resolution.hint': 'How the agent itself says that its work ended',
  'pipelines.runHistory.testRun': 'Test',
  'pipelines.runPage.agentAwaitingApproval': 'An agent waits for an approval',
  'pipelines.runPage.answerOnCard': 'Answer on the card',
  'pipelines.runPage.answerOnCardHint': 'Write your answer on the card, then let the run continue.',
  'pipelines.runPage.approve': 'Approve',
  'pipelines.runPage.awaitingApprovers': 'Waits for its approvers',
  'pipelines.runPage.cancel': 'Stop the run',
  'pipelines.runPage.cancelConfirmMessage': 'Steps that are done stay done. What is at work now ends here.',
  'pipelines.runPage.cancelConfirmTitle': 'Stop this run?',
  'pipelines.runPage.compacted': 'Shortened',
  'pipelines.runPage.gateStep': 'Approval at step {{n}}',
  'pipelines.runPage.graph': 'Steps of the run',
  'pipelines.runPage.graphHelp': 'Enter shows what happened in the step. The arrows lead to the steps around it.',
  'pipelines.runPage.hideTechnicalReport': 'Hide the report',
  'pipelines.runPage.notFound': 'This run does not exist any more',
  'pipelines.runPage.openCardWorkflow': 'Open the card',
  'pipelines.runPage.openQuestion': 'See what it asks for',
  'pipelines.runPage.pendingApprovalsTitle': 'Waits for an approval',
  'pipelines.runPage.refreshFailed': 'What you see may be out of date: the run could not be read again.',
  'pipelines.runPage.reject': 'Reject',
  'pipelines.runPage.resume': 'Continue',
  'pipelines.runPage.retentionCompactedDescription':
    'Details of this run were dropped to save room: {{compacted}} of {{original}} are left.',
  'pipelines.runPage.retry': 'Try again',
  'pipelines.runPage.retryStep': 'Try the step again',
  'pipelines.runPage.showTechnicalReport': 'Show the report',
  'pipelines.runPage.waitingInputDescription': 'A step needs an answer before the run can continue.',
  'pipelines.runPage.waitingRecoveryDescription':
    '“{{step}}” failed. Try it again here, or choose another way on the card.',
  'pipelines.runPage.waitingRecoveryNoCard': '“{{step}}” failed. Try it again, or stop the run.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
