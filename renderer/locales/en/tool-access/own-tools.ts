const texts = {
  'agent.toolAccess.ownTools':
    '{{runner}} takes its own tools (files, commands, web) only all together. Without them this agent can’t begin.',
  'agent.toolAccess.ownToolsAllow': 'Allow its tools',
  'agent.toolAccess.ownToolsOpen':
    '{{runner}} can’t be held to every decision. Its own tools stay off until somebody accepts that, and this agent can’t write files.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
