import { useQuery, useQueryClient } from '@tanstack/react-query'
import { getPilotageDashboard, type PilotageDashboard } from '../../../api/pilotage.ts'
import { getProjectPortfolio, listWorkspaceProjects } from '../../../api/projects.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useSupportAccess } from '../../../contexts/support-access.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { NO_SUPPORTING_DATA, readSupportingData, type SupportingData } from './supporting-data.ts'

/** What a workspace's home shows: first what it can't do without, then everything beside it. */
export function useDashboardData(orgSlug: string, wsSlug: string, enabled = true) {
  const t = useText()
  const queries = useQueryClient()
  const { can } = usePermissions()
  const support = useSupportAccess()?.currentSupportAccess
  const isLookingOn = support?.organization.slug === orgSlug && support.workspace.slug === wsSlug
  const canApprove = can('pipeline.approve')
  const canUseAi = can('ai.use')

  const mainKey = ['dashboard', orgSlug, wsSlug]
  const main = useQuery({
    queryKey: mainKey,
    enabled,
    queryFn: async () => {
      const [cockpit, projects, portfolio] = await Promise.all([
        getPilotageDashboard(orgSlug, wsSlug),
        listWorkspaceProjects(orgSlug, wsSlug),
        getProjectPortfolio(orgSlug, wsSlug),
      ])
      return { cockpit, projects, portfolio }
    },
  })
  const restKey = ['dashboard-rest', orgSlug, wsSlug, canApprove, canUseAi, isLookingOn]
  const rest = useQuery({
    queryKey: restKey,
    // The first screen doesn't wait behind thirty requests.
    enabled: enabled && !main.isPending,
    queryFn: async () => {
      // Both are read again together: one after the other, the cloud never gets more than six requests at once.
      await queries
        .getQueryCache()
        .find({ queryKey: mainKey })
        ?.promise?.catch(() => {})
      const projects = queries.getQueryData<typeof main.data>(mainKey)?.portfolio.projects ?? []
      return readSupportingData(
        { orgSlug, wsSlug, canApprove, canUseAi, isLookingOn, projects },
        queries.getQueryData<SupportingData>(restKey),
      )
    },
  })
  const liveMain = useLiveList<NonNullable<typeof main.data>>(mainKey)
  const liveRest = useLiveList<SupportingData>(restKey)
  return {
    cockpit: main.data?.cockpit ?? null,
    projects: main.data?.projects ?? [],
    portfolio: main.data?.portfolio ?? null,
    ...(rest.data ?? NO_SUPPORTING_DATA),
    tier1Loading: enabled && main.isPending,
    tier2Loading: enabled && rest.isPending,
    tier1Error: main.isError ? safeErrorMessage(main.error, t('common.loadingError')) : null,
    tier2Error: rest.data?.error ?? null,
    /** What the cloud has answered to a change shows before the next load says so too. */
    change(update: (cockpit: PilotageDashboard) => PilotageDashboard) {
      liveMain.change((all) => ({ ...all, cockpit: update(all.cockpit) }), { isWhole: true })
    },
    /** Soon, with whatever else changes until then. */
    refresh() {
      liveMain.refresh()
      liveRest.refresh()
    },
    async reload() {
      await liveMain.reload()
      await liveRest.reload()
    },
  }
}

export type DashboardData = ReturnType<typeof useDashboardData>
