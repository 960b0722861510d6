import type en from '../en/api-setup-wizard.ts'

const texts: Record<keyof typeof en, string> = {
  'workspaceSetup.errors.agentSuggestions': 'Impossible de proposer un agent',
  'workspaceSetup.errors.apply': 'Impossible d’appliquer la configuration',
  'workspaceSetup.errors.draft': 'Impossible de préparer la proposition',
  'workspaceSetup.errors.questions': 'Impossible de charger les questions',
  'workspaceSetup.errors.status': 'Impossible de lire l’état de l’espace de travail',
}
export default texts
