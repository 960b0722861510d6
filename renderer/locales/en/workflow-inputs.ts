const texts = {
  'pipelines.start.mutable': 'Agents may change it',
  'pipelines.start.noInputs': 'This workflow asks for nothing before it starts.',
  'pipelines.start.readonly': 'Stays as it is',
  'pipelines.start.workflowInputs': 'What it starts with',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
