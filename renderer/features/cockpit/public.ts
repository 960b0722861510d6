import { lend } from '../../core/lend.ts'

/** A view of a cockpit with everything that can be done to it, for the page that hosts it. */
export const CockpitBoard = lend('cockpit', async () => ({
  default: (await import('./board/CockpitBoard.tsx')).CockpitBoard,
}))
/** A widget where its page has put it. It fills its place. */
export const FixedWidget = lend('cockpit', async () => ({
  default: (await import('./grid/FixedWidget.tsx')).FixedWidget,
}))
export const ActivityFeedWidget = lend('cockpit', () => import('./activity/ActivityFeedWidget.tsx'))
export const FadeUpIn = lend('cockpit', async () => ({ default: (await import('./kit/effects.tsx')).FadeUpIn }))
/** What one agent is doing right now: a row of a list. */
export const HorizonAgentCard = lend('cockpit', async () => ({
  default: (await import('./widgets/horizon/HorizonAgentCard.tsx')).HorizonAgentCard,
}))
/** How a workflow stands: a row of a list. */
export const HorizonPipelineRow = lend('cockpit', async () => ({
  default: (await import('./widgets/horizon/HorizonPipelineRow.tsx')).HorizonPipelineRow,
}))
export const WidgetBarList = lend('cockpit', async () => ({ default: (await import('./kit/tiles.tsx')).WidgetBarList }))
export const WidgetStatTile = lend('cockpit', async () => ({
  default: (await import('./kit/tiles.tsx')).WidgetStatTile,
}))
/** What somebody did, in one row. */
export const ActivityFeedItem = lend('cockpit', async () => ({
  default: (await import('./activity/ActivityFeedItem.tsx')).ActivityFeedItem,
}))
export const MissionCardProgress = lend('cockpit', async () => ({
  default: (await import('./widgets/pilotage/MissionCardProgress.tsx')).MissionCardProgress,
}))
/** How a mission stands, and the way to change it. */
export const MissionStatusMenu = lend('cockpit', async () => ({
  default: (await import('./widgets/pilotage/MissionStatusMenu.tsx')).MissionStatusMenu,
}))
export { eventIconStyle } from './activity/look.ts'
export {
  eventMetadata,
  firstMetadataString,
  metadataString,
  resolveEventTargetId,
  statusChangeOf,
} from './activity/metadata.ts'
export { cockpitStatusLabel, eventSummaryText, toolProposalLabel } from './activity/summary.ts'
export { readAgentMemories } from './data/agent-memories.ts'
export { useAttempt } from './data/attempt.ts'
export { useBriefing } from './data/briefing.ts'
export { updateDecision, updateMission, updateTodo } from './data/change-records.ts'
export { useProposalAnswers } from './data/proposal-answers.ts'
export { useCockpitRoom } from './data/room.ts'
export { useCockpitViews } from './data/views.ts'
export { EMPTY_PILOTAGE_DASHBOARD } from './empty-dashboard.ts'
export { isChatOnlyLayout } from './logic/layout.ts'
export type { CardPanelTarget, CockpitWidgetActions, CockpitWidgetData, DashboardRoadmapEntry } from './widget-data.ts'
export { assessMissionRisk, MISSION_STATUS_HUES, MISSION_STATUSES, type RiskReason } from './logic/mission-risk.ts'
export { dayCounts, type DayCount } from './widgets/horizon/day-counts.ts'
export { agentFleetStatus } from './widgets/horizon/fleet-status.ts'
