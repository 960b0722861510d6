const texts = {
  'pipelines.context.inheritProject': 'Same as the project',
  'pipelines.context.inheritWorkspace': 'Same as the workspace',
  'pipelines.context.projectPipeline': 'Workflow of the project',
  'pipelines.context.projectPopoverBody':
    'Agents go through its steps when they work on a card. A board can have its own, and so can a card.',
  'pipelines.context.projectPopoverBodySingle':
    'Agents go through its steps when they work on a card. A card can have its own.',
  'pipelines.context.projectPopoverTitle': 'Which workflow runs here',
  'pipelines.context.projectTitle': 'For the whole project',
  'pipelines.context.scopePipeline': 'Workflow of the board',
  'pipelines.context.scopeTitle': 'For the board “{{name}}”',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
