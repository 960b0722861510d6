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
export { useProjectMembers } from './members/members.ts'
export { CASE_EXPERIENCE_CONFIG } from './logic/experience.ts'
export { LABEL_COLORS } from './logic/label-colors.ts'
export { Ring } from './overview/Ring.tsx'
