/*
 * Puts agents in order for a comparison and picks the most reliable one. Each sort key has a
 * function that turns an agent into a number, so one comparator serves them all.
 */
import type { PilotageAgent } from '../../../../api/pilotage-records.ts'
import { compareNames } from '../../../../core/names.ts'

export const AGENT_COMPARISON_SORT_KEYS = ['reliability', 'cost', 'tokens', 'activity', 'load'] as const
export type AgentComparisonSortKey = (typeof AGENT_COMPARISON_SORT_KEYS)[number]

const VALUES: Record<AgentComparisonSortKey, (agent: PilotageAgent) => number> = {
  reliability: ({ stats }) => stats.reliabilityScore,
  cost: ({ stats }) => stats.estimatedCostLast30d,
  tokens: ({ stats }) => stats.totalTokensLast30d,
  // A missing or unreadable date parses to NaN, which can't be ordered; 0 puts such agents behind
  // those with a recent date.
  activity: ({ stats }) => Date.parse(stats.lastActiveAt ?? '') || 0,
  load: ({ isCurrentlyRunning }) => (isCurrentlyRunning ? 1 : 0),
}

/** The highest first, then by name. */
export function sortAgentsForComparison(agents: readonly PilotageAgent[], key: AgentComparisonSortKey) {
  const valueOf = VALUES[key]
  // Works on a copy, so the caller's list keeps its order.
  return agents.toSorted((one, other) => valueOf(other) - valueOf(one) || compareNames(one.name, other.name))
}

/** The first of the most reliable ones; one alone is no better than others. */
export function bestAgentOf(agents: readonly PilotageAgent[]): PilotageAgent | undefined {
  if (agents.length < 2) return undefined
  // Only a strictly higher score replaces the best so far: of 90, 95, 95 the second agent wins.
  return agents.reduce((best, agent) => (agent.stats.reliabilityScore > best.stats.reliabilityScore ? agent : best))
}
