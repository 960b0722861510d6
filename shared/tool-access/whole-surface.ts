import { LOCAL_NATIVE_TOOL_IDS } from '../runners.ts'
import { getEffectiveToolDecision } from './decisions.ts'
import type { RunnerContext, ToolAccessPolicy, ToolCatalog } from './records.ts'

/** What runners say of themselves that take their own tools only together. */
const WHOLE_SURFACE = new Set([
  'builtin_tools_not_fully_isolatable',
  'managed_settings_may_override_runtime_policy',
  'session_scoped_tool_enforcement_not_provable',
])

/**
 * The runners that would refuse every mission under this policy: they can't be kept from single tools of their own, so
 * they start only with all of them.
 */
export function runnersThatRefuse(policy: ToolAccessPolicy, catalog: ToolCatalog, runners: readonly RunnerContext[]) {
  const own = catalog.tools.filter(({ id }) => (LOCAL_NATIVE_TOOL_IDS as readonly string[]).includes(id))
  if (own.length === 0) return []
  // Accepting the runner is a question of its own: it is asked elsewhere.
  const isAllowed = (at: (typeof own)[number]) => getEffectiveToolDecision(policy, at, catalog, true) === 'allow'
  if (own.every(isAllowed)) return []
  return runners.filter(
    ({ fidelity, limitations }) => fidelity === 'partial' && limitations.some((name) => WHOLE_SURFACE.has(name)),
  )
}
