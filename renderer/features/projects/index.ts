import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  screens: [{ path: 'projects/:id', load: () => import('./ProjectPage.tsx') }],
  texts: ['cards'],
}
export default feature
