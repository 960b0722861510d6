/*
 * Declares a public screen for the catch-all path, its page imported only when `load` runs.
 */
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  screens: [{ path: '*', guard: 'public', load: () => import('./NotFoundPage.tsx') }],
}
export default feature
