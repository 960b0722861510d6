import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useSyncExternalStore } from 'react'
import { getAgentStats, getAgentStatsSummary, listAgents, type Agent } from '../../../api/agents.ts'
import { listAgentMissions } from '../../../api/missions.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useRooms } from '../../../contexts/rooms.ts'
import { useWorkspaceMembers, useWorkspaceTeams } from '../../../contexts/workspace-members.ts'
import { createGate } from '../../../core/gate.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { agentsKey } from '../../agents/public.ts'

/** A workspace can have a hundred agents, and each has figures of its own. */
const asking = createGate(6)

/** People only read that something could not be loaded: the reason goes into the log. */
function useFailureLog(step: string, error: unknown) {
  const log = useEffectEvent(() => {
    if (error) console.warn(`[TeamPage] ${step} failed`, error)
  })
  useEffect(() => log(), [error])
}

export const archivedKey = (orgSlug: string, wsSlug: string) => ['archived-agents', orgSlug, wsSlug]

const STATS = 'agent-stats'
const statsKey = (orgSlug: string, wsSlug: string) => [STATS, orgSlug, wsSlug]

/** The figures of one agent, asked for by whoever shows them. */
export const useAgentStats = (orgSlug: string, wsSlug: string, agentId: string) =>
  useQuery({
    queryKey: [...statsKey(orgSlug, wsSlug), agentId],
    queryFn: () => asking(() => getAgentStats(orgSlug, wsSlug, agentId)),
    refetchOnMount: 'always',
  }).data

/** Why the figures of some agent are missing; null while none are. */
export function useStatsFailure(orgSlug: string, wsSlug: string) {
  const queries = useQueryClient()
  const cache = queries.getQueryCache()
  const failure = useSyncExternalStore(
    (listener) =>
      cache.subscribe(({ type, query }) => {
        if (type === 'updated' && query.queryKey[0] === STATS) listener()
      }),
    () =>
      cache.findAll({ queryKey: statsKey(orgSlug, wsSlug), type: 'active' }).find(({ state }) => state.error)?.state
        .error ?? null,
  )
  useFailureLog('agent stats refresh', failure)
  return failure
}

/** Who works in a workspace, and which agents are at it now. */
export function useTeamData(orgSlug: string, wsSlug: string) {
  const mayUseAi = usePermissions().can('ai.use')
  const at = [orgSlug, wsSlug]
  const agents = useQuery({
    queryKey: agentsKey(orgSlug, wsSlug),
    queryFn: () => listAgents(orgSlug, wsSlug),
    refetchOnMount: 'always',
  })
  const members = useWorkspaceMembers(orgSlug, wsSlug)
  const teams = useWorkspaceTeams(orgSlug, wsSlug)
  const summary = useQuery({
    queryKey: ['agent-stats-summary', ...at],
    queryFn: () => getAgentStatsSummary(orgSlug, wsSlug),
    refetchOnMount: 'always',
  })
  const missions = useQuery({
    queryKey: ['active-missions', ...at],
    queryFn: () => listAgentMissions(orgSlug, wsSlug, undefined, { activeOnly: true }),
    enabled: mayUseAi,
    refetchOnMount: 'always',
  })
  const lists = [agents, members, summary, teams]
  const failed = lists.findIndex(({ error }) => error)
  const failure = lists[failed]
  const refreshes = ['agents', 'members', 'agents', 'teams']
  useFailureLog(failure?.data ? `${refreshes[failed]} refresh` : 'initial load', failure?.error)
  useFailureLog(`mission status ${missions.data ? 'refresh' : 'initial load'}`, missions.error)
  const known = { agents: Boolean(agents.data), members: Boolean(members.data), teams: Boolean(teams.data) }
  const isAnybodyKnown = known.agents || known.members
  return {
    agents: agents.data ?? [],
    members: members.data ?? [],
    teams: teams.data ?? [],
    summary: summary.data,
    running: new Set(
      (missions.data ?? []).filter(({ status }) => status === 'running').map(({ agentUserId }) => agentUserId),
    ),
    /** Which lists are there, whether or not they were read again since: one can be missing beside the others. */
    known,
    isAnybodyKnown,
    /** A list that failed and is tried again takes nothing away from the others. */
    isLoading: [agents, members, teams].some(
      ({ isLoading, errorUpdateCount }) => isLoading && !(isAnybodyKnown && errorUpdateCount > 0),
    ),
    error: failure?.error ?? null,
    isRetrying: lists.some(({ isFetching }) => isFetching),
    missionsError: mayUseAi ? missions.error : null,
    retry: () => Promise.all([...lists, ...(mayUseAi ? [missions] : [])].map(({ refetch }) => refetch())),
    reloadTeams: teams.refetch,
  }
}
export type TeamData = ReturnType<typeof useTeamData>

const TOLD = {
  completed: ['success', 'team.missionCompleted'],
  failed: ['error', 'team.missionFailed'],
  cancelled: ['info', 'team.missionCancelled'],
} as const

/** Follows the missions of the workspace: what many events say is read again once. */
export function useLiveMissions(orgSlug: string, wsSlug: string, workspaceId: string) {
  const t = useText()
  const { addNotification } = useNotifications()
  const lists = [
    useLiveList<Agent[]>(agentsKey(orgSlug, wsSlug)),
    useLiveList(['agent-stats-summary', orgSlug, wsSlug]),
    useLiveList(['active-missions', orgSlug, wsSlug]),
    useLiveList(statsKey(orgSlug, wsSlug)),
  ]
  const refresh = () => {
    for (const list of lists) list.refresh()
  }
  useRooms(
    'scope',
    { workspace: workspaceId },
    {
      on: {
        'mission:updated'({ status }: { status: string }) {
          const isKnown = Object.hasOwn(TOLD, status)
          if (!isKnown && status !== 'running') return
          refresh()
          if (!isKnown) return
          const [type, words] = TOLD[status as keyof typeof TOLD]
          addNotification({ type, message: t(words) })
        },
      },
      onMissed: refresh,
      onRefused: () => addNotification({ type: 'error', message: t('realtime.joinDenied') }),
    },
  )
}
