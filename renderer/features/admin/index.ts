import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  screens: [{ path: '/super-admin', load: () => import('./SuperAdminPage.tsx') }],
}
export default feature
