/*
 * Describes the team feature; its page loads through a dynamic import.
 */
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  texts: ['agents', 'dashboard', 'missions', 'tool-access'],
  screens: [{ path: 'team', load: () => import('./TeamPage.tsx') }],
}
export default feature
