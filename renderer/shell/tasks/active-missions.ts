/*
 * Polls the server for a workspace's missions and returns those in an active status.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { listAgentMissions, type MissionRun } from '../../api/missions.ts'

/**
 * Milliseconds between two polls while the query is enabled.
 */
const POLL_MS = 12_000
const ACTIVE_MISSION_STATUSES = new Set<MissionRun['status']>(['queued', 'running', 'awaiting_approval'])

interface Options {
  userId: string | undefined
  orgSlug: string
  wsSlug: string
  mayUseAi: boolean
  open: boolean
}

/** What agents work on in a workspace, whoever started it: none as long as the cloud does not say. */
export function useActiveMissions({ userId, orgSlug, wsSlug, mayUseAi, open }: Options): MissionRun[] {
  const { data, isError, refetch } = useQuery({
    queryKey: ['active-missions', userId, orgSlug, wsSlug],
    queryFn: ({ signal }) => listAgentMissions(orgSlug, wsSlug, undefined, { activeOnly: true, signal }),
    enabled: Boolean(userId && orgSlug && wsSlug && mayUseAi),
    refetchInterval: POLL_MS,
    staleTime: 0,
  })
  // Asks at once when the panel opens, so the list need not wait for the next poll.
  useEffect(() => {
    if (open && mayUseAi) void refetch()
  }, [open, mayUseAi, refetch])
  // The query can still hold earlier data after an error or a lost permission, so both are tested
  // before it is used.
  return isError || !mayUseAi ? [] : (data ?? []).filter(({ status }) => ACTIVE_MISSION_STATUSES.has(status))
}
