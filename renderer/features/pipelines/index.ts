import type { Feature } from '../../core/features.ts'

const loadRun = () => import('./run-page/PipelineRunPage.tsx')

const feature: Feature = {
  screens: [
    { path: 'pipelines/:runId', load: loadRun },
    { path: 'settings/pipelines/:runId', load: loadRun },
  ],
  widgets: [
    { id: 'board-workflow', slot: 'projectPipeline', load: () => import('./board-view/ScopePipelineView.tsx') },
  ],
}
export default feature
