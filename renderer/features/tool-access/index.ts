/*
 * Registers the settings screen for tool access, loaded on demand, and adds a guarded gallery
 * screen in development builds only.
 */
import type { Feature } from '../../core/features.ts'

/** True in builds for development. */
declare const __QUILLON_DEVELOPMENT__: boolean

const feature: Feature = {
  screens: [
    { path: 'settings/tool-access', load: () => import('./ToolAccessProfilesPage.tsx') },
    ...(__QUILLON_DEVELOPMENT__
      ? [{ path: 'gallery/tool-access', guard: 'workspace' as const, load: () => import('./SamplePage.tsx') }]
      : []),
  ],
}
export default feature
