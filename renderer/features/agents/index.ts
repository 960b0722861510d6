import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  texts: ['missions'],
  screens: [
    { path: 'ai-activity', load: () => import('./activity/AiActivityPage.tsx') },
    { path: 'settings/skills', load: () => import('./skills/SkillsPage.tsx') },
  ],
}
export default feature
