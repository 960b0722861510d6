/*
 * Remakes the tool access of an agent that is being created so that it fits a given catalog of
 * tools. A chosen profile passes through untouched; otherwise the seed decides whether a preset,
 * the policy edited by hand or the template's recommendations are applied to the catalog.
 * NO_ACCESS, with neither profile nor policy, stands for a choice not made yet.
 */
import type { AgentTemplate } from '../../../api/agent-templates.ts'
import type { ToolAccessPolicy, ToolCatalog } from '../../../api/tool-access.ts'
import { materializeToolAccessPolicy } from '../../../../shared/tool-access/policy.ts'
import {
  applySimpleAccessPreset,
  createRecommendedToolAccessPolicy,
  type SimpleAccessPreset,
} from '../../../../shared/tool-access/presets.ts'
import type { ToolAccessSelection } from '../../tool-access/public.ts'

/** From what the access is made again when the agent is to work elsewhere, where there are other tools. */
export type ToolAccessSeed = SimpleAccessPreset | 'manual' | 'template'

export const NO_ACCESS: ToolAccessSelection = { profileId: null, policy: null }

export function rebuildAccess(
  seed: ToolAccessSeed,
  selection: ToolAccessSelection,
  template: AgentTemplate | null,
  safeDefault: ToolAccessPolicy,
  catalog: ToolCatalog,
): ToolAccessSelection {
  const { profileId, policy: before } = selection
  if (profileId) return selection
  const own = (policy: ToolAccessPolicy): ToolAccessSelection => ({ profileId: null, policy })
  if (seed !== 'manual' && seed !== 'template') {
    // What was accepted of a runner outlives the change.
    const kept = before && {
      acceptedPartialFingerprints: before.acceptedPartialFingerprints,
      trustedPartialRunnerUpdates: before.trustedPartialRunnerUpdates,
    }
    // The kept marks are spread last so that they win over those of safeDefault; without an
    // earlier policy kept is null and spreads to nothing.
    return own(applySimpleAccessPreset({ ...safeDefault, ...kept }, catalog, seed))
  }
  if (seed === 'manual' && before) return own(materializeToolAccessPolicy(before, catalog))
  // The seed 'manual' also ends here while there is no policy yet.
  return own(template ? createRecommendedToolAccessPolicy(catalog, template.toolRecommendations) : safeDefault)
}
