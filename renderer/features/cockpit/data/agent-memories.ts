import { listAgentMemories } from '../../../api/agents.ts'
import { meaningOf } from '../../../core/errors.ts'
import type { PilotageAgent } from '../../../api/pilotage-records.ts'

/** Asks by the member that acts for the agent; a cloud that knows its memories by its settings alone is asked by those. */
export async function readAgentMemories(orgSlug: string, wsSlug: string, agent: PilotageAgent) {
  const { agentId, configId } = agent
  try {
    return await listAgentMemories(orgSlug, wsSlug, agentId)
  } catch (failure) {
    if (meaningOf(failure) !== 'gone' || !configId || configId === agentId) throw failure
    return listAgentMemories(orgSlug, wsSlug, configId)
  }
}
