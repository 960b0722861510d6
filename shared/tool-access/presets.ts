/*
 * Turns a coarse choice (a preset, a level for one capability, or the recommendations of a
 * template) into a new policy, and reads the coarse choice back from an existing one. Policies are
 * copied, not changed in place, and markToolsReviewed records the tools that a choice covers with
 * the signature they have now. applySimpleAccessPreset and getSimpleAccessPreset mirror each other
 * through the same two capability sets, so a change to one needs the matching change in the other.
 */
import { isSensitiveLocalTool, isToolAvailable, PROCESS_CONTROL_TOOLS } from './decisions.ts'
import { createSafeToolAccessPolicy, markToolsReviewed, materializeToolAccessPolicy } from './policy.ts'
import type {
  CapabilityAccessLevel,
  ToolAccessInheritance,
  ToolAccessPolicy,
  ToolCatalog,
  ToolCatalogTool,
  ToolDecision,
} from './records.ts'

/**
 * "none" and "all" are also policy modes. "read" and "supervised" are both stored as mode
 * "managed", so only the capability levels tell them apart.
 */
export type SimpleAccessPreset = 'none' | 'read' | 'supervised' | 'all'

const ACT_INHERITANCE: ToolAccessInheritance = {
  safeNewTools: 'allow',
  sensitiveNewTools: 'ask',
  degradedTools: 'deny',
}
const READ_INHERITANCE: ToolAccessInheritance = {
  safeNewTools: 'review',
  sensitiveNewTools: 'deny',
  degradedTools: 'deny',
}

type Tools = Pick<ToolCatalog, 'tools'>

/**
 * One such tool is enough to put its whole capability into the set.
 */
const processControlCapabilities = ({ tools }: Tools) =>
  new Set(tools.filter(({ id }) => PROCESS_CONTROL_TOOLS.has(id)).map(({ capabilityId }) => capabilityId))

/** Those of which every tool reaches into somebody's mail or computer. */
function sensitiveLocalCapabilities({ tools }: Tools) {
  // Here a single ordinary tool takes the capability out of the result, so a mixed capability is
  // not in it.
  const others = new Set(tools.filter((tool) => !isSensitiveLocalTool(tool)).map(({ capabilityId }) => capabilityId))
  return new Set(tools.map(({ capabilityId }) => capabilityId).filter((id) => !others.has(id)))
}

const levels = ({ capabilities }: ToolCatalog, levelOf: (id: string) => CapabilityAccessLevel) =>
  Object.fromEntries(capabilities.map(({ id }) => [id, levelOf(id)]))

/** Only what the preset is about changes: accepted runners and reviewed tools stay. */
export function applySimpleAccessPreset(
  policy: ToolAccessPolicy,
  catalog: ToolCatalog,
  preset: SimpleAccessPreset,
): ToolAccessPolicy {
  const available = catalog.tools.filter(isToolAvailable)
  // Decisions have to go with every preset: a single one left over would make the policy read back
  // as "custom".
  const plain = { ...policy, decisions: {} }
  if (preset === 'none') return { ...plain, mode: 'none' }
  if (preset === 'all') return markToolsReviewed({ ...plain, mode: 'all', inheritance: ACT_INHERITANCE }, available)
  if (preset === 'read')
    return markToolsReviewed(
      { ...plain, mode: 'managed', inheritance: READ_INHERITANCE, capabilityLevels: levels(catalog, () => 'read') },
      available.filter(({ accessLevel }) => accessLevel === 'read'),
    )
  // These capabilities get level "none", and their tools are not marked as reviewed either.
  // Sensitive tools in a capability that stays open are left unmarked too.
  const closed = new Set([...processControlCapabilities(catalog), ...sensitiveLocalCapabilities(catalog)])
  return markToolsReviewed(
    {
      ...plain,
      mode: 'managed',
      inheritance: ACT_INHERITANCE,
      capabilityLevels: levels(catalog, (id) => (closed.has(id) ? 'none' : 'act')),
    },
    available.filter((tool) => !closed.has(tool.capabilityId) && !isSensitiveLocalTool(tool)),
  )
}

/** The preset that a policy amounts to. */
export function getSimpleAccessPreset(policy: ToolAccessPolicy, catalog: ToolCatalog): SimpleAccessPreset | 'custom' {
  if (Object.keys(policy.decisions).length > 0) return 'custom'
  if (policy.mode === 'none' || policy.mode === 'all') return policy.mode
  // Without capabilities the checks below would hold for an empty list, and the policy would pass
  // for "read".
  if (policy.mode !== 'managed' || catalog.capabilities.length === 0) return 'custom'
  const ids = catalog.capabilities.map(({ id }) => id)
  const levelOf = (id: string) => policy.capabilityLevels[id] ?? 'none'
  if (ids.every((id) => levelOf(id) === 'read')) return 'read'
  const closed = processControlCapabilities(catalog)
  const free = sensitiveLocalCapabilities(catalog)
  // A process control capability must be at "none". One made up of sensitive tools may stand at
  // any level, so opening it by hand still counts as supervised.
  const isSupervised = (id: string) => (closed.has(id) ? levelOf(id) === 'none' : levelOf(id) === 'act' || free.has(id))
  return ids.every(isSupervised) ? 'supervised' : 'custom'
}

/** A level takes the place of what was decided about single tools of the capability. */
export function applyCapabilityAccessLevel(
  policy: ToolAccessPolicy,
  catalog: ToolCatalog,
  capabilityId: string,
  level: CapabilityAccessLevel,
): ToolAccessPolicy {
  const tools = catalog.tools.filter((tool) => tool.capabilityId === capabilityId)
  // A decision may be stored under a former name, so aliases are cleared along with the ids.
  const ids = new Set(tools.flatMap(({ id, aliases = [] }) => [id, ...aliases]))
  const changed: ToolAccessPolicy = {
    ...policy,
    mode: 'managed',
    decisions: Object.fromEntries(Object.entries(policy.decisions).filter(([id]) => !ids.has(id))),
    capabilityLevels: { ...policy.capabilityLevels, [capabilityId]: level },
  }
  if (level === 'none') return changed
  // At "read" the tools that act stay unmarked, because this level doesn't open them.
  return markToolsReviewed(
    changed,
    tools.filter((tool) => isToolAvailable(tool) && (level === 'act' || tool.accessLevel === 'read')),
  )
}

export interface ToolRecommendation {
  toolId: string
  decision: 'allow' | 'ask'
}

/** What an agent made from a template may do: supervised, and the tools that its work needs. */
export function createRecommendedToolAccessPolicy(
  catalog: ToolCatalog,
  recommendations: readonly ToolRecommendation[],
): ToolAccessPolicy {
  const index = new Map<string, ToolCatalogTool>()
  // A recommendation may use a former name. If two tools share a name, the later one in the
  // catalog wins.
  for (const tool of catalog.tools) for (const id of [tool.id, ...(tool.aliases ?? [])]) index.set(id, tool)
  const decisions: Record<string, ToolDecision> = {}
  const decided: ToolCatalogTool[] = []
  for (const { toolId, decision } of recommendations) {
    const tool = index.get(toolId)
    // Recommendations for unknown or unavailable tools are dropped without an error. If a tool is
    // recommended twice, the last decision holds.
    if (!tool || !isToolAvailable(tool)) continue
    decisions[tool.id] = decision
    decided.push(tool)
  }
  const supervised = applySimpleAccessPreset(createSafeToolAccessPolicy(catalog), catalog, 'supervised')
  // The decisions are added last, since the preset empties them.
  return materializeToolAccessPolicy({ ...markToolsReviewed(supervised, decided), decisions }, catalog)
}

/** The one level at which a group's tools stand; null when they are mixed. */
export function capabilityGroupLevel(
  tools: readonly ToolCatalogTool[],
  decisions: ReadonlyMap<string, ToolDecision>,
): CapabilityAccessLevel | null {
  const isOpen = ({ id }: ToolCatalogTool) => (decisions.get(id) ?? 'deny') !== 'deny'
  // This has to come first: a closed group of tools that only act, or an empty group, would also
  // pass the test for "read".
  if (!tools.some(isOpen)) return 'none'
  // Exactly the reading tools are open. A group of nothing but open reading tools is therefore
  // "read", not "act".
  if (tools.every((tool) => isOpen(tool) === (tool.accessLevel === 'read'))) return 'read'
  return tools.every(isOpen) ? 'act' : null
}
