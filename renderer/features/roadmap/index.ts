/*
 * Offers the roadmap view to the projectRoadmap slot, imported on load.
 */
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  widgets: [{ id: 'roadmap', slot: 'projectRoadmap', load: () => import('./ProjectRoadmapView.tsx') }],
}
export default feature
