const texts = {
  'pipelines.testRun.agentReviewing': 'The agent looks over its work',
  'pipelines.testRun.agentStepCompleted': 'Agent step finished',
  'pipelines.testRun.agentStepStarted': 'Agent step begun',
  'pipelines.testRun.cancelFailed': 'The test could not be stopped.',
  'pipelines.testRun.completed': 'Done',
  'pipelines.testRun.connectionLost': 'The connection to the test is lost. The test itself continues.',
  'pipelines.testRun.eventAction': 'Action',
  'pipelines.testRun.eventAgentPlanning': 'The agent makes a plan',
  'pipelines.testRun.eventApproval': 'Approved by itself',
  'pipelines.testRun.eventApprovalApproved': 'Approved',
  'pipelines.testRun.eventApprovalRejected': 'Rejected',
  'pipelines.testRun.eventApprovalRequested': 'Approval asked for',
  'pipelines.testRun.eventCondition': 'Condition checked',
  'pipelines.testRun.eventLlmResponse': 'Answer of the model',
  'pipelines.testRun.eventLoop': 'Next round',
  'pipelines.testRun.eventNotification': 'Notification',
  'pipelines.testRun.eventPromptSent': 'Prompt sent',
  'pipelines.testRun.eventStarted': 'Started',
  'pipelines.testRun.eventToolCall': 'Tool called',
  'pipelines.testRun.eventToolResult': 'Answer of the tool',
  'pipelines.testRun.llmCall': 'Model call ({{phase}})',
  'pipelines.testRun.phases.execution': 'execution',
  'pipelines.testRun.phases.planning': 'planning',
  'pipelines.testRun.phases.review': 'review',
  'pipelines.testRun.previousRunFailed': 'This test did not come to its end.',
  'pipelines.testRun.reviewPhase': 'Review by the agent',
  'pipelines.testRun.skipped': 'Skipped',
  'pipelines.testRun.statusFailed': 'Failed',
  'pipelines.testRun.testRunError': 'The test could not be started.',
  'pipelines.testRun.unknownError': 'The test failed, and the cloud did not say why.',
  'pipelines.testRun.waitingInput': 'Waits for an answer',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
