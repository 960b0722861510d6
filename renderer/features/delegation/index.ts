import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  screens: [{ path: 'delegation', load: () => import('./DelegationPage.tsx') }],
}
export default feature
