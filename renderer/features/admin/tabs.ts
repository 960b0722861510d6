import type { AdminStats } from '../../api/admin-records.ts'
import type { AdminTab } from '../../contexts/admin-tab.tsx'
import { withTexts, type Load } from '../../core/features.ts'
import type { AdminLoad } from './data/use-admin-load.ts'

/** What every tab may read; most have no use for it. */
export interface AdminTabProps {
  /** The platform's figures, loaded once for the whole console. */
  stats: AdminLoad<AdminStats>
}

/** What each tab of the console shows. */
export const TAB_BODIES: Record<AdminTab, Load<AdminTabProps>> = {
  'ai-models': () => import('./models/AdminAiModelsTab.tsx'),
  agents: () => import('./insights/AdminAgentsTab.tsx'),
  alerts: () => import('./alerts/AdminAlertsTab.tsx'),
  'audit-log': () => import('./insights/AdminAuditLogTab.tsx'),
  // The hints about mail providers are those of the plugins.
  communications: withTexts('plugins', async () => import('./communications/AdminCommunicationsTab.tsx')),
  'context-intelligence': () => import('./insights/context/ContextIntelligenceTab.tsx'),
  dashboard: () => import('./dashboard/AdminDashboardTab.tsx'),
  errors: () => import('./errors/AdminErrorsTab.tsx'),
  feedback: () => import('./feedback/AdminFeedbackTab.tsx'),
  onboarding: () => import('./insights/AdminOnboardingTab.tsx'),
  organizations: () => import('./places/AdminOrganizationsTab.tsx'),
  pell: () => import('./assistant/PellAdminTab.tsx'),
  rankings: () => import('./insights/AdminRankingsTab.tsx'),
  security: () => import('./insights/AdminSecurityTab.tsx'),
  users: () => import('./people/AdminUsersTab.tsx'),
  website: () => import('./insights/AdminWebsiteTab.tsx'),
  workspaces: () => import('./places/AdminWorkspacesTab.tsx'),
}
