import { useQuery, useQueryClient } from '@tanstack/react-query'
import { listAgents, updateAgent, type Agent, type AgentChanges } from '../../api/agents.ts'
import { RefusedError } from '../../api/errors.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { useLiveList } from '../../core/live-list.ts'
import { oneByOne } from '../../core/one-by-one.ts'
import { newestIn, patchOnce } from '../../ui/forms/change-once.ts'

/** The one list of a workspace's agents, for every screen and panel of them. */
export const agentsKey = (orgSlug: string, wsSlug: string) => ['agents', orgSlug, wsSlug]

/** Whatever changes one agent waits for the change before it: a late answer would bring the old state back. */
const inTurn = oneByOne()

/** Each stands for itself, so that one which the record has already need not be sent. */
const ALONE = ['name', 'description', 'roleId', 'autonomyMode', 'chatReadScope', 'rules', 'skills'] as const

/** Without what the record has already: somebody at another computer may have changed that since it was read. */
function onlyNews(changes: AgentChanges, record: Agent): AgentChanges {
  const news = { ...changes }
  for (const key of ALONE) if (JSON.stringify(changes[key]) === JSON.stringify(record[key])) delete news[key]
  return Object.keys(news).length ? news : changes
}

/** Agents whose last change failed. It may have arrived all the same, and then the record is older than the cloud's. */
const unsure = new Set<string>()

/** One agent as it stands, and the way to change it. */
export function useAgentRecord(orgSlug: string, wsSlug: string, agentId: string) {
  const t = useText()
  const queries = useQueryClient()
  const queryKey = agentsKey(orgSlug, wsSlug)
  const { data, error, isPending } = useQuery({
    queryKey,
    queryFn: () => listAgents(orgSlug, wsSlug),
    // No event tells of what others change.
    refetchOnWindowFocus: true,
  })
  const list = useLiveList<Agent[]>(queryKey)
  const read = newestIn(list, () => listAgents(orgSlug, wsSlug))
  const agent = data?.find(({ id }) => id === agentId)
  const newest = () => queries.getQueryData<Agent[]>(queryKey)?.find(({ id }) => id === agentId)
  return {
    agent,
    isLoading: isPending,
    /** The workspace's agents are known, and this is none of them. */
    isMissing: data !== undefined && !agent,
    error: agent || isPending ? '' : safeErrorMessage(error, t('common.loadingError')),
    reload: list.reload,
    /**
     * For what must not rest on an older record: asks also for a screen that was left, and rejects without an answer. An
     * answer from before a change would take that back on the screen.
     */
    read: () => inTurn(agentId, read),
    /**
     * Waits for earlier changes, so that the new ones can be made from the record that these left. An agent that was
     * archived meanwhile takes none.
     */
    change: (changesOf: (record: Agent) => AgentChanges) =>
      inTurn(agentId, async () => {
        const record = newest()
        if (!record) throw new RefusedError(t('agent.error.notFound'), 404)
        const changes = changesOf(record)
        const sent = unsure.has(agentId) ? changes : onlyNews(changes, record)
        unsure.add(agentId)
        const send = (patch: AgentChanges) => updateAgent(orgSlug, wsSlug, agentId, patch)
        const changed = await patchOnce(sent, send, async () => (await read()).find(({ id }) => id === agentId)!)
        unsure.delete(agentId)
        list.change((all) => all.map((one) => (one.id === agentId ? changed : one)))
        return changed
      }),
  }
}
export type AgentRecord = ReturnType<typeof useAgentRecord>
