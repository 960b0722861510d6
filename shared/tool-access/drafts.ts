import { getToolDecision, isToolAvailable } from './decisions.ts'
import {
  createSafeToolAccessPolicy,
  isPartialRunnerAccepted,
  isRunnerUpdateTrusted,
  markToolsReviewed,
  UNVERIFIED,
} from './policy.ts'
import type {
  RunnerContext,
  ToolAccessMode,
  ToolAccessPolicy,
  ToolCatalog,
  ToolCatalogTool,
  ToolDecision,
} from './records.ts'

export function setToolAccessMode(policy: ToolAccessPolicy, catalog: ToolCatalog, mode: ToolAccessMode) {
  const changed = { ...policy, mode }
  return mode === 'all' ? markToolsReviewed(changed, catalog.tools.filter(isToolAvailable)) : changed
}

interface DecideOptions {
  isPartialAccepted: boolean
  /** The mode of the profile, while an exception over it is edited: it holds as soon as the exception allows a tool. */
  profileMode?: ToolAccessMode | undefined
}

/**
 * Decides about single tools, all of them in one go. A tool that the runner can't be held to takes no decision, or, where
 * it can in part, only "deny" until somebody accepts that.
 */
export function decideTools(
  policy: ToolAccessPolicy,
  tools: readonly ToolCatalogTool[],
  decision: ToolDecision,
  { isPartialAccepted, profileMode }: DecideOptions,
): ToolAccessPolicy {
  const free = tools.filter(
    ({ fidelity }) => fidelity === 'exact' || (fidelity === 'partial' && (isPartialAccepted || decision === 'deny')),
  )
  if (free.length === 0) return policy
  const decisions = { ...policy.decisions, ...Object.fromEntries(free.map(({ id }) => [id, decision])) }
  const changed = markToolsReviewed({ ...policy, decisions }, free)
  if (policy.mode === 'none' && decision !== 'deny') return { ...changed, mode: profileMode ?? 'custom' }
  const isEmpty = policy.mode === 'custom' && Object.values(decisions).every((made) => made === 'deny')
  return isEmpty ? { ...changed, mode: 'none' } : changed
}

/** For an agent from before there were policies: exactly the tools of its list. */
export function createToolListPolicy(catalog: ToolCatalog, toolIds: readonly string[]): ToolAccessPolicy {
  const listed = new Set(toolIds)
  const tools = catalog.tools.filter(({ id, aliases = [] }) => [id, ...aliases].some((name) => listed.has(name)))
  const decisions = Object.fromEntries(tools.map(({ id }) => [id, 'allow' as const]))
  const mode = tools.length > 0 ? 'custom' : 'none'
  return markToolsReviewed({ ...createSafeToolAccessPolicy(catalog), mode, decisions }, tools)
}

const acceptedOf = ({ acceptedPartialFingerprints }: ToolAccessPolicy, { provider }: RunnerContext) =>
  acceptedPartialFingerprints[provider] ?? []

const withAccepted = (policy: ToolAccessPolicy, { provider }: RunnerContext, prints: string[]): ToolAccessPolicy => ({
  ...policy,
  acceptedPartialFingerprints: { ...policy.acceptedPartialFingerprints, [provider]: prints },
})

function withoutTrust(policy: ToolAccessPolicy, { provider, machineId }: RunnerContext): ToolAccessPolicy {
  const machines = policy.trustedPartialRunnerUpdates[provider]
  if (!machineId || !machines) return policy
  const { [machineId]: _, ...kept } = machines
  return { ...policy, trustedPartialRunnerUpdates: { ...policy.trustedPartialRunnerUpdates, [provider]: kept } }
}

/** Takes a runner as it is, although it can be held to a policy only in part. */
export function acceptPartialRunner(policy: ToolAccessPolicy, runner: RunnerContext): ToolAccessPolicy {
  const { provider, fingerprint, fidelity } = runner
  if (fidelity !== 'partial' || fingerprint === UNVERIFIED) return policy
  if (isPartialRunnerAccepted(policy, provider, fingerprint)) return policy
  return withAccepted(policy, runner, [...acceptedOf(policy, runner), fingerprint])
}

/** Takes back an acceptance too, and with it the trust in what that computer installs later. */
export function togglePartialRunner(policy: ToolAccessPolicy, runner: RunnerContext): ToolAccessPolicy {
  if (!isPartialRunnerAccepted(policy, runner.provider, runner.fingerprint)) return acceptPartialRunner(policy, runner)
  const others = acceptedOf(policy, runner).filter((print) => print !== runner.fingerprint)
  return withoutTrust(withAccepted(policy, runner, others), runner)
}

/** Accepts what this computer will install later, as long as it behaves the same. */
export function toggleTrustedUpdates(policy: ToolAccessPolicy, runner: RunnerContext): ToolAccessPolicy {
  const { provider, machineId, trustSignature, fidelity } = runner
  if (fidelity !== 'partial' || !machineId || !trustSignature) return policy
  if (isRunnerUpdateTrusted(policy, runner)) return withoutTrust(policy, runner)
  const machines = { ...policy.trustedPartialRunnerUpdates[provider], [machineId]: trustSignature }
  return acceptPartialRunner(
    { ...policy, trustedPartialRunnerUpdates: { ...policy.trustedPartialRunnerUpdates, [provider]: machines } },
    runner,
  )
}

/** Whether the policy uses a tool to which a runner can be held only in part. */
export const usesPartialTools = (policy: ToolAccessPolicy, { tools }: Pick<ToolCatalog, 'tools'>) =>
  tools.some((tool) => tool.fidelity === 'partial' && getToolDecision(policy, tool) !== 'deny')
