/*
 * Counts what an agent may use. The policy in force is its profile's with its own laid over it, or
 * its own alone; `judge` turns that into verdicts, from which the counts are taken. An agent
 * without a policy is counted by its plain list.
 */
import type { Agent } from '../../../api/agents.ts'
import type { ToolAccessProfile, ToolCatalog } from '../../../api/tool-access.ts'
import { arePartialRunnersAccepted, mergeProfileAndAgentOverride } from '../../../../shared/tool-access/policy.ts'
import { judge, type Verdict } from './verdicts.ts'

export interface AccessSummary {
  allowed: number
  approval: number
  /** Of both, those that the runner lets through. */
  effective: number
  /** Those that are not denied; none are known of an agent with a plain list. */
  verdicts: Verdict[]
}

export function summarizeAccess(
  agent: Pick<Agent, 'toolAccessPolicy' | 'toolAccessProfileId' | 'tools'>,
  catalog: ToolCatalog,
  profiles: readonly ToolAccessProfile[],
): AccessSummary {
  const profile = profiles.find(({ id }) => id === agent.toolAccessProfileId)
  // A profile that isn't in the list counts as none: then the agent's own policy decides, or its
  // list.
  const policy = profile ? mergeProfileAndAgentOverride(profile.policy, agent.toolAccessPolicy) : agent.toolAccessPolicy
  const count = agent.tools?.length ?? 0
  if (!policy) return { allowed: count, approval: 0, effective: count, verdicts: [] }
  const all = judge(policy, catalog, arePartialRunnersAccepted(policy, catalog.runnerContexts))
  const verdicts = all.filter(({ decision }) => decision !== 'deny')
  const allowed = verdicts.filter(({ decision }) => decision === 'allow').length
  // Denied tools are gone by now, so the rest is a subtraction: five verdicts with three allowed
  // leave two for approval.
  return {
    allowed,
    approval: verdicts.length - allowed,
    effective: verdicts.filter(({ effective }) => effective !== 'deny').length,
    verdicts,
  }
}
