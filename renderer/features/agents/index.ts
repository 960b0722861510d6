import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  screens: [{ path: 'settings/skills', load: () => import('./skills/SkillsPage.tsx') }],
}
export default feature
