import type { ToolAccessCounts, ToolAccessProfile } from '../../renderer/api/tool-access.ts'
import { getEffectiveToolDecision } from '../../shared/tool-access/decisions.ts'
import { acceptPartialRunner, createToolListPolicy } from '../../shared/tool-access/drafts.ts'
import {
  arePartialRunnersAccepted,
  isRunnerUpdateTrusted,
  mergeProfileAndAgentOverride,
} from '../../shared/tool-access/policy.ts'
import { createRecommendedToolAccessPolicy } from '../../shared/tool-access/presets.ts'
import type { RunnerContext, ToolAccessPolicy, ToolCatalog, ToolDecision } from '../../shared/tool-access/records.ts'
import { LOCAL_NATIVE_TOOL_IDS } from '../../shared/runners.ts'
import type { Cloud } from '../server/cloud.ts'
import type { AgentRow } from './agents.ts'
import { isOnline, runnerHosts, type RunnerHostRow } from './desktop-hosts.ts'
import { presetPolicy, toolCatalog, type Surroundings } from './tool-catalog.ts'
import type { Language, ToolLine } from './tool-lines.ts'

export interface ToolAccessProfileRow extends Omit<ToolAccessProfile, 'linkedAgentCount'> {
  workspaceId: string
}

export const toolAccessProfiles = (cloud: Cloud) => cloud.table<ToolAccessProfileRow>('toolAccessProfiles')

/** Tools that only the scenario for measuring has. */
export const measuredTools = (cloud: Cloud) => cloud.table<{ id: string; line: ToolLine }>('measuredTools')

/** The runners of a computer, with how far each can be held to a policy. */
export const runnersOf = (host: RunnerHostRow): RunnerContext[] =>
  host.providers
    .filter(({ state }) => state === 'ready')
    .map(({ provider, toolControl }) => ({
      provider,
      machineId: host.machineId,
      label: host.displayName,
      fidelity: toolControl.fidelity,
      fingerprint: toolControl.providerFingerprint,
      trustSignature: toolControl.canary.signature,
      limitations: toolControl.limitations,
    }))

interface Wanted {
  provider?: string | undefined
  /** The computer's own name for itself, or the id of its record. */
  machineId?: string | null | undefined
}

/** The runners that can take the work now; if no computer is on, those that can take it later. */
export function runnerContexts(cloud: Cloud, workspaceId: string, { provider, machineId }: Wanted = {}) {
  const hosts = runnerHosts(cloud).filter(
    (host) => host.workspaceId === workspaceId && (!machineId || [host.machineId, host.id].includes(machineId)),
  )
  const online = hosts.filter(isOnline)
  return (online.length > 0 ? online : hosts)
    .flatMap(runnersOf)
    .filter((runner) => !provider || runner.provider === provider)
}

const more = (cloud: Cloud) =>
  measuredTools(cloud)
    .all()
    .map(({ line }) => line)

/** Everything that agents of the workspace can be allowed. */
export const catalogFor = (cloud: Cloud, language: Language, around: Surroundings) =>
  toolCatalog(language, { ...around, more: more(cloud) })

/** What this one agent can be allowed, where it runs. */
export function catalogOfAgent(cloud: Cloud, agent: AgentRow, language: Language = 'en'): ToolCatalog {
  const mayAct = agent.roleId !== 'role-viewer'
  const runner = agent.executionMode === 'local_desktop' ? agent.localRunner : undefined
  if (!runner) return catalogFor(cloud, language, { mayAct, hasComputer: false })
  const machineId = runner.targetMode === 'specific_host' ? runner.hostId : undefined
  const { provider } = runner
  const runners = runnerContexts(cloud, agent.workspaceId, { provider, machineId })
  return catalogFor(cloud, language, { mayAct, provider, runners })
}

/** The policy in force: the profile's with the agent's exception, its own, or the plain list of older agents. */
export function policyOf(cloud: Cloud, agent: AgentRow): ToolAccessPolicy {
  const profile = toolAccessProfiles(cloud).get(agent.toolAccessProfileId ?? '')
  if (profile) return mergeProfileAndAgentOverride(profile.policy, agent.toolAccessPolicy)
  return agent.toolAccessPolicy ?? createToolListPolicy(toolCatalog('en'), agent.tools ?? [])
}

const decisionsOf = (policy: ToolAccessPolicy, catalog: ToolCatalog) => {
  const isAccepted = arePartialRunnersAccepted(policy, catalog.runnerContexts)
  return catalog.tools.map((tool) => ({
    id: tool.id,
    decision: getEffectiveToolDecision(policy, tool, catalog, isAccepted),
  }))
}

/** What a policy would let an agent do, counted by tool. */
export function countDecisions(policy: ToolAccessPolicy, catalog: ToolCatalog): ToolAccessCounts {
  const counts = { allow: 0, ask: 0, deny: 0 }
  for (const { decision } of decisionsOf(policy, catalog)) counts[decision]++
  return counts
}

/** What the agent's next mission gets. */
export const allowedToolIds = (cloud: Cloud, agent: AgentRow) =>
  decisionsOf(policyOf(cloud, agent), catalogOfAgent(cloud, agent))
    .filter(({ decision }) => decision !== 'deny')
    .map(({ id }) => id)

/** Whether an agent uses a tool at once. Its autonomy only ever adds a question to what its tool access allows. */
export function toolDecision(cloud: Cloud, agent: AgentRow, toolId: string): ToolDecision {
  const catalog = catalogOfAgent(cloud, agent)
  const known = decisionsOf(policyOf(cloud, agent), catalog).find(({ id }) => id === toolId)?.decision ?? 'deny'
  const isChange = catalog.tools.some(({ id, category }) => id === toolId && category !== 'read')
  return known === 'allow' && isChange && agent.autonomyMode !== 'autonomous' ? 'ask' : known
}

/** For an agent that works in a repository: all tools of its runner, which is taken as it is. */
export function localAgentPolicy(runners: RunnerContext[]): ToolAccessPolicy {
  const tools = LOCAL_NATIVE_TOOL_IDS.map((toolId) => ({ toolId, decision: 'allow' as const }))
  return runners.reduce(acceptPartialRunner, createRecommendedToolAccessPolicy(toolCatalog('en'), tools))
}

/** Of an agent for which nobody chose anything. */
export const carefulPolicy = () => presetPolicy('supervised')

/** A computer declares a runner that it didn't have before: whoever trusts its updates accepts it as it is now. */
export function acceptNewRunners(cloud: Cloud, host: RunnerHostRow, before: RunnerContext[]) {
  const known = new Set(before.map(({ fingerprint }) => fingerprint))
  const arrived = runnersOf(host).filter(({ fingerprint }) => !known.has(fingerprint))
  if (arrived.length === 0) return
  const accept = (policy: ToolAccessPolicy, all = false) =>
    arrived.filter((runner) => all || isRunnerUpdateTrusted(policy, runner)).reduce(acceptPartialRunner, policy)
  const isHere = (row: { workspaceId: string }) => row.workspaceId === host.workspaceId
  for (const profile of toolAccessProfiles(cloud).filter(isHere)) profile.policy = accept(profile.policy)
  for (const agent of cloud.table<AgentRow>('agents').filter(isHere))
    if (agent.toolAccessPolicy) agent.toolAccessPolicy = accept(agent.toolAccessPolicy, agent.acceptsNewRunners)
}
