/*
 * Rates an agent from 0 to 100 and turns the score into a band, which in turn picks colours and
 * tones. Status weighs first: a disabled agent gets 0 and a paused one at most 60.
 */
import type { PilotageAgent } from '../../../../api/pilotage-records.ts'
import type { BadgeVariant } from '../../../../ui/Badge.tsx'
import { agentApprovalRate } from '../../kit/options.ts'
import type { WidgetTone } from '../../kit/tiles.tsx'

export type HealthBand = 'stable' | 'watch' | 'supervise'
export interface AgentHealth {
  /** From 0 to 100. */
  score: number
  band: HealthBand
}

const IDLE_MS = 14 * 24 * 3600_000
const IDLE_COST = 15
const MOST_PAUSED = 60

const bandOf = (score: number): HealthBand => (score >= 75 ? 'stable' : score >= 50 ? 'watch' : 'supervise')

function isIdle({ status, isCurrentlyRunning, stats }: PilotageAgent, now: number) {
  // A paused agent loses nothing for being idle; the cap on its score is what holds it down.
  if (status !== 'active' || isCurrentlyRunning) return false
  const last = Date.parse(stats.lastActiveAt ?? '')
  // Without a readable date an active agent counts as idle.
  return Number.isNaN(last) || now - last > IDLE_MS
}

/** One figure for how well an agent does: mostly its reliability, partly how often people accept what it asks for. */
export function agentHealthScore(agent: PilotageAgent, now: number): AgentHealth {
  if (agent.status === 'disabled') return { score: 0, band: 'supervise' }
  const earned = Math.round(0.7 * agent.stats.reliabilityScore + 30 * agentApprovalRate(agent))
  const most = agent.status === 'paused' ? MOST_PAUSED : 100
  // Reliability 80 with an approval rate of 0.25 gives 56 + 7.5, rounded to 64. Reliability 10
  // with a rate of 0 gives 7, less 15 for idling makes -8, which is lifted to 0. The cap of 60
  // keeps a paused agent below the 75 that stable needs.
  const score = Math.min(most, Math.max(0, earned - (isIdle(agent, now) ? IDLE_COST : 0)))
  return { score, band: bandOf(score) }
}

export const HEALTH_BAND_STYLES: Record<HealthBand, { badge: BadgeVariant; tone: WidgetTone; dot: string }> = {
  stable: { badge: 'success', tone: 'positive', dot: 'bg-success' },
  watch: { badge: 'warning', tone: 'warning', dot: 'bg-warning' },
  supervise: { badge: 'error', tone: 'danger', dot: 'bg-error' },
}

/** The colour of a percentage by how good it is. */
export const percentToneClass = (percent: number) =>
  percent >= 75 ? 'text-success' : percent >= 50 ? 'text-warning' : 'text-error'
