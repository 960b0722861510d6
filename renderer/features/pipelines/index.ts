/*
 * Registers the workflow screens and the board widget with the app. Each is imported only when its
 * `load` is called, and both pages answer under two paths.
 */
import type { Feature } from '../../core/features.ts'

const loadPage = () => import('./page/PipelinesPage.tsx')
const loadRun = () => import('./run-page/PipelineRunPage.tsx')

const feature: Feature = {
  texts: ['missions'],
  screens: [
    { path: 'pipelines', load: loadPage },
    { path: 'settings/pipelines', load: loadPage },
    { path: 'pipelines/:runId', load: loadRun },
    { path: 'settings/pipelines/:runId', load: loadRun },
  ],
  widgets: [
    { id: 'board-workflow', slot: 'projectPipeline', load: () => import('./board-view/ScopePipelineView.tsx') },
  ],
}
export default feature
