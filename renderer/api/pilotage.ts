/*
 * Reads and changes the cockpit of a workspace: its dashboard, missions, to-dos, decisions,
 * insights, standing orders and preferences. Each function builds an address below the workspace,
 * sends one request and names the error key for a failure. Replies with nested parts then pass
 * through fillers, so that screens find lists and texts where the cloud sent none. To-dos carry a
 * shared state as well: reading one notes whether its people came through whole, and a later
 * change of these people is refused if they did not. So all to-dos have to be read through
 * `readTodo`.
 */
import { apiFetch } from '../core/api-fetch.ts'
import { call, callJson, callList, workspaceApiPath, query } from './client.ts'
import type { ToolProposal } from './missions.ts'
import type {
  AiUsage,
  CockpitEvent,
  CockpitMission,
  MissionAttention,
  PilotageAgent,
  PilotageBriefing,
  PilotageDashboard,
  PilotageDecision,
  CockpitUserPrefs,
  PilotageTodo,
  StandingOrder,
} from './pilotage-records.ts'
import { fillParts, filling } from './plain-parts.ts'
import { isShortened, noteReading, refuseReadInPart } from './sound-replies.ts'

/**
 * What an agent gets for missing parts, so that its figures and standing orders can be shown
 * without checks. Its ids and status have no substitute.
 */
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
/**
 * Shared by the dashboard and the event list, so that an event looks the same from both.
 */
const EVENT = { summary: '', eventType: '', metadata: {} }
const DASHBOARD_FAILED = 'api.pilotage.loadDashboardFailed'

/**
 * Used for the dashboard's missions and for the reply to a creation or change, so that a mission
 * can replace an older copy on the screen without losing its lists.
 */
const fillMission = filling<CockpitMission>({
  objective: '',
  assignees: [],
  blockingIds: [],
  blockedByIds: [],
  activeMissionRuns: [],
})

/** Who does a to-do is saved as a whole: what could not be read of them is never stored anew. */
function readTodo(todo: PilotageTodo) {
  // Nothing is nobody, unless the words could not be read either.
  const isNobody = todo.assignees == null && typeof todo.label === 'string'
  // With a readable label, null people mean nobody and are fine. A record such as `{}` is not, nor
  // are missing people beside a missing label.
  const isOther = !isNobody && !Array.isArray(todo.assignees)
  // Noted at each reading, also when all is well: a later sound reading thus lifts the mark and
  // allows saving again. This must come before the filling below, which puts an empty list in
  // place of what could not be read and would hide the damage.
  noteReading(`assignees ${todo.id}`, isOther || isShortened(todo, 'assignees'))
  return fillParts(todo, { label: '', assignees: [], assigneeIds: [] })
}

/**
 * Used for the briefing in the dashboard and for a newly generated one. `generatedAt` is not
 * filled, so a reader can't count on it.
 */
const BRIEFING = { summary: '', highlights: [], concerns: [], suggestedActions: [] }

/**
 * Both dashboards are read here, so a workspace and a project give the same shape. Top-level parts
 * are filled by the call itself, the entries of the lists afterwards, one by one.
 */
async function readDashboard(address: string) {
  const dashboard = await callJson<PilotageDashboard>('GET', address, DASHBOARD_FAILED, {
    lists: ['missions', 'recentEvents?', 'todos'],
    plain: { priorities: [], decisions: [], recentEvents: [], agents: [], insights: [], stats: {} },
  })
  // A second step, because `stats` may itself have just been put in as an empty record, and its
  // inner counts are still missing then.
  fillParts<object>(dashboard.stats, { missions: {}, todos: {} })
  // Turns only a missing score into null. A score of 0 is a real judgement and stays.
  dashboard.stats.healthScore ??= null
  if (dashboard.lastBriefing) fillParts(dashboard.lastBriefing, BRIEFING)
  // The to-dos go through `readTodo` on each load, which also renews the notes about their people.
  return {
    ...dashboard,
    missions: dashboard.missions.map(fillMission),
    todos: dashboard.todos.map(readTodo),
    agents: dashboard.agents.map(fillAgent),
    recentEvents: dashboard.recentEvents.map(filling<CockpitEvent>(EVENT)),
  }
}

export const getPilotageDashboard = (org: string, ws: string) =>
  readDashboard(workspaceApiPath(org, ws)`/pilotage/dashboard`)

export const getProjectPilotageDashboard = (org: string, ws: string, projectId: string) =>
  readDashboard(workspaceApiPath(org, ws)`/pilotage/projects/${projectId}/dashboard`)

const fillDay = filling<AiUsage['byDay'][number]>({ date: '', credits: 0 })
const fillPurpose = filling<AiUsage['byPurpose'][number]>({ purpose: '', credits: 0, tokens: 0, cost: 0 })

/**
 * Fills the entries of both lists, but not the totals `creditsUsed` and `estimatedCost`. A failure
 * is reported with the dashboard's error key.
 */
export async function getProjectAiUsage(org: string, ws: string, projectId: string) {
  const address = workspaceApiPath(org, ws)`/pilotage/projects/${projectId}/ai-usage`
  const usage = await callJson<AiUsage>('GET', address, DASHBOARD_FAILED, { lists: ['byDay', 'byPurpose'] })
  // `forEach` drops what the filler returns, so this relies on the entry being filled in place.
  usage.byDay.forEach(fillDay)
  usage.byPurpose.forEach(fillPurpose)
  return usage
}

/** Newest first; `beforeId` is the event before which to go on. */
export const listPilotageEvents = (org: string, ws: string, limit?: number, beforeId?: string) =>
  callList<CockpitEvent>(
    'GET',
    workspaceApiPath(org, ws)`/pilotage/events` + query({ limit, beforeId }),
    'api.pilotage.loadEventsFailed',
    { plain: EVENT },
  )

/**
 * Only the objective is required. The reply is filled like a mission of the dashboard.
 */
export async function createPilotageMission(
  org: string,
  ws: string,
  json: Partial<CockpitMission> & { objective: string },
) {
  const address = workspaceApiPath(org, ws)`/pilotage/missions`
  return fillMission(await callJson<CockpitMission>('POST', address, 'api.pilotage.createMissionFailed', { json }))
}

export async function updatePilotageMission(org: string, ws: string, missionId: string, json: Partial<CockpitMission>) {
  const address = workspaceApiPath(org, ws)`/pilotage/missions/${missionId}`
  return fillMission(await callJson<CockpitMission>('PATCH', address, 'api.pilotage.updateMissionFailed', { json }))
}

/** Puts it into the trash. */
export const deletePilotageMission = (org: string, ws: string, missionId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/pilotage/missions/${missionId}`, 'api.pilotage.deleteMissionFailed')

/**
 * Only the people are filled here. Unlike a mission from the dashboard, one from the trash may
 * come without `blockingIds`, `blockedByIds` or `activeMissionRuns`.
 */
export const listTrashedPilotageMissions = (org: string, ws: string) =>
  callList<CockpitMission>('GET', workspaceApiPath(org, ws)`/pilotage/missions/trash`, 'api.pilotage.loadTrashFailed', {
    lists: ['assignees?'],
    plain: { assignees: [] },
  })

/**
 * Gives no mission back: to show it again, the caller has to read the dashboard anew.
 */
export const restorePilotageMission = (org: string, ws: string, missionId: string) =>
  call('POST', workspaceApiPath(org, ws)`/pilotage/missions/${missionId}/restore`, 'api.pilotage.restoreMissionFailed')

/**
 * Gives nothing back either, so a mission that the caller already holds keeps its old list of
 * people.
 */
export const addPilotageMissionAssignee = (
  org: string,
  ws: string,
  missionId: string,
  assignee: { userId: string; role: string },
) =>
  call('POST', workspaceApiPath(org, ws)`/pilotage/missions/${missionId}/assignees`, 'api.pilotage.addAssigneeFailed', {
    json: assignee,
  })

export const removePilotageMissionAssignee = (org: string, ws: string, missionId: string, assigneeId: string) =>
  call(
    'DELETE',
    workspaceApiPath(org, ws)`/pilotage/missions/${missionId}/assignees/${assigneeId}`,
    'api.pilotage.removeAssigneeFailed',
  )

/**
 * The result is the id of the started run, not of the mission. The mission's own
 * `activeMissionRuns` show the run only after another reading.
 */
export const launchPilotageMissionAgent = (
  org: string,
  ws: string,
  missionId: string,
  launch: { agentUserId: string; objective: string },
) =>
  callJson<{ missionRunId: string }>(
    'POST',
    workspaceApiPath(org, ws)`/pilotage/missions/${missionId}/launch-agent`,
    'api.pilotage.launchAgentFailed',
    { json: launch },
  )

export const listPilotageMissionAttentions = (org: string, ws: string, missionId: string) =>
  callList<MissionAttention>(
    'GET',
    workspaceApiPath(org, ws)`/pilotage/missions/${missionId}/attentions`,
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
    workspaceApiPath(org, ws)`/pilotage/missions/${missionId}/attentions/${attentionId}`,
    'api.pilotage.updateMissionFailed',
    { json: changes },
  )

export const listPilotageMissionProposals = (org: string, ws: string, missionId: string) =>
  callList<ToolProposal>(
    'GET',
    workspaceApiPath(org, ws)`/pilotage/missions/${missionId}/proposals`,
    'api.pilotage.loadDashboardFailed',
  )

/**
 * The new to-do is read like one of the dashboard, so its people are noted from the start.
 */
export async function createPilotageTodo(org: string, ws: string, json: { label: string; missionId?: string }) {
  const address = workspaceApiPath(org, ws)`/pilotage/todos`
  return readTodo(await callJson<PilotageTodo>('POST', address, 'api.pilotage.createTodoFailed', { json }))
}

export async function updatePilotageTodo(org: string, ws: string, todoId: string, changes: Partial<PilotageTodo>) {
  const failed = 'api.pilotage.updateTodoFailed'
  // Comes before the request, so that nothing is sent when it throws. A change such as `{ status:
  // 'done' }` passes even for a to-do whose people are in doubt, whereas an empty `assigneeIds` is
  // checked too, since an empty list is truthy.
  if (changes.assigneeIds) refuseReadInPart(`assignees ${todoId}`, failed)
  const address = workspaceApiPath(org, ws)`/pilotage/todos/${todoId}`
  return readTodo(await callJson<PilotageTodo>('PATCH', address, failed, { json: changes }))
}

export const deletePilotageTodo = (org: string, ws: string, todoId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/pilotage/todos/${todoId}`, 'api.pilotage.deleteTodoFailed')

export const createPilotageDecision = (org: string, ws: string, decision: { title: string; impact?: string }) =>
  callJson<PilotageDecision>(
    'POST',
    workspaceApiPath(org, ws)`/pilotage/decisions`,
    'api.pilotage.createDecisionFailed',
    {
      json: decision,
    },
  )

/**
 * Only the status can be changed; title and impact stay as they were created.
 */
export const updatePilotageDecision = (
  org: string,
  ws: string,
  decisionId: string,
  changes: Pick<PilotageDecision, 'status'>,
) =>
  callJson<PilotageDecision>(
    'PATCH',
    workspaceApiPath(org, ws)`/pilotage/decisions/${decisionId}`,
    'api.pilotage.updateDecisionFailed',
    { json: changes },
  )

export const generatePilotageBriefing = (org: string, ws: string) =>
  callJson<PilotageBriefing>(
    'POST',
    workspaceApiPath(org, ws)`/pilotage/briefing`,
    'api.pilotage.generateBriefingFailed',
    {
      isLong: true,
      plain: BRIEFING,
    },
  )

/**
 * Sends the action under `actionType` and gives no result, so whatever the action changed has to
 * be read again.
 */
export const executePilotageInsight = (
  org: string,
  ws: string,
  insightId: string,
  actionType: string,
  payload: Record<string, unknown>,
) =>
  call(
    'POST',
    workspaceApiPath(org, ws)`/pilotage/insights/${insightId}/execute`,
    'api.pilotage.executeInsightFailed',
    {
      isLong: true,
      json: { actionType, payload },
    },
  )

export const updateStandingOrder = (org: string, ws: string, orderId: string, changes: Partial<StandingOrder>) =>
  call(
    'PATCH',
    workspaceApiPath(org, ws)`/pilotage/standing-orders/${orderId}`,
    'api.pilotage.updateStandingOrderFailed',
    {
      json: changes,
    },
  )

export const deleteStandingOrder = (org: string, ws: string, orderId: string) =>
  call(
    'DELETE',
    workspaceApiPath(org, ws)`/pilotage/standing-orders/${orderId}`,
    'api.pilotage.deleteStandingOrderFailed',
  )

/** Without them the cockpit opens with its defaults, so a refusal gives none. */
export async function getPilotagePrefs(org: string, ws: string): Promise<CockpitUserPrefs> {
  // Fetched directly and not through `callJson`, so that a refusal can be answered with empty
  // preferences. A successful reply that is not JSON still rejects.
  const response = await apiFetch(workspaceApiPath(org, ws)`/pilotage/prefs`)
  // The body itself may be null, which the next step treats like an empty record.
  const prefs = response.ok ? ((await response.json()) as CockpitUserPrefs | null) : {}
  // What the cloud doesn't tell stays as this computer has it.
  return Object.fromEntries(Object.entries(prefs ?? {}).filter(([, value]) => value !== null))
}

/**
 * Sends just the keys it is given. An empty list goes out as such, which is how the last pin is
 * taken away.
 */
export const updatePilotagePrefs = (org: string, ws: string, prefs: CockpitUserPrefs) =>
  callJson<CockpitUserPrefs>('PATCH', workspaceApiPath(org, ws)`/pilotage/prefs`, 'api.pilotage.updatePrefsFailed', {
    json: prefs,
  })
