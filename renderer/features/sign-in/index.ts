import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  screens: [{ path: '/login', load: () => import('./LoginPage.tsx') }],
}
export default feature
