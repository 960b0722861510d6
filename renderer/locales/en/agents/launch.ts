const texts = {
  'cockpit.launchAgent.launch': 'Launch',
  'cockpit.launchAgent.noAgents': 'No agent is active now.',
  'cockpit.launchAgent.objective': 'Objective',
  'cockpit.launchAgent.selectAgent': 'Agent',
  'cockpit.launchAgent.title': 'Launch an agent',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
