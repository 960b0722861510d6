import { createAgent, listAgents, regenerateAgentToken, type Agent, type AgentChanges } from '../../../api/agents.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'

/**
 * Creates an agent once, however often somebody tries. The token is shown only in the answer: the agent of an answer that
 * got lost is given a new one.
 */
export async function createAgentOnce(orgSlug: string, wsSlug: string, agent: AgentChanges) {
  const make = async (): Promise<Agent & { token?: string }> => {
    const made = await createAgent(orgSlug, wsSlug, agent)
    return { ...made.agent, token: made.token }
  }
  const { token, ...made } = await makeOnce<Agent & { token?: string }>(['agent', orgSlug, wsSlug, agent], make, {
    list: () => listAgents(orgSlug, wsSlug),
    isIt: ({ name, slug }) => (agent.slug ? slug === agent.slug : name === agent.name),
  })
  return { agent: made, token: token ?? (await regenerateAgentToken(orgSlug, wsSlug, made.id)).token }
}
