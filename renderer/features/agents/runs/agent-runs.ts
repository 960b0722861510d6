import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Agent } from '../../../api/agents.ts'
import {
  launchAgentRun,
  listAgentMissions,
  listProposals,
  type AgentRun,
  type MissionRun,
  type ToolProposal,
} from '../../../api/missions.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { useRooms } from '../../../contexts/rooms.ts'
import { meaningOf, safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { useWaiting } from '../../../ui/approval/answers.ts'
import { useProposalAnswer } from '../activity/answering.ts'
import { newsOfRun } from './run-rows.ts'

interface Work {
  missions: MissionRun[]
  /** Those of this agent that wait for a decision. */
  proposals: ToolProposal[]
  /** What of both could not be read; the rest is as it was. */
  error: string
}
/** Known by its place in the list before the cloud has named it, and after. */
export interface StartedRun extends AgentRun {
  place: number
}
export interface RunOrder {
  objective: string
  maxSteps: number
}
const NOTHING: Work = { missions: [], proposals: [], error: '' }

/**
 * What an agent does: for the tab that shows it and for the number on that tab. It is read once the tab is opened and
 * follows the workspace's events from then on. The runs started here are known until the page is left.
 */
export function useAgentRuns(
  orgSlug: string,
  wsSlug: string,
  agent: Pick<Agent, 'userId'> | null | undefined,
  isOpen: boolean,
) {
  const t = useText()
  const queries = useQueryClient()
  const { currentWorkspace } = useOrgWorkspace()
  const { addNotification } = useNotifications()
  const [launched, setLaunched] = useState<StartedRun[]>([])
  const count = useRef(0)
  const [wasOpened, setOpened] = useState(isOpen)
  if (isOpen && !wasOpened) setOpened(true)

  const userId = agent?.userId ?? ''
  const queryKey = ['agent-runs', orgSlug, wsSlug, userId]
  const { data, isPending } = useQuery({
    queryKey,
    enabled: wasOpened && userId !== '',
    async queryFn({ signal }): Promise<Work> {
      const before = queries.getQueryData<Work>(queryKey) ?? NOTHING
      const [asked, given] = await Promise.allSettled([
        listProposals(orgSlug, wsSlug, { signal }),
        listAgentMissions(orgSlug, wsSlug, userId, { signal }),
      ])
      const errors = [
        asked.status === 'rejected' && safeErrorMessage(asked.reason, t('api.agents.loadProposalsFailed')),
        given.status === 'rejected' && safeErrorMessage(given.reason, t('api.agents.fetchMissionsError')),
      ]
      return {
        proposals:
          asked.status === 'fulfilled'
            ? asked.value.filter(({ actorId, status }) => actorId === userId && status === 'pending')
            : before.proposals,
        missions: given.status === 'fulfilled' ? given.value : before.missions,
        error: [...new Set(errors.filter(Boolean))].join(' '),
      }
    },
  })
  const list = useLiveList<Work>(queryKey)
  useRooms(
    'scope',
    { workspace: wasOpened ? currentWorkspace?.id : undefined },
    { on: { 'mission:updated': list.refresh }, onMissed: list.refresh },
  )
  const readAgain = useEffectEvent(() => data && list.refresh())
  useEffect(() => {
    if (isOpen) readAgain()
  }, [isOpen])

  const { missions, proposals, error } = data ?? NOTHING
  const warn = useEffectEvent(() => isOpen && addNotification({ type: 'error', message: error }))
  useEffect(() => {
    if (error) warn()
  }, [error])

  const waiting = useWaiting(proposals)
  /** Answers when the run has stopped, which may take long: false if it goes on and only its answer got lost. */
  const launch = async ({ objective, maxSteps }: RunOrder): Promise<boolean> => {
    const place = ++count.current
    const begun: StartedRun = { place, runId: '', agentUserId: userId, objective, status: 'running', steps: [] }
    const settle = (run: AgentRun) =>
      setLaunched((all) => all.map((one) => (one.place === place ? { ...run, place } : one)))
    const findUnheard = async () => {
      const all = data && (await listAgentMissions(orgSlug, wsSlug, userId))
      return all?.find((one) => one.objective === objective && !missions.some(({ id }) => id === one.id))
    }
    setLaunched((all) => [begun, ...all])
    try {
      settle(await launchAgentRun(orgSlug, wsSlug, { agentUserId: userId, objective, maxSteps }))
      list.refresh()
      return true
    } catch (failure) {
      // After a clear refusal a run that looks the same is somebody else's.
      const unheard = meaningOf(failure) === 'unanswered' ? await lookBriefly(findUnheard()) : undefined
      const summary = safeErrorMessage(failure, t('agent.error.launchFailed'))
      settle(unheard ? { ...begun, runId: unheard.id } : { ...begun, status: 'failed', summary })
      list.refresh()
      if (!unheard) throw failure
      return false
    }
  }
  return {
    /** Those started here, newest first, each as it stands now. */
    runs: launched.map((run) => newsOfRun(run, missions)),
    missions,
    proposals: waiting,
    pendingCount: waiting.length,
    isLoading: isPending,
    error,
    answer: useProposalAnswer(orgSlug, wsSlug, list.refresh),
    refresh: list.refresh,
    reload: list.reload,
    noteStatus: (runId: string, status: MissionRun['status']) =>
      list.change((all) => ({
        ...all,
        missions: all.missions.map((mission) => (mission.id === runId ? { ...mission, status } : mission)),
      })),
    launch,
  }
}
export type AgentRuns = ReturnType<typeof useAgentRuns>
