/*
 * Declares what the dashboard adds to the app: its screens, a panel, two senders and the groups of
 * texts it uses. The pages stand behind dynamic imports, so their code is fetched only when it is
 * asked for.
 */
import type { Feature } from '../../core/features.ts'

/** True in builds for development. */
declare const __QUILLON_DEVELOPMENT__: boolean

/**
 * Shared by the three paths below, which open the same page.
 */
const load = () => import('./DashboardPage.tsx')
const asks = ['/activation', '/cockpit/views', '/pilotage/dashboard', '/projects', '/projects/portfolio']

const feature: Feature = {
  screens: [
    { path: '', load, asks },
    { path: 'cockpit', load, asks },
    { path: 'dashboard', load, asks },
    // How the home looks on a phone, on any computer.
    ...(__QUILLON_DEVELOPMENT__
      ? [
          {
            path: 'gallery/home-on-phone',
            guard: 'workspace' as const,
            // Outside development the spread adds an empty list and this path does not exist.
            load: () => import('./mobile/MobileDashboardPage.tsx'),
          },
        ]
      : []),
  ],
  panels: [{ type: 'dashboard_activity_feed', load: () => import('./ActivityPanel.tsx') }],
  senders: [
    { kind: 'cockpit-todo', load: () => import('./create/send-todo.ts') },
    { kind: 'mission-todo', load: () => import('./create/send-todo.ts') },
  ],
  texts: ['agents', 'cockpit', 'creation', 'document-parts', 'missions'],
}
export default feature
