import { lend } from '../../core/lend.ts'

export type { FileText } from './files/CodeFileViewer.tsx'

/** A file of a repository, to be read. */
export const CodeFileViewer = lend('missions', () => import('./files/CodeFileViewer.tsx'))
/** Every event of one run, for the screens of agents. */
export const MissionEventTimeline = lend('missions', () => import('./timeline/MissionEventTimeline.tsx'))
/** Why an agent could not work, and the way to mend it. */
export const RunFailure = lend('missions', () => import('./failure/RunFailure.tsx'))
/** A question that a workflow asks before it starts. */
export const WorkflowInputRow = lend('missions', () => import('./launch/lent-input-row.ts'))
export { validateWorkflowInputValue } from './launch/values.ts'
export { useFollowedRun } from './data/followed-run.ts'
export { getMissionDisplayStatus } from './logic/run-status.ts'
export { buildAttentionQuestionView, parseBlockerFailure, unsaidTitle } from './attention/item-texts.ts'
export { failureTitle } from './failure/failure-kind.ts'
export { extractNumberedChoices } from './attention/numbered-choices.ts'
