const texts = {
  'knowledge.context.organization': 'Organization',
  'knowledge.context.project': 'Project',
  'knowledge.context.scope': 'Board',
  'knowledge.context.workspace': 'Workspace',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
