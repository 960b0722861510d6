const texts = {
  'admin.aiActivity.detailError': 'The entry could not be loaded.',
  'admin.aiActivity.loadError': 'The AI activity could not be loaded.',
  'admin.errors.detailLoadError': 'This error could not be loaded.',
  'admin.errors.loadError': 'The errors could not be loaded.',
  'admin.errors.updateError': 'The change could not be saved.',
  'api.admin.deleteUserError': 'The account could not be deleted.',
  'api.admin.deleteUserLegalHold': 'This account owns e-mails under a legal hold. Lift the hold before you delete it.',
  'api.admin.deleteUserSharedData':
    'This account owns projects or workspaces that others use. Hand them over before you delete it.',
  'api.admin.discoverAiModelsError': 'The AI models could not be refreshed.',
  'api.admin.fetchAgentStatsError': 'The agents’ figures could not be loaded.',
  'api.admin.fetchAiModelsError': 'The AI models could not be loaded.',
  'api.admin.fetchAlertsError': 'The alerts could not be loaded.',
  'api.admin.fetchAuditLogError': 'The audit log could not be loaded.',
  'api.admin.fetchContextIntelligenceError': 'The context intelligence could not be loaded.',
  'api.admin.fetchGrowthMetricsError': 'The growth figures could not be loaded.',
  'api.admin.fetchOnboardingFunnelError': 'The onboarding funnel could not be loaded.',
  'api.admin.fetchOrgDetailError': 'The organization could not be loaded.',
  'api.admin.fetchOrganizationsError': 'The organizations could not be loaded.',
  'api.admin.fetchRankingsError': 'The rankings could not be loaded.',
  'api.admin.fetchSecurityStatsError': 'The security figures could not be loaded.',
  'api.admin.fetchSiteMetricsError': 'The website’s figures could not be loaded.',
  'api.admin.fetchStatsError': 'The platform’s figures could not be loaded.',
  'api.admin.fetchUsageMetricsError': 'The usage figures could not be loaded.',
  'api.admin.fetchUserDetailError': 'The account could not be loaded.',
  'api.admin.fetchUsersError': 'The users could not be loaded.',
  'api.admin.fetchWorkspaceDetailError': 'The workspace could not be loaded.',
  'api.admin.fetchWorkspaceSupportSummaryError': 'The support summary could not be loaded.',
  'api.admin.fetchWorkspacesError': 'The workspaces could not be loaded.',
  'api.admin.pellLoadError': 'Pell could not be loaded.',
  'api.admin.pellSaveError': 'Pell could not be saved.',
  'api.admin.resetTwoFactorError': 'The two-factor sign-in could not be reset.',
  'api.admin.updateAiModelError': 'The AI model could not be saved.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
