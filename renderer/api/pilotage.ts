import { apiFetch } from '../core/api-fetch.ts'
import { call, callJson, callList, inWorkspace, query } from './client.ts'
import type { ToolProposal } from './missions.ts'
import { fillParts, filling } from './plain-parts.ts'
import { isShortened, noteReading, refuseReadInPart } from './sound-replies.ts'

export interface CockpitPerson {
  id: string
  name: string
  avatar?: string | null
  role?: string
  isAgent: boolean
}

export type CockpitMissionStatus = 'to_launch' | 'in_progress' | 'blocked' | 'done'

/** An objective that people and agents work on; not to be confused with one run of an agent. */
export interface CockpitMission {
  id: string
  objective: string
  label?: string | null
  status: CockpitMissionStatus
  /** `projected`: the status follows the linked cards. */
  statusMode: 'manual' | 'projected'
  lastProjectedStatus?: CockpitMissionStatus | null
  blockedReason?: string | null
  module?: string | null
  priorityId?: string | null
  priorityLabel?: string | null
  sprintId?: string | null
  sprintName?: string | null
  position: number
  progress?: { doneCards: number; totalCards: number } | null
  todoCount: number
  todoDoneCount: number
  assignees: CockpitPerson[]
  agentId?: string | null
  agentName?: string | null
  resolutionText?: string | null
  pendingProposals: number
  openBlockersCount: number
  openQuestionsCount: number
  blockingIds: string[]
  blockedByIds: string[]
  blockingCount: number
  blockedByCount: number
  activeMissionRuns: { id: string; agentId: string; agentName: string; cardTitle?: string }[]
  linkedCardId?: string | null
  linkedCardProjectId?: string | null
  linkedProjectId?: string | null
  linkedScopeId?: string | null
  createdAt: string
  updatedAt: string
  /** In the trash: when it goes for good. */
  purgeAt?: string | null
}

export interface PilotageTodo {
  id: string
  label: string
  status: 'todo' | 'in_progress' | 'blocked' | 'done'
  missionId?: string | null
  assignees: CockpitPerson[]
  assigneeIds: string[]
  blockedReason?: string | null
  createdAt: string
}

export interface PilotageDecision {
  id: string
  title: string
  impact?: string | null
  status: 'proposed' | 'validated' | 'rejected' | 'superseded'
  decidedBy?: { name: string } | null
  decidedAt?: string | null
  createdAt: string
}

export interface CockpitEvent {
  id: string
  eventType: string
  actorId: string | null
  actorName?: string | null
  actorIsAgent: boolean
  actorType: 'human' | 'agent' | 'system'
  targetType: string
  targetId: string
  summary: string
  metadata: Record<string, unknown>
  createdAt: string
}

/** What an agent does again and again, without being asked. */
export interface StandingOrder {
  id: string
  objective: string
  /** Five cron fields. */
  schedule: string
  enabled: boolean
  lastRunAt?: string | null
}

export interface PilotageAgent {
  /** The agent's member: events and proposals name it so. */
  agentId: string
  /** Its configuration: agent panels open by it. */
  configId: string
  name: string
  avatar?: string | null
  status: 'active' | 'paused' | 'disabled'
  autonomyMode: 'autonomous' | 'supervised' | 'approval'
  isCurrentlyRunning: boolean
  currentMission: { cockpitMissionObjective?: string; cardTitle?: string } | null
  stats: {
    reliabilityScore: number
    approvedProposals: number
    rejectedProposals: number
    totalExecutions: number
    totalTokensLast30d: number
    estimatedCostLast30d: number
    lastActiveAt?: string | null
  }
  standingOrders: StandingOrder[]
}

export interface PilotageInsight {
  id: string
  type: 'risk' | 'warning' | 'suggestion' | 'prediction'
  severity: 'high' | 'medium' | 'low'
  title: string
  description: string
  estimatedImpact?: string
  reasoning?: string
  confidence?: 'high' | 'medium' | 'low'
  source?: string
  targetType?: string
  targetId?: string
  action?: { type: string; label: string; payload: Record<string, unknown> }
}

export interface PilotageBriefing {
  summary: string
  highlights: string[]
  concerns: string[]
  suggestedActions: string[]
  generatedAt: string
}

export interface PilotageStats {
  activePriorities: number
  missions: Record<CockpitMissionStatus | 'total', number>
  todos: Record<PilotageTodo['status'] | 'total', number>
  pendingProposals: number
  /** None: there is nothing to judge by. */
  healthScore: number | null
  activeAgents: number
  totalAgentCostLast30d: number
}

export interface PilotageDashboard {
  currentSprint: { id: string; name: string; goal?: string; dayNumber: number; totalDays: number } | null
  priorities: {
    id: string
    label: string
    status: 'active' | 'deferred' | 'completed'
    position: number
    module?: string
  }[]
  missions: CockpitMission[]
  todos: PilotageTodo[]
  decisions: PilotageDecision[]
  stats: PilotageStats
  recentEvents: CockpitEvent[]
  agents: PilotageAgent[]
  insights: PilotageInsight[]
  lastBriefing: PilotageBriefing | null
}

export interface AiUsage {
  creditsUsed: number
  estimatedCost: number
  byDay: { date: string; credits: number }[]
  byPurpose: { purpose: string; credits: number; tokens: number; cost: number }[]
}

export interface MissionAttention {
  id: string
  kind: 'blocker' | 'question'
  title: string
  details?: string | null
  status: 'open' | 'resolved' | 'dismissed'
  resolutionText: string | null
}

export interface PilotagePrefs {
  pinnedMissionIds?: string[]
  pinnedDecisionIds?: string[]
  favoriteExecMode?: string | null
  collapsedSections?: string[]
  sectionOrder?: string[]
}

const fillAgent = filling<PilotageAgent>({
  name: '',
  stats: {
    reliabilityScore: 0,
    approvedProposals: 0,
    rejectedProposals: 0,
    totalExecutions: 0,
    totalTokensLast30d: 0,
    estimatedCostLast30d: 0,
  },
  standingOrders: [],
})
const EVENT = { summary: '', eventType: '', metadata: {} }
const DASHBOARD_FAILED = 'api.pilotage.loadDashboardFailed'

const MISSION: Partial<CockpitMission> = {
  objective: '',
  assignees: [],
  blockingIds: [],
  blockedByIds: [],
  activeMissionRuns: [],
}
const TODO: Partial<PilotageTodo> = { label: '', assignees: [], assigneeIds: [] }

/** Who does them is saved as a whole: what could not be read of them is never stored anew. */
const reading =
  <Work extends { id: string; label?: string | null; assignees: CockpitPerson[] }>(plain: Partial<Work>) =>
  (work: Work): Work => {
    // Nothing is nobody, unless the words could not be read either.
    const isNobody = work.assignees == null && typeof work.label === 'string'
    const isOther = !isNobody && !Array.isArray(work.assignees)
    noteReading(`assignees ${work.id}`, isOther || isShortened(work, 'assignees'))
    return fillParts(work, plain)
  }

const BRIEFING = { summary: '', highlights: [], concerns: [], suggestedActions: [] }

async function readDashboard(address: string) {
  const dashboard = await callJson<PilotageDashboard>('GET', address, DASHBOARD_FAILED, {
    lists: ['missions', 'recentEvents?', 'todos'],
    plain: { priorities: [], decisions: [], recentEvents: [], agents: [], insights: [], stats: {} },
  })
  fillParts<object>(dashboard.stats, { missions: {}, todos: {} })
  if (dashboard.lastBriefing) fillParts(dashboard.lastBriefing, BRIEFING)
  return {
    ...dashboard,
    missions: dashboard.missions.map(reading(MISSION)),
    todos: dashboard.todos.map(reading(TODO)),
    agents: dashboard.agents.map(fillAgent),
    recentEvents: dashboard.recentEvents.map(filling<CockpitEvent>(EVENT)),
  }
}

export const getPilotageDashboard = (org: string, ws: string) =>
  readDashboard(inWorkspace(org, ws)`/pilotage/dashboard`)

export const getProjectPilotageDashboard = (org: string, ws: string, projectId: string) =>
  readDashboard(inWorkspace(org, ws)`/pilotage/projects/${projectId}/dashboard`)

const fillDay = filling<AiUsage['byDay'][number]>({ date: '', credits: 0 })
const fillPurpose = filling<AiUsage['byPurpose'][number]>({ purpose: '', credits: 0, tokens: 0, cost: 0 })

export async function getProjectAiUsage(org: string, ws: string, projectId: string) {
  const address = inWorkspace(org, ws)`/pilotage/projects/${projectId}/ai-usage`
  const usage = await callJson<AiUsage>('GET', address, DASHBOARD_FAILED, { lists: ['byDay', 'byPurpose'] })
  usage.byDay.forEach(fillDay)
  usage.byPurpose.forEach(fillPurpose)
  return usage
}

/** Newest first; `beforeId` is the event before which to go on. */
export const listPilotageEvents = (org: string, ws: string, limit?: number, beforeId?: string) =>
  callList<CockpitEvent>(
    'GET',
    inWorkspace(org, ws)`/pilotage/events` + query({ limit, beforeId }),
    'api.pilotage.loadEventsFailed',
    { plain: EVENT },
  )

export const createPilotageMission = (
  org: string,
  ws: string,
  mission: Partial<CockpitMission> & { objective: string },
) =>
  callJson<CockpitMission>('POST', inWorkspace(org, ws)`/pilotage/missions`, 'api.pilotage.createMissionFailed', {
    json: mission,
  })

export const updatePilotageMission = (org: string, ws: string, missionId: string, changes: Partial<CockpitMission>) =>
  callJson<CockpitMission>(
    'PATCH',
    inWorkspace(org, ws)`/pilotage/missions/${missionId}`,
    'api.pilotage.updateMissionFailed',
    { json: changes },
  )

/** Puts it into the trash. */
export const deletePilotageMission = (org: string, ws: string, missionId: string) =>
  call('DELETE', inWorkspace(org, ws)`/pilotage/missions/${missionId}`, 'api.pilotage.deleteMissionFailed')

export const listTrashedPilotageMissions = (org: string, ws: string) =>
  callList<CockpitMission>('GET', inWorkspace(org, ws)`/pilotage/missions/trash`, 'api.pilotage.loadTrashFailed', {
    lists: ['assignees?'],
    plain: { assignees: [] },
  })

export const restorePilotageMission = (org: string, ws: string, missionId: string) =>
  call('POST', inWorkspace(org, ws)`/pilotage/missions/${missionId}/restore`, 'api.pilotage.restoreMissionFailed')

export const addPilotageMissionAssignee = (
  org: string,
  ws: string,
  missionId: string,
  assignee: { userId: string; role: string },
) =>
  call('POST', inWorkspace(org, ws)`/pilotage/missions/${missionId}/assignees`, 'api.pilotage.addAssigneeFailed', {
    json: assignee,
  })

export const removePilotageMissionAssignee = (org: string, ws: string, missionId: string, assigneeId: string) =>
  call(
    'DELETE',
    inWorkspace(org, ws)`/pilotage/missions/${missionId}/assignees/${assigneeId}`,
    'api.pilotage.removeAssigneeFailed',
  )

export const launchPilotageMissionAgent = (
  org: string,
  ws: string,
  missionId: string,
  launch: { agentUserId: string; objective: string },
) =>
  callJson<{ missionRunId: string }>(
    'POST',
    inWorkspace(org, ws)`/pilotage/missions/${missionId}/launch-agent`,
    'api.pilotage.launchAgentFailed',
    { json: launch },
  )

export const listPilotageMissionAttentions = (org: string, ws: string, missionId: string) =>
  callList<MissionAttention>(
    'GET',
    inWorkspace(org, ws)`/pilotage/missions/${missionId}/attentions`,
    'api.pilotage.loadDashboardFailed',
  )

export const updatePilotageMissionAttention = (
  org: string,
  ws: string,
  missionId: string,
  attentionId: string,
  changes: Partial<Pick<MissionAttention, 'status' | 'resolutionText'>>,
) =>
  callJson<MissionAttention>(
    'PATCH',
    inWorkspace(org, ws)`/pilotage/missions/${missionId}/attentions/${attentionId}`,
    'api.pilotage.updateMissionFailed',
    { json: changes },
  )

export const listPilotageMissionProposals = (org: string, ws: string, missionId: string) =>
  callList<ToolProposal>(
    'GET',
    inWorkspace(org, ws)`/pilotage/missions/${missionId}/proposals`,
    'api.pilotage.loadDashboardFailed',
  )

export const createPilotageTodo = (org: string, ws: string, todo: { label: string; missionId?: string }) =>
  callJson<PilotageTodo>('POST', inWorkspace(org, ws)`/pilotage/todos`, 'api.pilotage.createTodoFailed', {
    json: todo,
  })

export async function updatePilotageTodo(org: string, ws: string, todoId: string, changes: Partial<PilotageTodo>) {
  const failed = 'api.pilotage.updateTodoFailed'
  if (changes.assigneeIds) refuseReadInPart(`assignees ${todoId}`, failed)
  return callJson<PilotageTodo>('PATCH', inWorkspace(org, ws)`/pilotage/todos/${todoId}`, failed, { json: changes })
}

export const deletePilotageTodo = (org: string, ws: string, todoId: string) =>
  call('DELETE', inWorkspace(org, ws)`/pilotage/todos/${todoId}`, 'api.pilotage.deleteTodoFailed')

export const createPilotageDecision = (org: string, ws: string, decision: { title: string; impact?: string }) =>
  callJson<PilotageDecision>('POST', inWorkspace(org, ws)`/pilotage/decisions`, 'api.pilotage.createDecisionFailed', {
    json: decision,
  })

export const updatePilotageDecision = (
  org: string,
  ws: string,
  decisionId: string,
  changes: Pick<PilotageDecision, 'status'>,
) =>
  callJson<PilotageDecision>(
    'PATCH',
    inWorkspace(org, ws)`/pilotage/decisions/${decisionId}`,
    'api.pilotage.updateDecisionFailed',
    { json: changes },
  )

export const generatePilotageBriefing = (org: string, ws: string) =>
  callJson<PilotageBriefing>('POST', inWorkspace(org, ws)`/pilotage/briefing`, 'api.pilotage.generateBriefingFailed', {
    isLong: true,
    plain: BRIEFING,
  })

export const executePilotageInsight = (
  org: string,
  ws: string,
  insightId: string,
  actionType: string,
  payload: Record<string, unknown>,
) =>
  call('POST', inWorkspace(org, ws)`/pilotage/insights/${insightId}/execute`, 'api.pilotage.executeInsightFailed', {
    isLong: true,
    json: { actionType, payload },
  })

export const updateStandingOrder = (org: string, ws: string, orderId: string, changes: Partial<StandingOrder>) =>
  call('PATCH', inWorkspace(org, ws)`/pilotage/standing-orders/${orderId}`, 'api.pilotage.updateStandingOrderFailed', {
    json: changes,
  })

export const deleteStandingOrder = (org: string, ws: string, orderId: string) =>
  call('DELETE', inWorkspace(org, ws)`/pilotage/standing-orders/${orderId}`, 'api.pilotage.deleteStandingOrderFailed')

/** Without them the cockpit opens with its defaults, so a refusal gives none. */
export async function getPilotagePrefs(org: string, ws: string): Promise<PilotagePrefs> {
  const response = await apiFetch(inWorkspace(org, ws)`/pilotage/prefs`)
  const prefs = response.ok ? ((await response.json()) as PilotagePrefs | null) : {}
  // What the cloud doesn't tell stays as this computer has it.
  return Object.fromEntries(Object.entries(prefs ?? {}).filter(([, value]) => value !== null))
}

export const updatePilotagePrefs = (org: string, ws: string, prefs: PilotagePrefs) =>
  callJson<PilotagePrefs>('PATCH', inWorkspace(org, ws)`/pilotage/prefs`, 'api.pilotage.updatePrefsFailed', {
    json: prefs,
  })
