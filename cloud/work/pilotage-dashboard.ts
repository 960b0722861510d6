import type { AiUsage, PilotageAgent, PilotageDashboard } from '../../renderer/api/pilotage-records.ts'
import { agents, missionsOf, statsOf, type AgentRow } from '../agents/agents.ts'
import type { Cloud } from '../server/cloud.ts'
import { seesProject } from '../projects/projects.ts'
import type { WorkspaceCall } from '../server/api.ts'
import { bare } from '../server/input.ts'
import { hasEnded, missions } from '../agents/missions.ts'
import {
  briefings,
  cockpitEvents,
  cockpitMissions,
  decisions,
  insights,
  priorities,
  projectOfEvent,
  sprints,
  standingOrders,
  toCockpitMission,
  todos,
  toTodo,
} from '../pilotage/pilotage.ts'
import { proposals } from '../agents/proposals.ts'
import { DAY_MS, dayOf } from './measures.ts'

function currentSprint(cloud: Cloud, workspaceId: string): PilotageDashboard['currentSprint'] {
  // The first sprint of the workspace that is not marked as over; its dates play no part in the
  // choice.
  const sprint = sprints(cloud).find((row) => row.workspaceId === workspaceId && !row.isOver)
  if (!sprint) return null
  const { id, name, goal, startsAt, totalDays } = sprint
  // The first 24 hours are day 1. In a sprint of 14 days, 3.5 days after the start gives 4; 20
  // days after it gives 21, held at 14; a start still to come is held at 1.
  const day = Math.floor((Date.now() - Date.parse(startsAt)) / DAY_MS) + 1
  return { id, name, goal, totalDays, dayNumber: Math.min(totalDays, Math.max(1, day)) }
}

function toPilotageAgent(cloud: Cloud, agent: AgentRow): PilotageAgent {
  const runs = missionsOf(cloud, agent)
  // An agent counts as running as soon as one of its missions has not ended, and the first such
  // mission is the one shown.
  const running = runs.find((run) => !hasEnded(run))
  const own = proposals(cloud).filter(({ actorId }) => actorId === agent.userId)
  // The success rate is a fraction that becomes a percentage below, 0.87 giving 87. Tokens are an
  // estimate of 8400 for each mission, so 5 missions show 42000.
  const { successRate, missionCount, costThisMonth, lastActiveAt } = statsOf(cloud, agent)
  return {
    agentId: agent.userId,
    configId: agent.id,
    name: agent.name,
    status: agent.status,
    autonomyMode: agent.autonomyMode,
    isCurrentlyRunning: Boolean(running),
    currentMission: running
      ? { cockpitMissionObjective: running.objective, ...(running.card && { cardTitle: running.card.title }) }
      : null,
    stats: {
      reliabilityScore: Math.round(successRate * 100),
      approvedProposals: own.filter(({ status }) => status === 'approved').length,
      rejectedProposals: own.filter(({ status }) => status === 'rejected').length,
      totalExecutions: runs.length,
      totalTokensLast30d: missionCount * 8400,
      estimatedCostLast30d: costThisMonth,
      lastActiveAt,
    },
    standingOrders: standingOrders(cloud)
      .filter(({ agentUserId }) => agentUserId === agent.userId)
      .map(({ agentUserId: _a, workspaceId: _w, ...order }) => order),
  }
}

/** How many rows are in each state, and how many there are. */
function count<Status extends string>(rows: { status: Status }[], statuses: readonly Status[]) {
  // Each status asked for gets an entry, 0 if no row has it. The total counts all rows, also those
  // in a status that is not in the list.
  const counts = statuses.map((status) => [status, rows.filter((row) => row.status === status).length])
  return { total: rows.length, ...Object.fromEntries(counts) } as Record<Status | 'total', number>
}

/** The feed of a workspace, as one of its members may read it. */
export const eventsFor = ({ cloud, workspace, user }: WorkspaceCall) =>
  cockpitEvents(cloud)
    .filter((event) => event.workspaceId === workspace.id && seesProject(cloud, user.id, projectOfEvent(event)))
    .toSorted((one, other) => other.createdAt.localeCompare(one.createdAt) || other.id.localeCompare(one.id))
    .map(bare)

/** Everything that the cockpit of a workspace shows a member, or only what concerns one of its projects. */
export function dashboardFor(call: WorkspaceCall, projectId?: string): PilotageDashboard {
  const { cloud, user } = call
  const { id: workspaceId } = call.workspace
  const isSeen = (id: string | null | undefined) => seesProject(cloud, user.id, id)
  const here = (row: { workspaceId: string }) => row.workspaceId === workspaceId
  // Without a `projectId` everything passes; with one, a single matching id is enough.
  const isLinked = (ids: (string | null | undefined)[]) => !projectId || ids.includes(projectId)
  // A mission can be linked to a project directly and through its card. Either link may match the
  // wanted project, but the member has to be able to see both.
  const shown = cockpitMissions(cloud)
    .filter((row) => here(row) && !row.trashedAt)
    .map((row) => toCockpitMission(cloud, row))
    .filter((row) => isLinked([row.linkedProjectId, row.linkedCardProjectId]))
    .filter((row) => isSeen(row.linkedProjectId) && isSeen(row.linkedCardProjectId))
    .toSorted((one, other) => one.position - other.position)
  const ids = new Set(shown.map(({ id }) => id))
  // `flatMap` drops the empty arrays, which leaves the ids of missions not yet done. Insights
  // about a mission are checked against this set, so they vanish when it is done, trashed or
  // hidden from the member.
  const openIds = new Set(shown.flatMap(({ id, status }) => (status === 'done' ? [] : id)))
  const shownTodos = todos(cloud)
    .filter((todo) => here(todo) && (!projectId || ids.has(todo.missionId ?? '')))
    .filter(({ missionId }) => isSeen(cockpitMissions(cloud).get(missionId ?? '')?.linkedProjectId))
    .map((todo) => toTodo(cloud, todo))
  // Counted over the whole workspace, whatever `projectId` is; so are the agents below.
  const active = priorities(cloud).filter((row) => here(row) && row.status === 'active').length
  const team = agents(cloud)
    .filter((agent) => here(agent) && !agent.archivedAt)
    .map((agent) => toPilotageAgent(cloud, agent))
  const missionCounts = count(shown, ['to_launch', 'in_progress', 'blocked', 'done'])
  const waiting = proposals(cloud).filter(
    (row) => here(row) && row.status === 'pending' && isLinked([row.projectId]) && isSeen(row.projectId),
  )
  // Two blocked missions and four waiting proposals give 100 - 30 - 12 = 58. Seven blocked ones
  // would give -5, which is raised to 5 below; with no missions shown the score is null instead.
  const health = 100 - 15 * missionCounts.blocked - 3 * waiting.length
  // Events come sorted with the newest first and are filtered before the cut, so the 30 kept are
  // the latest that fit the project.
  return {
    currentSprint: currentSprint(cloud, workspaceId),
    priorities: priorities(cloud).filter(here).map(bare),
    missions: shown,
    todos: shownTodos,
    decisions: decisions(cloud).filter(here).map(bare),
    stats: {
      activePriorities: active,
      missions: missionCounts,
      todos: count(shownTodos, ['todo', 'in_progress', 'blocked', 'done']),
      pendingProposals: waiting.length,
      healthScore: shown.length ? Math.max(5, health) : null,
      activeAgents: team.filter(({ status }) => status === 'active').length,
      totalAgentCostLast30d: team.reduce((sum, { stats }) => sum + stats.estimatedCostLast30d, 0),
    },
    recentEvents: eventsFor(call)
      .filter(({ targetId, metadata }) => !projectId || ids.has(targetId) || metadata['projectId'] === projectId)
      .slice(0, 30),
    agents: team,
    insights: insights(cloud)
      // What is noticed about a mission is over with it, and only for those who may know of it.
      .filter((row) => here(row) && (row.targetType === 'mission' ? openIds.has(row.targetId ?? '') : !projectId))
      .map(bare),
    lastBriefing: briefings(cloud).get(workspaceId) ?? null,
  }
}

/** What the agents used in a project, counted from their runs of the last thirty days. */
export function usageOf(cloud: Cloud, projectId: string): AiUsage {
  const runs = missions(cloud).filter(
    ({ project, createdAt }) => project?.id === projectId && Date.parse(createdAt) > Date.now() - 30 * DAY_MS,
  )
  // Oldest day first: index 0 is 29 days ago and index 29 is today. Days without runs stay in the
  // list with 0 credits.
  const days = Array.from({ length: 30 }, (_, at) => dayOf(Date.now() - (29 - at) * DAY_MS))
  const byDay = days.map((date) => ({
    date,
    credits: 12 * runs.filter((run) => run.createdAt.startsWith(date)).length,
  }))
  // Ten runs make 120 credits, of which execution gets 84, and a cost of 3.7, of which it gets
  // 2.59. Each share is rounded by itself, so the parts may not add up to the total: a single run
  // gives 8, 2 and 1 of its 12 credits.
  const part = (purpose: string, share: number) => ({
    purpose,
    credits: Math.round(runs.length * 12 * share),
    tokens: Math.round(runs.length * 8400 * share),
    cost: Math.round(runs.length * 37 * share) / 100,
  })
  const byPurpose = [part('execution', 0.7), part('research', 0.2), part('review', 0.1)]
  return { creditsUsed: runs.length * 12, estimatedCost: Math.round(runs.length * 37) / 100, byDay, byPurpose }
}
