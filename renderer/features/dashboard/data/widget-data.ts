import type { CockpitEvent } from '../../../api/pilotage-records.ts'
import { EMPTY_PILOTAGE_DASHBOARD, type CockpitWidgetData } from '../../cockpit/public.ts'
import type { DashboardDataState } from './dashboard-data.ts'

/** What the home hands to its widgets. */
export const widgetDataOf = (
  { orgSlug, wsSlug }: { orgSlug: string; wsSlug: string },
  home: DashboardDataState,
  events: readonly CockpitEvent[],
): CockpitWidgetData => ({
  dashboard: home.cockpit ?? EMPTY_PILOTAGE_DASHBOARD,
  events,
  orgSlug,
  wsSlug,
  wsBase: `/o/${orgSlug}/w/${wsSlug}`,
  portfolio: home.portfolio,
  pipelines: home.pipelines,
  pendingApprovals: home.pendingApprovals,
  agentPendingProposals: home.agentPendingProposals,
  areGatesUnknown: Boolean(home.errors.pendingApprovals ?? home.errors.agentPendingProposals),
  unknown: (['aiUsage', 'documents', 'pipelines'] as const).filter((part) => home.errors[part]),
  aiUsage: home.aiUsage,
  documents: home.documents,
  documentsTotal: home.documentsTotal,
  roadmaps: home.roadmaps,
  tier2Loading: home.tier2Loading,
  dashboardLoading: !home.cockpit && home.tier1Loading,
  dashboardUnavailable: !home.cockpit && !home.tier1Loading && home.tier1Error !== null,
})
