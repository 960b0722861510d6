import type { RunnerContext, ToolAccessMode, ToolAccessPolicy, ToolCatalog, ToolCatalogTool } from './records.ts'

type TrustedUpdates = ToolAccessPolicy['trustedPartialRunnerUpdates']

/** By code units, so that every computer writes the same text. */
const inOrder = (texts: Iterable<string>) => [...new Set(texts)].sort()

/** What is stored may lack whole fields. */
type StoredPolicy = Partial<Omit<ToolAccessPolicy, 'inheritance'>> & {
  inheritance?: Partial<ToolAccessPolicy['inheritance']>
}

/** Nothing is allowed, and nothing new either. */
export const createSafeToolAccessPolicy = (catalog?: Pick<ToolCatalog, 'baselineRevision'>): ToolAccessPolicy => ({
  version: 1,
  mode: 'none',
  capabilityLevels: {},
  decisions: {},
  inheritance: { safeNewTools: 'deny', sensitiveNewTools: 'deny', degradedTools: 'deny' },
  acceptedPartialFingerprints: {},
  trustedPartialRunnerUpdates: {},
  reviewedToolSignatures: {},
  knownToolIds: [],
  catalogRevision: catalog?.baselineRevision ?? '',
})

/** A complete copy to work on. Decisions about tools that the catalog no longer lists stay. */
export function normalizeToolAccessPolicy(
  stored: StoredPolicy | null | undefined,
  catalog: Pick<ToolCatalog, 'baselineRevision'>,
  fallbackMode: ToolAccessMode = 'none',
): ToolAccessPolicy {
  const safe = createSafeToolAccessPolicy(catalog)
  if (!stored) return { ...safe, mode: fallbackMode }
  const { inheritance, ...fields } = structuredClone(stored)
  return {
    ...safe,
    ...fields,
    version: 1,
    mode: stored.mode ?? fallbackMode,
    inheritance: { ...safe.inheritance, ...inheritance },
    catalogRevision: stored.catalogRevision || catalog.baselineRevision,
  }
}

const isFilled = (text: string) => text.trim() !== ''

/** Sorted, without blank machines and signatures. */
export function cleanTrustedPartialRunnerUpdates(updates: TrustedUpdates): TrustedUpdates {
  const kept = inOrder(Object.keys(updates)).map((provider) => {
    const machines = updates[provider]!
    const entries = inOrder(Object.keys(machines)).filter((id) => isFilled(id) && isFilled(machines[id]!))
    return [provider, Object.fromEntries(entries.map((id) => [id, machines[id]!]))] as const
  })
  return Object.fromEntries(kept.filter(([, machines]) => Object.keys(machines).length > 0))
}

export function mergeTrustedPartialRunnerUpdates(one: TrustedUpdates = {}, other: TrustedUpdates = {}): TrustedUpdates {
  const providers = inOrder([...Object.keys(one), ...Object.keys(other)])
  return Object.fromEntries(providers.map((provider) => [provider, { ...one[provider], ...other[provider] }]))
}

/** The form in which a policy is sent: it records the catalog that its owner saw. */
export const materializeToolAccessPolicy = (policy: ToolAccessPolicy, catalog: ToolCatalog): ToolAccessPolicy => ({
  version: policy.version,
  mode: policy.mode,
  capabilityLevels: policy.capabilityLevels,
  decisions: policy.decisions,
  inheritance: policy.inheritance,
  acceptedPartialFingerprints: Object.fromEntries(
    Object.entries(policy.acceptedPartialFingerprints).map(([provider, prints]) => [provider, inOrder(prints)]),
  ),
  trustedPartialRunnerUpdates: cleanTrustedPartialRunnerUpdates(policy.trustedPartialRunnerUpdates),
  reviewedToolSignatures: policy.reviewedToolSignatures,
  knownToolIds: inOrder(policy.knownToolIds),
  catalogRevision: catalog.baselineRevision,
})

/**
 * What holds for an agent that follows a profile. Its exception can switch it off, decide about single tools and accept
 * runners; levels and the treatment of new tools stay the profile's.
 */
export function mergeProfileAndAgentOverride(
  profile: ToolAccessPolicy,
  exception: StoredPolicy | null | undefined,
): ToolAccessPolicy {
  if (!exception) return profile
  return {
    ...profile,
    mode: exception.mode === 'none' ? 'none' : profile.mode,
    decisions: { ...profile.decisions, ...exception.decisions },
    acceptedPartialFingerprints: { ...profile.acceptedPartialFingerprints, ...exception.acceptedPartialFingerprints },
    trustedPartialRunnerUpdates: mergeTrustedPartialRunnerUpdates(
      profile.trustedPartialRunnerUpdates,
      exception.trustedPartialRunnerUpdates,
    ),
    reviewedToolSignatures: { ...profile.reviewedToolSignatures, ...exception.reviewedToolSignatures },
    knownToolIds: [...new Set([...profile.knownToolIds, ...(exception.knownToolIds ?? [])])],
  }
}

/** By code units: with thousands of tools, comparing as people read takes longer than all the rest. */
const byKey = <Value>(map: Record<string, Value>) =>
  Object.fromEntries(
    Object.keys(map)
      .toSorted()
      .map((key) => [key, map[key]!]),
  )

/** The same text for two policies that say the same. */
export const canonicalPolicyJson = (policy: ToolAccessPolicy) =>
  JSON.stringify({
    version: policy.version,
    mode: policy.mode,
    capabilityLevels: byKey(policy.capabilityLevels),
    decisions: byKey(policy.decisions),
    inheritance: policy.inheritance,
    acceptedPartialFingerprints: byKey(policy.acceptedPartialFingerprints),
    trustedPartialRunnerUpdates: byKey(
      Object.fromEntries(
        Object.entries(policy.trustedPartialRunnerUpdates).map(([provider, machines]) => [provider, byKey(machines)]),
      ),
    ),
    reviewedToolSignatures: byKey(policy.reviewedToolSignatures),
    knownToolIds: policy.knownToolIds.toSorted(),
    catalogRevision: policy.catalogRevision,
  })

export const markToolsReviewed = (policy: ToolAccessPolicy, tools: readonly ToolCatalogTool[]): ToolAccessPolicy => ({
  ...policy,
  knownToolIds: inOrder([...policy.knownToolIds, ...tools.map(({ id }) => id)]),
  reviewedToolSignatures: {
    ...policy.reviewedToolSignatures,
    ...Object.fromEntries(tools.map(({ id, securitySignature }) => [id, securitySignature])),
  },
})

/** Without what only a runner on somebody's computer offers, when the agent has none. */
export function filterCatalogForContext(catalog: ToolCatalog, includesLocalTools?: boolean): ToolCatalog {
  if (includesLocalTools !== false) return catalog
  const capabilities = catalog.capabilities.filter(({ group }) => group !== 'local')
  const kept = new Set(capabilities.map(({ id }) => id))
  const dropped = new Set(catalog.capabilities.map(({ id }) => id).filter((id) => !kept.has(id)))
  const tools = catalog.tools.filter(({ capabilityId }) => !dropped.has(capabilityId))
  const toolIds = new Set(tools.map(({ id }) => id))
  return {
    ...catalog,
    capabilities,
    tools,
    runnerContexts: [],
    reviewRequired: catalog.reviewRequired.filter(({ toolId }) => toolIds.has(toolId)),
  }
}

export const policyHasNoTools = ({ mode, decisions }: Pick<ToolAccessPolicy, 'mode' | 'decisions'>) =>
  mode === 'none' || (mode === 'custom' && Object.values(decisions).every((decision) => decision === 'deny'))

const hasAllParts = (part: unknown): boolean =>
  Array.isArray(part) ||
  typeof part !== 'object' ||
  (part !== null && Object.values(part).every((value) => hasAllParts(value)))

/** Whether nothing of a policy came empty: it is saved as a whole, and what is missing would be forgotten. */
export const isReadablePolicy = (policy: StoredPolicy): boolean =>
  hasAllParts(policy) &&
  [policy.knownToolIds ?? [], ...Object.values(policy.acceptedPartialFingerprints ?? {})].every(Array.isArray)

export const UNVERIFIED = 'unverified'

export const isPartialRunnerAccepted = (
  policy: StoredPolicy | null | undefined,
  provider: string,
  fingerprint: string,
) => fingerprint !== UNVERIFIED && (policy?.acceptedPartialFingerprints?.[provider]?.includes(fingerprint) ?? false)

export const isRunnerUpdateTrusted = (policy: StoredPolicy | null | undefined, runner: RunnerContext) =>
  Boolean(runner.machineId && runner.trustSignature) &&
  policy?.trustedPartialRunnerUpdates?.[runner.provider]?.[runner.machineId!] === runner.trustSignature

/** Whether every runner that can't be held to the policy in full was accepted as it is. */
export function arePartialRunnersAccepted(policy: StoredPolicy, runners: readonly RunnerContext[] = []) {
  const partial = runners.filter(({ fidelity }) => fidelity === 'partial')
  return (
    partial.length > 0 &&
    partial.every(({ provider, fingerprint }) => isPartialRunnerAccepted(policy, provider, fingerprint))
  )
}
