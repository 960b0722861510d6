/*
 * Describes the delegation screen, whose page is imported on demand.
 */
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  texts: ['missions'],
  screens: [{ path: 'delegation', load: () => import('./DelegationPage.tsx') }],
}
export default feature
