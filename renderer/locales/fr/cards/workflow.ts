import type en from '../../en/cards/workflow.ts'

const texts: Record<keyof typeof en, string> = {
  'pipelines.context.cardButtonTooltip': 'Workflow de la carte',
  'pipelines.context.cardPipeline': 'Workflow',
  'pipelines.context.cardPopoverBody': 'Les agents suivent ses étapes quand ils travaillent sur cette carte.',
  'pipelines.context.cardTitle': 'Workflow de cette carte',
  'pipelines.context.cardWillUse':
    'Sans choix ici, c’est son tableau qui décide, puis le projet, puis l’espace de travail.',
  'pipelines.context.inheritProjectChain': 'Comme sur son tableau et dans son projet',
}
export default texts
