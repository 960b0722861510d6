import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  widgets: [
    { id: 'board-workflow', slot: 'projectPipeline', load: () => import('./board-view/ScopePipelineView.tsx') },
  ],
}
export default feature
