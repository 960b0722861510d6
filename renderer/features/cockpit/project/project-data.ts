import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import type { PilotageDashboard } from '../../../api/pilotage-records.ts'
import { getProjectAiUsage, getProjectPilotageDashboard } from '../../../api/pilotage.ts'
import { getProjectPhaseTracking, getProjectRoadmap, getProjectRoadmapProgress } from '../../../api/roadmap.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { text } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { TextKey } from '../../../core/texts.ts'
import { EMPTY_PILOTAGE_DASHBOARD } from '../empty-dashboard.ts'
import type { CockpitWidgetData, DashboardRoadmapEntry } from '../widget-data.ts'

interface Place {
  orgSlug: string
  wsSlug: string
  projectId: string
  projectName: string
}

/** Without its progress or its phases a roadmap is shown all the same. */
async function readRoadmap({ orgSlug, wsSlug, projectId, projectName }: Place) {
  const missing: TextKey[] = []
  const without = (at: number, what: TextKey) => () => {
    missing[at] = what
    return null
  }
  const [roadmap, progress, phaseTracking] = await Promise.all([
    getProjectRoadmap(orgSlug, wsSlug, projectId),
    getProjectRoadmapProgress(orgSlug, wsSlug, projectId).catch(without(0, 'api.projects.fetchRoadmapProgressError')),
    getProjectPhaseTracking(orgSlug, wsSlug, projectId).catch(without(1, 'api.projects.fetchPhaseTrackingError')),
  ])
  const entry: DashboardRoadmapEntry = { projectId, projectName, roadmap, progress, phaseTracking }
  return { roadmaps: roadmap?.phases?.length ? [entry] : [], missing: missing.find(Boolean) }
}

/**
 * Says after each attempt what could not be read: old figures would pass for new ones, and none for nothing. Nobody has
 * asked for it, so the words name it.
 */
function useComplaint({ isFetching }: { isFetching: boolean }, what: TextKey | false | undefined) {
  const { addNotification } = useNotifications()
  const complain = useEffectEvent((key: TextKey) => addNotification({ type: 'error', message: text(key) }))
  useEffect(() => {
    if (what && !isFetching) complain(what)
  }, [what, isFetching])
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

  // The first load has a place on the page that says so, and the others are tried again by themselves: told once.
  useComplaint(
    { isFetching: false },
    dashboard.isError && dashboard.data !== undefined && 'api.pilotage.loadDashboardFailed',
  )
  useComplaint(roadmaps, roadmaps.isError ? 'api.projects.fetchRoadmapError' : roadmaps.data?.missing)
  useComplaint(usage, usage.isError && 'api.pilotage.loadAiUsageFailed')

  const data: CockpitWidgetData = {
    dashboard: shown,
    events: shown.recentEvents,
    roadmaps: roadmaps.data?.roadmaps ?? [],
    aiUsage: usage.data ?? null,
    unknown: usage.isError ? ['aiUsage'] : [],
    tier2Loading: roadmaps.isPending || usage.isPending,
    orgSlug,
    wsSlug,
    projectId,
    wsBase: `/o/${orgSlug}/w/${wsSlug}`,
    dashboardLoading: !dashboard.data && !dashboard.isError,
    dashboardUnavailable: !dashboard.data && dashboard.isError,
  }
  return { data, isFailed: dashboard.isError, refresh: live.refresh, reload: live.reload }
}
