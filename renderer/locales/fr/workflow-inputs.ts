import type en from '../en/workflow-inputs.ts'

const texts: Record<keyof typeof en, string> = {
  'pipelines.start.mutable': 'Modifiable par les agents',
  'pipelines.start.noInputs': 'Ce workflow ne demande rien avant de démarrer.',
  'pipelines.start.readonly': 'Reste tel quel',
  'pipelines.start.workflowInputs': 'Au démarrage',
}
export default texts
