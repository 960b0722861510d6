import type { PilotageDashboard } from '../../api/pilotage-records.ts'

/** Stands in until there is one. */
export const EMPTY_PILOTAGE_DASHBOARD: PilotageDashboard = {
  currentSprint: null,
  priorities: [],
  missions: [],
  todos: [],
  decisions: [],
  stats: {
    activePriorities: 0,
    missions: { total: 0, to_launch: 0, in_progress: 0, blocked: 0, done: 0 },
    todos: { total: 0, todo: 0, in_progress: 0, blocked: 0, done: 0 },
    pendingProposals: 0,
    healthScore: null,
    activeAgents: 0,
    totalAgentCostLast30d: 0,
  },
  recentEvents: [],
  agents: [],
  insights: [],
  lastBriefing: null,
}
