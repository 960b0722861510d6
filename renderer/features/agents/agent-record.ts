import { useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query'
import { listAgents, updateAgent, type Agent, type AgentChanges } from '../../api/agents.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { liveList } from '../../core/live-list.ts'

/** The one list of a workspace's agents, for every screen and panel of them. */
export const agentsKey = (orgSlug: string, wsSlug: string) => ['agents', orgSlug, wsSlug]

const turns = new Map<string, Promise<unknown>>()

/** Whatever changes one agent waits for the change before it: a late answer would bring the old state back. */
function inTurn<Result>(agentId: string, work: () => Promise<Result>): Promise<Result> {
  const turn = (turns.get(agentId) ?? Promise.resolve()).then(work, work)
  turns.set(agentId, turn)
  const leave = () => {
    if (turns.get(agentId) === turn) turns.delete(agentId)
  }
  turn.then(leave, leave)
  return turn
}

const replaceIn = (queries: QueryClient, key: readonly string[], agent: Agent) =>
  liveList<Agent[]>(queries, key).change((all) => all.map((one) => (one.id === agent.id ? agent : one)))

/** One agent as it stands, and the way to change it. */
export function useAgentRecord(orgSlug: string, wsSlug: string, agentId: string) {
  const t = useText()
  const queries = useQueryClient()
  const queryKey = agentsKey(orgSlug, wsSlug)
  const { data, error, isPending } = useQuery({ queryKey, queryFn: () => listAgents(orgSlug, wsSlug) })
  const agent = data?.find(({ id }) => id === agentId)
  const newest = () => queries.getQueryData<Agent[]>(queryKey)?.find(({ id }) => id === agentId)
  return {
    agent,
    isLoading: isPending,
    /** The workspace's agents are known, and this is none of them. */
    isMissing: data !== undefined && !agent,
    error: agent || isPending ? '' : safeErrorMessage(error, t('common.loadingError')),
    reload: () => liveList<Agent[]>(queries, queryKey).reload(),
    /** Something else changed it and has the cloud's answer. */
    replace: (changed: Agent) => replaceIn(queries, queryKey, changed),
    /** Waits for earlier changes, so that the new ones can be made from the record that these left. */
    change: (changesOf: (record: Agent | undefined) => AgentChanges) =>
      inTurn(agentId, async () => {
        const changed = await updateAgent(orgSlug, wsSlug, agentId, changesOf(newest()))
        replaceIn(queries, queryKey, changed)
        return changed
      }),
  }
}
export type AgentRecord = ReturnType<typeof useAgentRecord>
