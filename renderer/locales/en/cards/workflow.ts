const texts = {
  'pipelines.context.cardButtonTooltip': 'Workflow of the card',
  'pipelines.context.cardPipeline': 'Workflow',
  'pipelines.context.cardPopoverBody': 'Agents go through its steps when they work on this card.',
  'pipelines.context.cardTitle': 'Workflow of this card',
  'pipelines.context.cardWillUse': 'Without a choice here, its board decides, then the project, then the workspace.',
  'pipelines.context.inheritProjectChain': 'Same as its board and project',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
