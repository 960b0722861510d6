import type en from '../../en/project-settings/workflows.ts'

const texts: Record<keyof typeof en, string> = {
  'pipelines.context.inheritProject': 'Comme dans le projet',
  'pipelines.context.inheritWorkspace': 'Comme dans l’espace de travail',
  'pipelines.context.projectPipeline': 'Workflow du projet',
  'pipelines.context.projectPopoverBody':
    'Les agents suivent ses étapes quand ils travaillent sur une carte. Un tableau peut avoir le sien, une carte aussi.',
  'pipelines.context.projectPopoverBodySingle':
    'Les agents suivent ses étapes quand ils travaillent sur une carte. Une carte peut avoir le sien.',
  'pipelines.context.projectPopoverTitle': 'Quel workflow s’applique ici',
  'pipelines.context.projectTitle': 'Pour tout le projet',
  'pipelines.context.scopePipeline': 'Workflow du tableau',
  'pipelines.context.scopeTitle': 'Pour le tableau « {{name}} »',
}
export default texts
