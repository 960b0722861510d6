import { useQuery } from '@tanstack/react-query'
import { getProjectAiUsage, getProjectPilotageDashboard, type PilotageDashboard } from '../../../api/pilotage.ts'
import { getProjectPhaseTracking, getProjectRoadmap, getProjectRoadmapProgress } from '../../../api/roadmap.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { EMPTY_PILOTAGE_DASHBOARD } from '../empty-dashboard.ts'
import type { CockpitWidgetData, DashboardRoadmapEntry } from '../widget-data.ts'

interface Place {
  orgSlug: string
  wsSlug: string
  projectId: string
  projectName: string
}

async function readRoadmap({ orgSlug, wsSlug, projectId, projectName }: Place): Promise<DashboardRoadmapEntry[]> {
  const [roadmap, progress, phaseTracking] = await Promise.all([
    getProjectRoadmap(orgSlug, wsSlug, projectId),
    getProjectRoadmapProgress(orgSlug, wsSlug, projectId).catch(() => null),
    getProjectPhaseTracking(orgSlug, wsSlug, projectId).catch(() => null),
  ])
  return roadmap?.phases?.length ? [{ projectId, projectName, roadmap, progress, phaseTracking }] : []
}

/** What the widgets of a project's cockpit show. Each part fails by itself. */
export function useProjectCockpitData(place: Place) {
  const { orgSlug, wsSlug, projectId } = place
  const key = ['project-dashboard', orgSlug, wsSlug, projectId]
  const dashboard = useQuery({
    queryKey: key,
    queryFn: () => getProjectPilotageDashboard(orgSlug, wsSlug, projectId),
  })
  const roadmaps = useQuery({
    queryKey: ['project-dashboard-roadmap', orgSlug, wsSlug, projectId],
    queryFn: () => readRoadmap(place),
  })
  const usage = useQuery({
    queryKey: ['project-ai-usage', orgSlug, wsSlug, projectId],
    queryFn: () => getProjectAiUsage(orgSlug, wsSlug, projectId),
  })
  const live = useLiveList<PilotageDashboard>(key)
  const shown = dashboard.data ?? EMPTY_PILOTAGE_DASHBOARD
  const data: CockpitWidgetData = {
    dashboard: shown,
    events: shown.recentEvents,
    roadmaps: roadmaps.data ?? [],
    aiUsage: usage.data ?? null,
    orgSlug,
    wsSlug,
    projectId,
    wsBase: `/o/${orgSlug}/w/${wsSlug}`,
    dashboardLoading: !dashboard.data && !dashboard.isError,
    dashboardUnavailable: !dashboard.data && dashboard.isError,
  }
  return { data, isFailed: dashboard.isError, refresh: live.refresh, reload: live.reload }
}
