const texts = {
  'agent.createButton': 'Create an agent',
  'agent.emptyDescription': 'An agent carries out cards, answers in the chat and watches deadlines.',
  'agent.emptyTitle': 'No agents yet',
  'agent.toolAccess.manageProfiles': 'Tool access profiles',
  'cockpit.agents.configureAgents': 'New agent',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
