/*
 * Keeps the missions of the cockpit: creating, changing, trashing and restoring them, assigning
 * people, sending agents and handling the attentions and proposals that result. Routes that name a
 * mission first pass through one lookup, which checks the workspace, the trash and whether the
 * caller may see the linked project. Most changes then go to the cockpit as events with the
 * mission's objective and project. A launched agent works on after its request has been answered
 * and reports its result as a later event.
 */
import type { CockpitMissionStatus } from '../../renderer/api/pilotage-records.ts'
import { playMission, subjectOf } from '../work/agent-work.ts'
import { agentOfUser } from '../agents/agents.ts'
import { accounts } from '../server/accounts.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { cards } from '../projects/cards.ts'
import { membershipOf } from '../server/directory.ts'
import { fieldsOf, now, rowOf, rowsOf, textOf } from '../server/input.ts'
import { addMission, type MissionRow } from '../agents/missions.ts'
import {
  cockpitMissions,
  missionAttentions,
  proposalsOf,
  recordCockpitEvent,
  toCockpitMission,
  type CockpitMissionRow,
} from '../pilotage/pilotage.ts'
import { assertSeen, projectOf, seesProject } from '../projects/projects.ts'
import { tellCockpit } from '../server/rooms.ts'
import { toProposal } from '../agents/proposals.ts'

const STATUSES: CockpitMissionStatus[] = ['to_launch', 'in_progress', 'blocked', 'done']
/**
 * What a body may set directly. The objective is missing because it needs a check of its own, and
 * assignees, runs and the trash have their own routes.
 */
const FIELDS = {
  status: STATUSES,
  statusMode: ['manual', 'projected'],
  blockedReason: 'text?',
  module: 'text?',
  priorityId: 'text?',
  sprintId: 'text?',
  position: 'number',
  linkedCardId: 'text?',
  linkedProjectId: 'text?',
  resolutionText: 'text?',
  blockedByIds: 'texts',
} as const

/**
 * Shared by creation and change, so a field that is left out is no error here. It throws before
 * anything is written.
 */
function fieldsIn(call: WorkspaceCall): Partial<CockpitMissionRow> {
  const { cloud, body } = call
  const fields = fieldsOf<CockpitMissionRow>(body, FIELDS)
  // A linked card decides through its project; without one, the linked project counts. A body with
  // neither skips the check.
  const projectId = cards(cloud).get(fields.linkedCardId ?? '')?.projectId ?? fields.linkedProjectId
  if (projectId) projectOf(call, projectId)
  // A change may leave the objective out, but may not empty it.
  if (body['objective'] !== undefined) fields.objective = requiredText(body, 'objective')
  if (fields.status) {
    // Whoever sets a status takes it out of the hands of the cards.
    fields.statusMode ??= 'manual'
    // A reason only makes sense while the mission is blocked. A body with status 'done' and a
    // reason therefore stores null, even though the reason was sent along.
    if (fields.status !== 'blocked') fields.blockedReason = null
  }
  return fields
}

/**
 * Turns the final status of an agent's run into a cockpit event: a spent budget counts as a
 * partial result, and a wait for approval as a need for input.
 */
const EVENT_OF = {
  completed: 'agent_mission_completed',
  failed: 'agent_mission_failed',
  cancelled: 'agent_mission_cancelled',
  budget_exhausted: 'agent_mission_partial',
  awaiting_approval: 'agent_mission_needs_input',
} as const

const routes: Routes = (api, cloud) => {
  // By default a trashed mission is refused as not found. With isTrashed set it is the other way
  // round, so only a mission in the trash can be restored.
  const missionOf = (call: WorkspaceCall, isTrashed = false) => {
    const row = rowOf(call, cockpitMissions(cloud), call.params['missionId'], 'MISSION_NOT_FOUND')
    if (Boolean(row.trashedAt) !== isTrashed) throw new Refusal(404, 'MISSION_NOT_FOUND', 'It lies in the trash.')
    assertSeen(call, row.linkedProjectId, 'MISSION_NOT_FOUND')
    return row
  }
  // `more` is spread last so that it can override the usual metadata; `named` uses this to blank
  // the objective.
  const record = (call: WorkspaceCall, row: CockpitMissionRow, eventType: string, more: Record<string, unknown> = {}) =>
    recordCockpitEvent(cloud, {
      workspaceId: call.workspace.id,
      actorId: call.user.id,
      eventType,
      targetType: 'mission',
      targetId: row.id,
      metadata: { objective: row.objective, projectId: row.linkedProjectId, ...more },
    })

  /** Such an event speaks of the person, not of the mission. */
  const named = (userId: string | undefined) => ({
    objective: undefined,
    name: accounts(cloud).get(userId ?? '')?.name,
  })

  // Missions in projects that the caller may not see are left out of the list instead of causing a
  // refusal.
  api.workspace.get('/pilotage/missions/trash', 'workspace.read', (call) =>
    rowsOf(call, cockpitMissions(cloud))
      .filter(({ trashedAt, linkedProjectId }) => trashedAt && seesProject(cloud, call.user.id, linkedProjectId))
      .map((row) => toCockpitMission(cloud, row)),
  )
  api.workspace.post('/pilotage/missions', 'pilotage.manage', (call) => {
    // The order of the spread matters: the body may override the defaults above it, but not the
    // workspace, the empty lists or the times below it. The position defaults to the number of
    // missions in the workspace, trashed ones included, so with three rows the next gets 3.
    const row = cockpitMissions(cloud).add({
      status: 'to_launch',
      statusMode: 'manual',
      position: rowsOf(call, cockpitMissions(cloud)).length,
      blockedByIds: [],
      ...fieldsIn(call),
      objective: requiredText(call.body, 'objective'),
      workspaceId: call.workspace.id,
      assignees: [],
      runIds: [],
      trashedAt: null,
      createdAt: now(),
      updatedAt: now(),
    })
    record(call, row, 'mission_created')
    return toCockpitMission(cloud, row)
  })
  api.workspace.patch('/pilotage/missions/:missionId', 'pilotage.manage', (call) => {
    const row = missionOf(call)
    const fields = fieldsIn(call)
    // Must be read before the change, because the same row is read again afterwards. Both statuses
    // come from toCockpitMission, so the event compares what the page is shown and not the stored
    // field.
    const from = toCockpitMission(cloud, row).status
    cockpitMissions(cloud).change(row.id, { ...fields, updatedAt: now() })
    const mission = toCockpitMission(cloud, row)
    const isMoved = mission.status !== from
    const blockedReason = mission.blockedReason ?? undefined
    const change = { fromStatus: from, toStatus: mission.status, blockedReason }
    // Only a move carries the two statuses and the reason; another change is recorded without
    // details.
    record(call, row, isMoved ? 'mission_status_changed' : 'mission_updated', isMoved ? change : {})
    return mission
  })
  api.workspace.delete('/pilotage/missions/:missionId', 'pilotage.manage', (call) => {
    const row = missionOf(call)
    // The row stays in the table with its people and runs, which is what makes restoring possible.
    row.trashedAt = now()
    record(call, row, 'mission_trashed')
  })
  api.workspace.post('/pilotage/missions/:missionId/restore', 'pilotage.manage', (call) => {
    const row = missionOf(call, true)
    row.trashedAt = null
    record(call, row, 'mission_restored')
  })

  api.workspace.post('/pilotage/missions/:missionId/assignees', 'pilotage.manage', (call) => {
    const row = missionOf(call)
    const userId = requiredText(call.body, 'userId')
    // Only members of the workspace can be assigned.
    if (!membershipOf(cloud, call.workspace.id, userId)) throw new Refusal(404, 'USER_NOT_FOUND', 'They are not here.')
    // Assigning somebody twice changes nothing and records nothing; a different role in the second
    // call is ignored.
    if (row.assignees.some((assignee) => assignee.userId === userId)) return
    row.assignees.push({ userId, role: textOf(call.body['role']) || 'contributor' })
    record(call, row, 'assignee_added', named(userId))
  })
  api.workspace.delete('/pilotage/missions/:missionId/assignees/:assigneeId', 'pilotage.manage', (call) => {
    const row = missionOf(call)
    // The assigneeId in the path is the person's user id, since an assignment has no id of its
    // own.
    row.assignees = row.assignees.filter(({ userId }) => userId !== call.params['assigneeId'])
    record(call, row, 'assignee_removed', named(call.params['assigneeId']))
  })

  /** Sends an agent off, and tells the cockpit how it went. */
  const play = async (call: WorkspaceCall, row: CockpitMissionRow, run: MissionRow) => {
    // The status is read from `run` after this wait, since it is the outcome that picks the event.
    await playMission(cloud, run)
    const eventType = EVENT_OF[run.status as keyof typeof EVENT_OF]
    const more = { runtimeStatus: run.status, missionRunId: run.id }
    // The event names the agent as its actor. The call is copied for this, so the launcher's own
    // call keeps its user.
    record({ ...call, user: { ...call.user, id: run.agentUserId } }, row, eventType, more)
  }
  api.workspace.post('/pilotage/missions/:missionId/launch-agent', 'pilotage.manage', (call) => {
    const row = missionOf(call)
    const agent = agentOfUser(cloud, requiredText(call.body, 'agentUserId'))
    // An unknown agent has no workspaceId either, so it fails the same comparison as an agent of
    // another workspace.
    if (agent?.workspaceId !== call.workspace.id) throw new Refusal(404, 'AGENT_NOT_FOUND', 'There is no such agent.')
    if (agent.status !== 'active') throw new Refusal(409, 'AGENT_UNAVAILABLE', 'The agent takes no work.')
    const card = cards(cloud).get(row.linkedCardId ?? '')
    // An objective in the body applies to this run alone; the mission keeps its own. If it is
    // blank, the mission's objective is used.
    const run = addMission(cloud, {
      workspaceId: call.workspace.id,
      agentUserId: agent.userId,
      launcherUserId: call.user.id,
      objective: textOf(call.body['objective']) || row.objective,
      ...subjectOf(cloud, card, row.linkedProjectId),
    })
    row.runIds.push(run.id)
    // Recorded before the work starts, so the launch precedes the agent's result among the events.
    record(call, row, 'agent_launched', { agentId: agent.userId, agentName: agent.name })
    // Not awaited: the caller gets the id of the run at once and hears of the outcome through the
    // cockpit.
    cloud.play(() => play(call, row, run))
    return { missionRunId: run.id }
  })

  api.workspace.get('/pilotage/missions/:missionId/attentions', 'workspace.read', (call) => {
    const { id } = missionOf(call)
    // The two ids are taken off because the caller already named the mission and the workspace in
    // the request.
    return missionAttentions(cloud)
      .filter(({ missionId }) => missionId === id)
      .map(({ workspaceId: _w, missionId: _m, ...attention }) => attention)
  })
  api.workspace.patch('/pilotage/missions/:missionId/attentions/:attentionId', 'pilotage.manage', (call) => {
    // Looked up first, so an attention cannot be changed through a mission that is trashed or
    // hidden from the caller.
    const { id } = missionOf(call)
    const row = rowOf(call, missionAttentions(cloud), call.params['attentionId'], 'ATTENTION_NOT_FOUND')
    if (row.missionId !== id) throw new Refusal(404, 'ATTENTION_NOT_FOUND', 'It belongs to another mission.')
    Object.assign(
      row,
      fieldsOf<typeof row>(call.body, { status: ['open', 'resolved', 'dismissed'], resolutionText: 'text?' }),
    )
    // No event is recorded for an attention, so the cockpit is told directly.
    tellCockpit(cloud, call.workspace.id, 'mission', id)
    const { workspaceId: _w, missionId: _m, ...attention } = row
    return attention
  })
  // The mission is checked before its proposals are read, and each proposal is shaped for the
  // person who asks.
  api.workspace.get('/pilotage/missions/:missionId/proposals', 'workspace.read', (call) =>
    proposalsOf(cloud, missionOf(call)).map((proposal) => toProposal(cloud, proposal, call.user.id)),
  )
}
export default routes
