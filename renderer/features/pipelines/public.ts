import { lend } from '../../core/lend.ts'

/** Chooses the workflow of a card, a board, a project or the workspace. */
export const PipelineContextControls = lend('pipelines', () => import('./context/PipelineContextControls.tsx'))
