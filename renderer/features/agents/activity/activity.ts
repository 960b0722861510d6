import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import {
  approveProposal,
  listAgentMissions,
  listProposals,
  rejectProposal,
  type MissionRun,
  type ToolProposal,
} from '../../../api/missions.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { useRooms } from '../../../contexts/rooms.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { Answer } from '../../../ui/approval/answers.ts'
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
  const [isRetrying, setRetrying] = useState(false)
  const queryKey = ['ai-activity', user?.id, orgSlug, wsSlug]
  const { data, error, isPending } = useQuery({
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
    isLoading: isPending || isRetrying,
    error: error && !isRetrying ? safeErrorMessage(error, t('aiActivity.error.loadFailed')) : '',
    refresh: list.refresh,
    /** The events of a run say how it stands before the list does. */
    noteStatus: (runId: string, status: MissionRun['status']) =>
      list.change((all) => ({ ...all, runs: all.runs.map((run) => (run.id === runId ? { ...run, status } : run)) })),
    async retry() {
      setRetrying(true)
      await list.reload().catch(() => {})
      setRetrying(false)
    },
    /** A refusal is said beside the question. */
    async answer({ id }: ToolProposal, answer: Answer) {
      const isApproved = answer === 'approve'
      try {
        await (isApproved ? approveProposal : rejectProposal)(orgSlug, wsSlug, id)
      } finally {
        list.refresh()
      }
      addNotification({
        type: isApproved ? 'success' : 'info',
        message: t(`aiActivity.notification.${isApproved ? 'proposalApproved' : 'proposalRejected'}`),
      })
    },
  }
}
export type ActivityData = ReturnType<typeof useActivity>
