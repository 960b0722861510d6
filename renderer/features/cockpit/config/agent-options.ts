import { useQuery } from '@tanstack/react-query'
import { listAgents, type Agent } from '../../../api/agents.ts'
import type { PilotageAgent } from '../../../api/pilotage-records.ts'
import { compareNames } from '../../../core/names.ts'
import type { CockpitPlace } from '../data/views.ts'
import type { AgentOption } from './AgentPickerList.tsx'

const PELL_CHAT_OPTION: AgentOption = { id: 'pell', name: 'Pell', status: 'active' }
const isPell = ({ isSystem, name }: Agent) => isSystem && name?.trim().toLowerCase() === 'pell'

/** Whom a chat can be with: the assistant first, then every agent that answers. */
function partners(agents: readonly Agent[]): AgentOption[] {
  const others = agents
    .filter((agent) => agent.status !== 'disabled' && agent.userId && !isPell(agent))
    .map(({ userId, name, status }) => ({ id: userId, name, status }))
    .toSorted((one, other) => compareNames(one.name, other.name))
  return [PELL_CHAT_OPTION, ...others]
}

/** The agents to choose from. Widgets know an agent by its member, as their data does. */
export function useAgentOptions(
  { orgSlug, wsSlug }: CockpitPlace,
  widgetType: string,
  known: readonly PilotageAgent[],
  isNeeded: boolean,
) {
  const { data, isPending, isSuccess } = useQuery({
    queryKey: ['agents', orgSlug, wsSlug],
    queryFn: () => listAgents(orgSlug, wsSlug),
    enabled: isNeeded,
  })
  const listed = (data ?? []).map(({ userId, name, status }) => ({ id: userId, name, status }))
  const fallback = known.map(({ agentId, name, status }) => ({ id: agentId, name, status }))
  const options = widgetType === 'chat' ? partners(data ?? []) : listed.length ? listed : fallback
  const isEmptyHanded = widgetType === 'chat' || !options.length
  // Only a list that was read can say that somebody has left it.
  return { options, isLoading: isNeeded && isPending && isEmptyHanded, isWhole: isSuccess }
}
