import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  texts: ['pipelines', 'project-settings', 'sign-in'],
  screens: [
    { path: 'settings', load: () => import('./workspace/WorkspaceSettingsPage.tsx') },
    { path: '/settings', load: () => import('./account/SettingsPage.tsx') },
    { path: '/o/:orgSlug/settings', load: () => import('./organization/OrgSettingsPage.tsx') },
  ],
}
export default feature
