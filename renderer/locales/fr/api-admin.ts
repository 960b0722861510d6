import type en from '../en/api-admin.ts'

const texts: Record<keyof typeof en, string> = {
  'admin.aiActivity.detailError': 'Impossible de charger cette entrée',
  'admin.aiActivity.loadError': 'Impossible de charger l’activité IA',
  'admin.errors.detailLoadError': 'Cette erreur n’a pas pu être chargée.',
  'admin.errors.loadError': 'Les erreurs n’ont pas pu être chargées.',
  'admin.errors.updateError': 'La modification n’a pas pu être enregistrée.',
  'api.admin.deleteUserError': 'Impossible de supprimer l’utilisateur',
  'api.admin.deleteUserLegalHold':
    'Ce compte possède des e-mails sous gel juridique. Lève le gel avant de le supprimer.',
  'api.admin.deleteUserSharedData':
    'Ce compte possède des projets ou des espaces utilisés par d’autres personnes. Transfère-les avant de le supprimer.',
  'api.admin.discoverAiModelsError': 'Impossible d’actualiser les modèles IA',
  'api.admin.fetchAgentStatsError': 'Impossible de charger les statistiques des agents',
  'api.admin.fetchAiModelsError': 'Impossible de charger les modèles IA',
  'api.admin.fetchAlertsError': 'Impossible de charger les alertes',
  'api.admin.fetchAuditLogError': 'Impossible de charger le journal d’audit',
  'api.admin.fetchContextIntelligenceError': 'Impossible de charger l’intelligence de contexte',
  'api.admin.fetchGrowthMetricsError': 'Impossible de charger les métriques de croissance',
  'api.admin.fetchOnboardingFunnelError': 'Impossible de charger le parcours d’accueil',
  'api.admin.fetchOrgDetailError': 'Impossible de charger les détails de l’organisation',
  'api.admin.fetchOrganizationsError': 'Impossible de charger les organisations',
  'api.admin.fetchRankingsError': 'Impossible de charger les classements',
  'api.admin.fetchSecurityStatsError': 'Impossible de charger les statistiques de sécurité',
  'api.admin.fetchSiteMetricsError': 'Impossible de charger les métriques du site',
  'api.admin.fetchStatsError': 'Impossible de charger les statistiques admin',
  'api.admin.fetchUsageMetricsError': 'Impossible de charger les métriques d’utilisation',
  'api.admin.fetchUserDetailError': 'Impossible de charger le détail utilisateur',
  'api.admin.fetchUsersError': 'Impossible de charger les utilisateurs',
  'api.admin.fetchWorkspaceDetailError': 'Impossible de charger les détails du workspace',
  'api.admin.fetchWorkspaceSupportSummaryError': 'Impossible de charger le résumé support du workspace',
  'api.admin.fetchWorkspacesError': 'Impossible de charger les workspaces',
  'api.admin.pellLoadError': 'Impossible de charger Pell',
  'api.admin.pellSaveError': 'Impossible d’enregistrer Pell',
  'api.admin.resetTwoFactorError': 'Impossible de réinitialiser la double authentification.',
  'api.admin.updateAiModelError': 'Impossible d’enregistrer le modèle IA',
}
export default texts
