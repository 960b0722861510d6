import { lend } from '../../core/lend.ts'

export { useProjectAroundCard } from './data/around-card.ts'
/** For what other features put into the slots of the project page, or open over it. */
export {
  useCardOperations,
  useColumnOperations,
  useLabelOperations,
  useProjectData,
  useProjectOperations,
  useProjectPlace,
  useScopeData,
  useScopeOperations,
} from './page-context.ts'
export type { LabelOperations } from './page-context.ts'
export { useArranging } from './data/arranging.ts'
export { useBoards, useBoardWork, type Board } from './data/boards.ts'
export { projectKeys } from './data/records.ts'
export { columnCalls, type ColumnPlace } from './data/send-column.ts'
export { useProjectMembers } from './members/members.ts'
export { CASE_EXPERIENCE_CONFIG } from './logic/experience.ts'
export { LABEL_COLORS } from './logic/label-colors.ts'
export { Ring } from './overview/Ring.tsx'
export type { ProjectSettingsKind } from './slots.ts'

/** Asks before a column is deleted, and where its cards go. */
export const ColumnDeleteDialog = lend('projects', async () => ({
  default: (await import('./dialogs/ColumnDeleteDialog.tsx')).ColumnDeleteDialog,
}))
