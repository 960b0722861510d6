import { useQuery, useQueryClient } from '@tanstack/react-query'
import { listAgentMissions, listProposals, type MissionRun, type ToolProposal } from '../../../api/missions.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { useRooms } from '../../../contexts/rooms.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { useProposalAnswer } from './answering.ts'
import { isActiveRun } from './rows.ts'

interface Activity {
  runs: MissionRun[]
  /** Those that wait for a decision. */
  proposals: ToolProposal[]
  proposalsError: string
}

const POLL_MS = 8000
const NOTHING: Activity = { runs: [], proposals: [], proposalsError: '' }
const isBusy = ({ runs, proposals }: Activity = NOTHING) => proposals.length > 0 || runs.some(isActiveRun)

/** What the agents of a workspace do, kept up to date by its events, and by a poll while something goes on. */
export function useActivity(orgSlug: string, wsSlug: string) {
  const t = useText()
  const queries = useQueryClient()
  const { user } = useAuth()
  const { currentWorkspace } = useOrgWorkspace()
  const { addNotification } = useNotifications()
  const queryKey = ['ai-activity', user?.id, orgSlug, wsSlug]
  const { data, error, isPending, isFetching } = useQuery({
    queryKey,
    async queryFn({ signal }): Promise<Activity> {
      const asked = listProposals(orgSlug, wsSlug, { signal }).then(
        (all) => ({ proposals: all.filter(({ status }) => status === 'pending'), proposalsError: '' }),
        (failure: unknown) => ({
          proposals: queries.getQueryData<Activity>(queryKey)?.proposals ?? [],
          proposalsError: safeErrorMessage(failure, t('api.agents.loadProposalsFailed')),
        }),
      )
      return { runs: await listAgentMissions(orgSlug, wsSlug, undefined, { signal }), ...(await asked) }
    },
    refetchInterval: ({ state }) => isBusy(state.data) && POLL_MS,
    refetchOnWindowFocus: ({ state }) => isBusy(state.data) && 'always',
  })
  const list = useLiveList<Activity>(queryKey)
  const answer = useProposalAnswer(orgSlug, wsSlug, list.refresh)
  useRooms(
    'scope',
    { workspace: currentWorkspace?.id },
    {
      on: { 'mission:updated': list.refresh },
      onMissed: list.refresh,
      onRefused: () => addNotification({ type: 'error', message: t('realtime.joinDenied') }),
    },
  )
  return {
    ...(data ?? NOTHING),
    isKnown: data !== undefined,
    isLoading: isPending,
    isFetching,
    error: error ? safeErrorMessage(error, t('aiActivity.error.loadFailed')) : '',
    refresh: list.refresh,
    /** The events of a run say how it stands before the list does. */
    noteStatus: (runId: string, status: MissionRun['status']) =>
      list.change((all) => ({ ...all, runs: all.runs.map((run) => (run.id === runId ? { ...run, status } : run)) })),
    retry: list.reload,
    answer,
  }
}
export type ActivityData = ReturnType<typeof useActivity>
