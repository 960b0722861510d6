import { useQuery, useQueryClient, type QueryKey } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import { listDocumentSummaries } from '../../../api/documents.ts'
import type { PilotageDashboard } from '../../../api/pilotage-records.ts'
import { getPilotageDashboard } from '../../../api/pilotage.ts'
import { getProjectPortfolio, listWorkspaceProjects, type ProjectPortfolio } from '../../../api/projects.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useSupportAccess } from '../../../contexts/support-access.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { useProjectList } from '../../../shell/projects/project-list.ts'
import { mayConcern } from './concerns.ts'
import {
  NO_ROADMAPS,
  NO_SUPPORTING_DATA,
  readRoadmaps,
  readSupportingData,
  type Roadmaps,
  type SupportingData,
} from './supporting-data.ts'

/** What a workspace's home shows: first what it can't do without, then everything beside it. */
export function useDashboardData(orgSlug: string, wsSlug: string, enabled = true) {
  const t = useText()
  const queries = useQueryClient()
  const { can } = usePermissions()
  const support = useSupportAccess()?.currentSupportAccess
  const isLookingOn = support?.organization.slug === orgSlug && support.workspace.slug === wsSlug
  const canApprove = can('pipeline.approve')
  const canUseAi = can('ai.use')
  const canReadPipelines = can('pipeline.read')
  const canReadDocuments = can('document.read')
  const place = { orgSlug, wsSlug }

  const mainKey = ['dashboard', orgSlug, wsSlug]
  const main = useQuery({
    queryKey: mainKey,
    enabled,
    queryFn: async () => {
      const [cockpit, projects] = await Promise.all([
        getPilotageDashboard(orgSlug, wsSlug),
        listWorkspaceProjects(orgSlug, wsSlug),
      ])
      return { cockpit, projects }
    },
  })
  const portfolioKey = ['dashboard-portfolio', orgSlug, wsSlug]
  const portfolio = useQuery({
    queryKey: portfolioKey,
    enabled,
    queryFn: () => getProjectPortfolio(orgSlug, wsSlug),
  })

  // What is read again together goes one after the other, and never all at once.
  const after = (...keys: QueryKey[]) =>
    Promise.allSettled(keys.map(async (queryKey) => queries.getQueryCache().find({ queryKey })?.promise))
  // The first screen doesn't wait behind thirty requests.
  const isNext = enabled && !main.isPending && !portfolio.isPending
  const restKey = ['dashboard-rest', orgSlug, wsSlug, canApprove, canUseAi, canReadPipelines, isLookingOn]
  const rest = useQuery({
    queryKey: restKey,
    enabled: isNext,
    queryFn: async () => {
      await after(mainKey, portfolioKey)
      const known = queries.getQueryData<SupportingData>(restKey)
      return readSupportingData({ ...place, canApprove, canUseAi, canReadPipelines, isLookingOn }, known)
    },
  })
  const documentsKey = ['dashboard-documents', orgSlug, wsSlug, canReadDocuments]
  const documents = useQuery({
    queryKey: documentsKey,
    enabled: isNext,
    queryFn: async () => {
      await after(mainKey, portfolioKey)
      return canReadDocuments ? listDocumentSummaries(orgSlug, wsSlug) : { data: [], total: 0 }
    },
  })
  const roadmapsKey = ['dashboard-roadmaps', orgSlug, wsSlug]
  const roadmaps = useQuery({
    queryKey: roadmapsKey,
    enabled: isNext,
    queryFn: async () => {
      await after(mainKey, portfolioKey, restKey)
      const projects = queries.getQueryData<ProjectPortfolio>(portfolioKey)?.projects ?? []
      return readRoadmaps(place, projects, queries.getQueryData<Roadmaps>(roadmapsKey))
    },
  })

  const liveMain = useLiveList<NonNullable<typeof main.data>>(mainKey)
  const livePortfolio = useLiveList<ProjectPortfolio>(portfolioKey)
  const liveRest = useLiveList<SupportingData>(restKey)
  const liveDocuments = useLiveList<NonNullable<typeof documents.data>>(documentsKey)
  const liveRoadmaps = useLiveList<Roadmaps>(roadmapsKey)

  const known = rest.data ?? NO_SUPPORTING_DATA
  const errors = {
    ...known.errors,
    ...(documents.error && { documents: safeErrorMessage(documents.error, t('api.documents.fetchError')) }),
  }
  const failure = main.error ?? portfolio.error
  const isWhole = main.data !== undefined && portfolio.data !== undefined
  // A query is another object at each drawing. With one in what follows, all widgets would be drawn again each time.
  const isMissing = {
    portfolio: portfolio.isError,
    supporting: Object.keys(known.errors).length > 0,
    documents: documents.isError,
    roadmaps: roadmaps.data?.error,
  }
  /** Soon, with whatever else changes until then. `kind` is that of the record that has changed, if it was only one. */
  const refresh = (kind?: string) => {
    liveMain.refresh()
    if (isMissing.portfolio || mayConcern(kind, 'portfolio')) livePortfolio.refresh()
    if (isMissing.supporting || mayConcern(kind, 'supporting')) liveRest.refresh()
    if (isMissing.documents || mayConcern(kind, 'documents')) liveDocuments.refresh()
    if (isMissing.roadmaps || mayConcern(kind, 'roadmaps')) liveRoadmaps.refresh()
  }

  // The events of the home don't tell of projects that come, go or get another name. The frame's list follows them.
  const list = useProjectList()
  const names = list.isLoading ? null : JSON.stringify(list.projects.map(({ id, name }) => [id, name]))
  const knownNames = useRef(names)
  const followProjects = useEffectEvent(() => refresh())
  useEffect(() => {
    if (knownNames.current && names && names !== knownNames.current) followProjects()
    knownNames.current = names
  }, [names])

  return {
    ...known,
    cockpit: isWhole ? main.data.cockpit : null,
    projects: isWhole ? main.data.projects : [],
    portfolio: isWhole ? portfolio.data : null,
    documents: documents.data?.data ?? [],
    documentsTotal: documents.data?.total ?? 0,
    roadmaps: (roadmaps.data ?? NO_ROADMAPS).roadmaps,
    errors,
    tier1Loading: enabled && (main.isPending || portfolio.isPending),
    tier2Loading: enabled && (rest.isPending || documents.isPending || roadmaps.isPending),
    tier1Error: failure && safeErrorMessage(failure, t('common.loadingError')),
    /** What went wrong first. Everything else is there all the same. */
    tier2Error: Object.values(errors)[0] ?? roadmaps.data?.error ?? null,
    /** What the cloud has answered to a change shows before the next load says so too. */
    change(update: (cockpit: PilotageDashboard) => PilotageDashboard) {
      liveMain.change((all) => ({ ...all, cockpit: update(all.cockpit) }), { isWhole: true })
    },
    refresh,
    async reload() {
      await Promise.all([liveMain.reload(), livePortfolio.reload()])
      await Promise.all([liveRest.reload(), liveDocuments.reload(), liveRoadmaps.reload()])
    },
  }
}

export type DashboardDataState = ReturnType<typeof useDashboardData>
