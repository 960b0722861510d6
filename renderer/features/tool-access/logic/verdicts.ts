import type { ToolAccessPolicy, ToolCatalog, ToolCatalogTool, ToolDecision } from '../../../api/tool-access.ts'
import {
  getConfiguredToolDecision,
  getEffectiveToolDecision,
  getToolDecision,
  toolNeedsReview,
} from '../../../../shared/tool-access/decisions.ts'

/** Everything that the screens say of one tool under the draft. */
export interface Verdict {
  tool: ToolCatalogTool
  /** What the policy alone grants. */
  configured: ToolDecision
  /** With what the tool needs, and whether it has changed. */
  decision: ToolDecision
  /** With what the runner can enforce: what a mission gets. */
  effective: ToolDecision
  needsReview: boolean
}

export const judge = (policy: ToolAccessPolicy, catalog: ToolCatalog, isPartialAccepted: boolean): Verdict[] =>
  catalog.tools.map((tool) => ({
    tool,
    configured: getConfiguredToolDecision(policy, tool),
    decision: getToolDecision(policy, tool),
    effective: getEffectiveToolDecision(policy, tool, catalog, isPartialAccepted),
    needsReview: toolNeedsReview(policy, tool),
  }))

export const countEffective = (verdicts: readonly Verdict[], decision: ToolDecision) =>
  verdicts.filter(({ effective }) => effective === decision).length

/** Tools that wait for somebody to look at them, counted once for each reason. */
export function countReviews(verdicts: readonly Verdict[], { reviewRequired }: Pick<ToolCatalog, 'reviewRequired'>) {
  const required = new Set(reviewRequired.map(({ toolId }) => toolId))
  let count = 0
  for (const { tool, decision, effective, needsReview } of verdicts) {
    if (required.has(tool.id) && decision !== 'deny') count++
    if (needsReview) count++
    if (decision === 'ask' && effective === 'deny') count++
  }
  return count
}
