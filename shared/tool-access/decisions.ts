import type { ToolAccessPolicy, ToolCatalog, ToolCatalogTool, ToolDecision } from './records.ts'

export const ALWAYS_ALLOWED_META_TOOLS: ReadonlySet<string> = new Set([
  'describe_tools',
  'find_capability',
  'get_quillon_capabilities',
  'request_tool_access',
])
export const PROCESS_CONTROL_TOOLS: ReadonlySet<string> = new Set(['run_command', 'stop_process', 'restart_process'])
export const ORCHESTRATION_TOOL_IDS = [
  'orchestration_get',
  'orchestration_plan_card',
  'orchestration_assign_card',
  'orchestration_dispatch_card',
  'orchestration_review_card',
  'orchestration_question',
  'orchestration_assumption',
  'orchestration_finish',
] as const

/** As they are stored, which may be without some fields. */
type Policy = Partial<ToolAccessPolicy>

/** Reaches into somebody's mail or computer: never offered for approval just because it is new. */
export const isSensitiveLocalTool = ({ id, pluginSlug, capabilityId, category }: ToolCatalogTool) =>
  pluginSlug === 'email' ||
  id.startsWith('email_') ||
  PROCESS_CONTROL_TOOLS.has(id) ||
  (capabilityId.startsWith('local.') && category !== 'read')

export const isToolAvailable = ({ fidelity, availability }: ToolCatalogTool) =>
  fidelity !== 'unsupported' &&
  availability.role &&
  availability.plugin &&
  availability.provider &&
  availability.machine

/** A policy is asked about thousands of tools in a row. */
const knownIds = new WeakMap<readonly string[], ReadonlySet<string>>()
function idsKnownTo({ knownToolIds }: Policy): ReadonlySet<string> {
  if (!knownToolIds) return new Set()
  const ids = knownIds.get(knownToolIds) ?? new Set(knownToolIds)
  knownIds.set(knownToolIds, ids)
  return ids
}

const idsOf = ({ id, aliases = [] }: ToolCatalogTool) => [id, ...aliases]

/** What stands under the tool's id, or else under the first of its former ids that has something. */
function entryOf<Value>(entries: Record<string, Value> | undefined, tool: ToolCatalogTool): Value | undefined {
  const name = entries && idsOf(tool).find((id) => Object.hasOwn(entries, id))
  return name === undefined ? undefined : entries?.[name]
}

const explicitDecision = (policy: Policy, tool: ToolCatalogTool) => entryOf(policy.decisions, tool)

export function isToolKnown(policy: Policy, tool: ToolCatalogTool) {
  const known = idsKnownTo(policy)
  return idsOf(tool).some((id) => known.has(id))
}

const levelOf = ({ mode, capabilityLevels = {} }: Policy, { capabilityId }: ToolCatalogTool) =>
  mode === 'managed' && Object.hasOwn(capabilityLevels, capabilityId) ? capabilityLevels[capabilityId] : undefined

function decideNewTool(policy: Policy, tool: ToolCatalogTool): ToolDecision {
  const level = levelOf(policy, tool)
  if (level === 'none' || (level === 'read' && tool.category !== 'read')) return 'deny'
  if (tool.riskLevel === 'safe') return policy.inheritance?.safeNewTools === 'allow' ? 'allow' : 'deny'
  return policy.inheritance?.sensitiveNewTools === 'ask' && !isSensitiveLocalTool(tool) ? 'ask' : 'deny'
}

/** What the policy alone says. */
export function getConfiguredToolDecision(policy: Policy, tool: ToolCatalogTool): ToolDecision {
  if (policy.mode === 'none') return 'deny'
  const explicit = explicitDecision(policy, tool)
  if (ALWAYS_ALLOWED_META_TOOLS.has(tool.id) && explicit !== 'deny') return 'allow'
  if (!isToolKnown(policy, tool)) return decideNewTool(policy, tool)
  if (explicit) return explicit
  if (policy.mode === 'all') return 'allow'
  if (policy.mode === 'custom') return 'deny'
  const level = levelOf(policy, tool) ?? 'none'
  if (level === 'none' || (level === 'read' && tool.category !== 'read')) return 'deny'
  return tool.category === 'read' || tool.riskLevel === 'safe' ? 'allow' : 'ask'
}

/** Taken over from an older form, and never looked at since. */
const isLegacyUnreviewed = ({ catalogRevision, reviewedToolSignatures = {} }: Policy) =>
  catalogRevision?.startsWith('legacy:') === true && Object.keys(reviewedToolSignatures).length === 0

/** The tool can do something else than when its owner looked at it. */
const hasDrifted = (policy: Policy, tool: ToolCatalogTool) =>
  !isLegacyUnreviewed(policy) && entryOf(policy.reviewedToolSignatures, tool) !== tool.securitySignature

/** With what the tool needs, and whether it has changed since it was reviewed. */
export function getToolDecision(policy: Policy, tool: ToolCatalogTool): ToolDecision {
  if (!isToolAvailable(tool)) return 'deny'
  const configured = getConfiguredToolDecision(policy, tool)
  if (configured === 'deny' || ALWAYS_ALLOWED_META_TOOLS.has(tool.id)) return configured
  if (!isToolKnown(policy, tool) || !hasDrifted(policy, tool)) return configured
  const mayAsk = explicitDecision(policy, tool) !== undefined || !isSensitiveLocalTool(tool)
  return policy.inheritance?.sensitiveNewTools === 'ask' && mayAsk ? 'ask' : 'deny'
}

/** With what the runner can enforce, and whether an approval can reach a person. */
export function getEffectiveToolDecision(
  policy: Policy,
  tool: ToolCatalogTool,
  catalog: Pick<ToolCatalog, 'approvalChannel'>,
  isPartialAccepted: boolean,
): ToolDecision {
  if (tool.fidelity === 'partial' && !isPartialAccepted) return 'deny'
  const decision = getToolDecision(policy, tool)
  const canAsk = tool.supportsApprovalReplay !== false && catalog.approvalChannel !== 'none'
  return decision === 'ask' && !canAsk ? 'deny' : decision
}

/** Whether the tool waits for its owner to look at it. */
export function toolNeedsReview(policy: Policy, tool: ToolCatalogTool): boolean {
  if (policy.mode === 'none') return false
  if (isToolKnown(policy, tool)) {
    if (!hasDrifted(policy, tool)) return false
    const reviewedToolSignatures = { [tool.id]: tool.securitySignature }
    return getToolDecision({ ...policy, reviewedToolSignatures }, tool) !== 'deny'
  }
  const { safeNewTools, sensitiveNewTools } = policy.inheritance ?? {}
  return (tool.riskLevel === 'safe' ? safeNewTools : sensitiveNewTools) === 'review'
}

export const countToolsByEffectiveDecision = (
  policy: Policy,
  catalog: ToolCatalog,
  decision: ToolDecision,
  isPartialAccepted: boolean,
) =>
  catalog.tools.filter((tool) => getEffectiveToolDecision(policy, tool, catalog, isPartialAccepted) === decision).length
