/*
 * Offers the orchestration view as a widget whose module loads on demand.
 */
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  widgets: [
    { id: 'orchestration', slot: 'projectOrchestration', load: () => import('./ProjectOrchestrationView.tsx') },
  ],
}
export default feature
