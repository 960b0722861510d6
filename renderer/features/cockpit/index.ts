/*
 * Registers the cockpit's widget and texts, and its gallery screen in development builds only;
 * views are imported when their load function is called.
 */
import type { Feature } from '../../core/features.ts'

/** True in builds for development. */
declare const __QUILLON_DEVELOPMENT__: boolean

const feature: Feature = {
  screens: __QUILLON_DEVELOPMENT__
    ? [{ path: 'gallery/widgets', guard: 'workspace', load: () => import('./gallery/WidgetsPage.tsx') }]
    : [],
  widgets: [{ id: 'project-cockpit', slot: 'projectCockpit', load: () => import('./project/ProjectCockpitView.tsx') }],
  texts: ['agents', 'dashboard', 'document-parts'],
}
export default feature
