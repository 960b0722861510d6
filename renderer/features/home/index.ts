/*
 * Ties the root path to the home page, imported on demand.
 */
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  screens: [{ path: '/', load: () => import('./HomePage.tsx') }],
}
export default feature
