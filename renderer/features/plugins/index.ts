import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  screens: [{ path: 'settings/plugins', load: () => import('./PluginsPage.tsx') }],
}
export default feature
