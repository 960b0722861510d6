const texts = {
  'agent.toolAccess.ownTools':
    '{{runner}} takes its own tools (files, commands, web) only all together. Without them this agent can’t begin.',
  'agent.toolAccess.ownToolsAllow': 'Allow its tools',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
