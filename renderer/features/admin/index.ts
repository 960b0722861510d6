/*
 * Registers the admin console with the program: one screen and the panels that open over it. The
 * code of each is imported when its load function is called.
 */
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  screens: [{ path: '/super-admin', load: () => import('./SuperAdminPage.tsx') }],
  /** They open over the console's tabs, with `useOpenPanels`. */
  panels: [
    { type: 'admin-error-issue', load: () => import('./errors/AdminErrorIssuePanel.tsx') },
    { type: 'admin-org', load: () => import('./places/AdminOrganizationDetailPanel.tsx') },
    { type: 'admin-pell-conversation', load: () => import('./assistant/PellConversationPanel.tsx') },
    { type: 'admin-user', load: () => import('./people/AdminUserDetailPanel.tsx') },
    { type: 'admin-workspace', load: () => import('./places/AdminWorkspaceDetailPanel.tsx') },
    {
      type: 'admin-workspace-ai',
      // A loader hands over a module with a default export. This panel is a named export of the
      // workspace panel's module, so it is wrapped to fit.
      load: async () => ({ default: (await import('./places/AdminWorkspaceDetailPanel.tsx')).AdminWorkspaceAiPanel }),
    },
  ],
}
export default feature
