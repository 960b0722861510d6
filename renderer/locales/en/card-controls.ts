const texts = {
  'card.labelSearchPlaceholder': 'Find a label',
  'card.priority': 'Priority',
  'dashboard.needsAttention': 'Needs attention',
  'orchestration.waitsFor': 'Waits for {{titles}}',
  'pipelines.defaultWorkflow.customizeFull': 'Change the workspace’s default workflow',
  'pipelines.testRun.approvalPendingCount_one': '1 approval to give',
  'pipelines.testRun.approvalPendingCount_other': '{{count}} approvals to give',
  'taskCard.labels': 'Labels',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
