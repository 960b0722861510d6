import type en from '../../en/agents/list.ts'

const texts: Record<keyof typeof en, string> = {
  'agent.createButton': 'Créer un agent',
  'agent.emptyDescription': 'Un agent réalise des cartes, répond dans le chat et surveille les échéances.',
  'agent.emptyTitle': 'Pas encore d’agent',
  'agent.toolAccess.manageProfiles': 'Profils d’accès aux outils',
  'cockpit.agents.configureAgents': 'Nouvel agent',
}
export default texts
