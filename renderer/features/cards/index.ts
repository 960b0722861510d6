import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  widgets: [{ id: 'card-detail', slot: 'projectCard', load: () => import('./detail/ProjectCard.tsx') }],
}
export default feature
