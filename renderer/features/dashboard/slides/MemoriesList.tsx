/*
 * Reads the memories of all given agents in one query and lists them in a section for each agent
 * that has some. Results are tied to agents by position alone: the reads, the stored lists and the
 * agents share one order, which the query key also contains. A read that fails becomes an empty
 * list plus one warning above the sections, so the query itself still succeeds.
 */
import { useQuery } from '@tanstack/react-query'
import { Brain } from 'lucide-react'
import type { AgentMemory } from '../../../api/memory.ts'
import type { PilotageAgent } from '../../../api/pilotage-records.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { readAgentMemories } from '../../cockpit/public.ts'
import { createTurns } from '../data/in-turns.ts'

/**
 * Handed to createTurns, through which each agent's read goes, so that a large team doesn't start
 * all its requests together.
 */
const MOST_AT_ONCE = 6

interface Props {
  agents: readonly PilotageAgent[]
  orgSlug: string
  wsSlug: string
}

/** What each agent remembers. One that can't be asked doesn't hide the others. */
export function MemoriesList({ agents, orgSlug, wsSlug }: Props) {
  const t = useText()
  // One point in time for all rows, so their ages are measured alike.
  const now = useNow('minute')
  // Part of the query key in the agents' order. Another order is another key, which keeps
  // data.memories[at] in line with agents[at].
  const ids = agents.map(({ agentId }) => agentId)
  const { data } = useQuery({
    queryKey: ['home-memories', orgSlug, wsSlug, ids],
    enabled: ids.length > 0,
    queryFn: async () => {
      // Made anew for each run of the query, so the limit covers one run and not several together.
      const inTurn = createTurns(MOST_AT_ONCE)
      // allSettled waits for all reads and keeps their order, whichever ends first; Promise.all
      // would reject at the first failure and lose the rest.
      const answers = await Promise.allSettled(
        agents.map((agent) => inTurn(() => readAgentMemories(orgSlug, wsSlug, agent))),
      )
      // The first failure in the order of the agents, not in time. Further ones aren't reported.
      const failure = answers.find((answer) => answer.status === 'rejected')
      // A failed read leaves an empty list in its place instead of being dropped. If the second of
      // three fails, the result is [[…], [], […]], and the third agent keeps its own memories.
      return {
        memories: answers.map((answer): AgentMemory[] => (answer.status === 'fulfilled' ? answer.value : [])),
        error: failure ? safeErrorMessage(failure.reason, t('api.agents.fetchMemoriesFailed')) : null,
      }
    },
  })
  // Without agents the query is disabled and data stays undefined, so the second condition
  // prevents loading without end.
  if (!data && ids.length > 0) return <PaneLoading />
  // Pairs by index before it drops agents without memories; filtering first would shift the
  // positions.
  const groups = agents.flatMap((agent, at) => {
    const memories = data?.memories[at] ?? []
    return memories.length ? [{ agent, memories }] : []
  })
  // The empty state needs the absence of an error too, since a failed read doesn't prove that
  // there are no memories.
  return (
    <div className="grid gap-4">
      {data?.error && (
        <Callout tone="warning" role="alert">
          {data.error}
        </Callout>
      )}
      {!data?.error && groups.length === 0 && (
        <PaneEmpty icon={<Brain aria-hidden />} title={t('dashboard.hz.noMemories')} />
      )}
      {groups.map(({ agent, memories }) => (
        <section key={agent.agentId}>
          <SectionHeading
            level={3}
            icon={<UserAvatar name={agent.name} isAgent size="sm" />}
            title={agent.name}
            count={memories.length}
          />
          <ul className="grid gap-2">
            {memories.map(({ id, key, value, category, updatedAt }) => (
              <li key={id} className="grid gap-1 rounded-lg border border-line px-3 py-2">
                <p className="flex items-center gap-2 text-xs text-muted">
                  <span className="min-w-0 flex-1 truncate font-semibold">{key}</span>
                  {category && <Tag>{category}</Tag>}
                </p>
                <p className="leading-5 wrap-anywhere select-text">{value}</p>
                <p className="text-xs text-muted">{formatTimeAgo(updatedAt, now)}</p>
              </li>
            ))}
          </ul>
        </section>
      ))}
    </div>
  )
}
