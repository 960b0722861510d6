const texts = {
  'pipelines.availability.unavailableCurrent': 'Chosen before, no longer available here',
  'pipelines.availability.unavailableHere': 'Not available here any more',
  'pipelines.availability.useInherited': 'Use the inherited one',
  'pipelines.availability.useInheritedHint': 'Choose another workflow, or take the one that applies without a choice.',
  'pipelines.context.customLabel': 'Chosen here',
  'pipelines.context.defaultLabel': 'Inherited',
  'pipelines.context.helper':
    'A workflow says in which steps agents work. Without a choice, the next level decides: the board, the project, then the workspace.',
  'pipelines.context.inherit': 'Same as one level up',
  'pipelines.context.loadPipelinesFailed': 'The workflows could not be loaded.',
  'pipelines.context.noResolvedBody': 'Choose a workflow here, or a default one in the settings of the workspace.',
  'pipelines.context.noResolvedTitle': 'No workflow applies here',
  'pipelines.context.none': 'No workflow',
  'pipelines.context.previewErrorHttp': 'The workflow that applies here could not be read.',
  'pipelines.context.previewRetry': 'Try again',
  'pipelines.context.source.card': 'Chosen for the card',
  'pipelines.context.source.default': 'Default of the workspace',
  'pipelines.context.source.explicit': 'Chosen for this run',
  'pipelines.context.source.override': 'Chosen here',
  'pipelines.context.source.project': 'From the project',
  'pipelines.context.source.scope': 'From the board',
  'pipelines.openWorkflows': 'All workflows',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
