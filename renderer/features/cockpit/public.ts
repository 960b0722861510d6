import { lend } from '../../core/lend.ts'

/** A view of a cockpit with everything that can be done to it, for the page that hosts it. */
export const CockpitBoard = lend('cockpit', async () => ({
  default: (await import('./board/CockpitBoard.tsx')).CockpitBoard,
}))
export { useCockpitRoom } from './data/room.ts'
export { useCockpitViews } from './data/views.ts'
export { EMPTY_PILOTAGE_DASHBOARD } from './empty-dashboard.ts'
export { isChatOnlyLayout } from './logic/layout.ts'
export type { CardPanelTarget, CockpitWidgetActions, CockpitWidgetData, DashboardRoadmapEntry } from './widget-data.ts'
