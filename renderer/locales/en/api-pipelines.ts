const texts = {
  'aiReview.error': 'The review did not work.',
  'aiReview.loadError': 'The reviews could not be loaded.',
  'api.progressStatuses.fetchError': 'The progress statuses could not be loaded.',
  'api.progressStatuses.resetError': 'The progress statuses could not be reset.',
  'api.progressStatuses.updateError': 'The progress statuses could not be saved.',
  'pipelines.aiWizard.errors.generate': 'The workflow could not be generated.',
  'pipelines.aiWizard.errors.questions': 'The questions could not be prepared.',
  'pipelines.api.approveError': 'The step could not be approved.',
  'pipelines.api.cancelError': 'The run could not be stopped.',
  'pipelines.api.deleteError': 'The workflow could not be deleted.',
  'pipelines.api.fetchError': 'The workflows could not be loaded.',
  'pipelines.api.rejectError': 'The step could not be rejected.',
  'pipelines.api.resumeError': 'The run could not be resumed.',
  'pipelines.api.retryError': 'The run could not be tried again.',
  'pipelines.api.runError': 'The workflow could not be started.',
  'pipelines.api.testApprovalError': 'The test step could not be approved.',
  'pipelines.api.testRejectionError': 'The test step could not be rejected.',
  'pipelines.api.testRunError': 'The test could not be started.',
  'pipelines.api.updateError': 'The workflow could not be saved.',
  'pipelines.context.previewErrorNetwork': 'The workflow that applies here could not be read. Check your connection.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
