import { lend } from '../../core/lend.ts'

/** The steps that cards go through, for whoever keeps such a list: the settings of a workspace, or of a project. */
export const ProgressStatusesEditor = lend('project-settings', () => import('./statuses/ProgressStatusesEditor.tsx'))
