import type en from '../../en/agents/launch.ts'

const texts: Record<keyof typeof en, string> = {
  'cockpit.launchAgent.launch': 'Lancer',
  'cockpit.launchAgent.noAgents': 'Aucun agent n’est actif en ce moment.',
  'cockpit.launchAgent.objective': 'Objectif',
  'cockpit.launchAgent.selectAgent': 'Agent',
  'cockpit.launchAgent.title': 'Lancer un agent',
}
export default texts
