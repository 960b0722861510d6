import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  texts: ['document-parts', 'editor', 'roadmap'],
  widgets: [{ id: 'card-detail', slot: 'projectCard', load: () => import('./detail/ProjectCard.tsx') }],
}
export default feature
