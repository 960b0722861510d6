import type en from '../en/api-agents.ts'

const texts: Record<keyof typeof en, string> = {
  'api.agents.approveProposalFailed': 'Impossible d’approuver la proposition',
  'api.agents.archiveError': 'Impossible d’archiver l’agent',
  'api.agents.cancelMissionError': 'Impossible d’arrêter la mission',
  'api.agents.claimDesktopCommandError': 'Cet ordinateur n’a pas pu prendre la commande',
  'api.agents.completeDesktopCommandError': 'Impossible d’envoyer le résultat de la commande',
  'api.agents.createDesktopCommandError': 'Impossible d’envoyer la commande à l’ordinateur',
  'api.agents.createError': 'Impossible de créer l’agent',
  'api.agents.failDesktopCommandError': 'Impossible de signaler l’échec de la commande',
  'api.agents.fetchArchivedError': 'Impossible de charger les agents archivés',
  'api.agents.fetchDesktopCommandsError': 'Impossible de charger les commandes de cet ordinateur',
  'api.agents.fetchError': 'Impossible de charger les agents',
  'api.agents.fetchHistoryFailed': 'Impossible de charger l’historique',
  'api.agents.fetchLocalModelsError': 'Impossible de charger les modèles locaux',
  'api.agents.fetchMemoriesFailed': 'Impossible de charger les souvenirs de l’agent',
  'api.agents.fetchMissionDetailError': 'Impossible de charger le détail de la mission',
  'api.agents.fetchMissionsError': 'Impossible de charger les missions',
  'api.agents.fetchStatsFailed': 'Impossible de charger les statistiques',
  'api.agents.fetchTemplatesError': 'Impossible de charger les templates',
  'api.agents.fetchToolsError': 'Impossible de charger les tools',
  'api.agents.guidanceError': 'Impossible d’envoyer ton message à l’agent',
  'api.agents.launchRunFailed': 'Impossible de lancer l’exécution',
  'api.agents.loadProposalsFailed': 'Impossible de charger les propositions',
  'api.agents.proposalNotDone':
    'Approuvé, mais l’agent n’a pas pu le faire. Quelque chose a peut-être changé depuis sa demande.',
  'api.agents.regenerateTokenError': 'Impossible de régénérer le token',
  'api.agents.rejectProposalFailed': 'Impossible de rejeter la proposition',
  'api.agents.updateError': 'Impossible de modifier l’agent',
  'api.agents.upsertMemoryFailed': 'Impossible de sauvegarder la mémoire',
}
export default texts
