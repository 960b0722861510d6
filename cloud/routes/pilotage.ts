/*
 * Serves the cockpit: its dashboards and events, to-dos, decisions, briefing, insights, standing
 * orders and each person's preferences. A handler that changes something looks its row up within
 * the caller's workspace, reads the permitted fields from the body and changes the stored row in
 * place. Most changes then pass through one helper that records a cockpit event; the briefing and
 * edits of standing orders notify open cockpits directly instead. Refusals are thrown, so the
 * order of checks and writes decides what remains after a failed call.
 */
import type { PilotageBriefing } from '../../renderer/api/pilotage-records.ts'
import { agentOfUser } from '../agents/agents.ts'
import { assertMay, Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { membershipOf } from '../server/directory.ts'
import { followCockpits } from '../pilotage/cockpit-presence.ts'
import { bare, fieldsOf, now, numberIn, rowOf, rowsAfter, textOf } from '../server/input.ts'
import { dashboardFor, eventsFor, usageOf } from '../work/pilotage-dashboard.ts'
import {
  briefings,
  cockpitMissions,
  cockpitPrefs,
  decisions,
  insights,
  recordCockpitEvent,
  sprints,
  standingOrders,
  todos,
  toTodo,
  type TodoRow,
} from '../pilotage/pilotage.ts'
import { projectOf, projects, seesProject } from '../projects/projects.ts'
import { offerRoom, tellCockpit } from '../server/rooms.ts'

/**
 * The texts are fixed per language, and only the counts and the concerns come from the missions.
 * With two blocked objectives and five done, the English summary says that 5 are finished and 2
 * wait, and there are two concerns. These are functions so that generatedAt is taken at each call.
 */
const BRIEFING = {
  en: (blocked: string[], done: number): PilotageBriefing => ({
    summary: `The week is on track. ${done} objectives are finished, ${blocked.length} wait for somebody.`,
    highlights: ['The checkout has three steps now.', 'The search forgives typos on the test server.'],
    concerns: blocked.map((objective) => `“${objective}” does not move.`),
    suggestedActions: ['Decide on the payment provider today.', 'Give the crash report to one person.'],
    generatedAt: now(),
  }),
  fr: (blocked: string[], done: number): PilotageBriefing => ({
    summary: `La semaine avance bien. ${done} objectifs sont terminés, ${blocked.length} attendent quelqu'un.`,
    highlights: ['Le panier a maintenant trois étapes.', 'La recherche tolère les fautes sur le serveur de test.'],
    concerns: blocked.map((objective) => `« ${objective} » n'avance pas.`),
    suggestedActions: ["Choisir le prestataire de paiement aujourd'hui.", 'Confier le plantage à une seule personne.'],
    generatedAt: now(),
  }),
}

const routes: Routes = (api, cloud) => {
  offerRoom(cloud, 'scope', { name: 'cockpit', permission: 'workspace.read' })
  offerRoom(cloud, 'scope', {
    name: 'cockpit-project',
    permission: 'project.read',
    // This room is named by a project, so the workspace has to be looked up from it. An unknown
    // project gives undefined. The permission alone is not enough here: admits also asks whether
    // this person sees the project.
    workspaceOf: (id) => projects(cloud).get(id)?.workspaceId,
    admits: (id, userId) => seesProject(cloud, userId, id),
  })
  followCockpits(cloud)

  const record = (call: WorkspaceCall, eventType: string, targetId: string, metadata: Record<string, unknown>) =>
    recordCockpitEvent(cloud, {
      workspaceId: call.workspace.id,
      actorId: call.user.id,
      eventType,
      targetType: eventType.startsWith('standing_order') ? 'standing_order' : eventType.split('_')[0]!,
      targetId,
      metadata,
    })

  api.workspace.get('/pilotage/dashboard', 'workspace.read', (call) => dashboardFor(call))
  api.workspace.get('/pilotage/projects/:projectId/dashboard', 'project.read', (call) =>
    dashboardFor(call, projectOf(call).id),
  )
  api.workspace.get('/pilotage/projects/:projectId/ai-usage', 'project.read', (call) =>
    usageOf(cloud, projectOf(call).id),
  )
  api.workspace.get('/pilotage/events', 'workspace.read', (call) => {
    const { beforeId, limit } = call.query
    // beforeId is the event from which the page continues, and 50 stands in for a missing limit.
    return rowsAfter(eventsFor(call), beforeId, numberIn(limit, 50)).page
  })

  // The label is left out on purpose of this list: both handlers read it through requiredText.
  const TODO_FIELDS = {
    status: ['todo', 'in_progress', 'blocked', 'done'],
    missionId: 'text?',
    assigneeIds: 'texts',
    blockedReason: 'text?',
  } as const
  const todoOf = (call: WorkspaceCall) => rowOf(call, todos(cloud), call.params['todoId'], 'TODO_NOT_FOUND')
  // Shared by creating and changing. It throws before it returns any field, and a single assignee
  // without a membership refuses the whole list.
  const todoFields = (call: WorkspaceCall) => {
    const fields = fieldsOf<TodoRow>(call.body, TODO_FIELDS)
    // Called only for its refusal when the mission is not found; a to-do without a mission skips
    // the check.
    if (fields.missionId) rowOf(call, cockpitMissions(cloud), fields.missionId, 'MISSION_NOT_FOUND')
    if (fields.assigneeIds?.some((userId) => !membershipOf(cloud, call.workspace.id, userId)))
      throw new Refusal(404, 'USER_NOT_FOUND', 'They do not belong to the workspace.')
    return fields
  }
  api.workspace.post('/pilotage/todos', 'pilotage.manage', (call) => {
    const label = requiredText(call.body, 'label')
    const standard = { status: 'todo' as const, assigneeIds: [], createdAt: now() }
    // The order of the spreads matters: the body's fields replace the standard ones, while label
    // and workspace come last and can't be replaced by them.
    const row = todos(cloud).add({ ...standard, ...todoFields(call), label, workspaceId: call.workspace.id })
    record(call, 'todo_created', row.id, { label })
    return toTodo(cloud, row)
  })
  api.workspace.patch('/pilotage/todos/:todoId', 'pilotage.manage', (call) => {
    const row = todoOf(call)
    // Has to be read before the assignment below, which changes this very row.
    const wasDone = row.status === 'done'
    Object.assign(row, todoFields(call))
    if (call.body['label'] !== undefined) row.label = requiredText(call.body, 'label')
    // A reason lives only as long as the to-do is blocked. A body with status done and a
    // blockedReason still ends with null.
    if (row.status !== 'blocked') row.blockedReason = null
    // Only the step into done counts as completing. Editing a to-do that was done already, or
    // opening it again, is recorded as an update.
    const isFinished = !wasDone && row.status === 'done'
    record(call, isFinished ? 'todo_completed' : 'todo_updated', row.id, { label: row.label })
    return toTodo(cloud, row)
  })
  api.workspace.delete('/pilotage/todos/:todoId', 'pilotage.manage', (call) => {
    const { id, label } = todoOf(call)
    todos(cloud).remove(id)
    record(call, 'todo_deleted', id, { label })
  })

  api.workspace.post('/pilotage/decisions', 'pilotage.manage', (call) => {
    const title = requiredText(call.body, 'title')
    // An empty impact is stored as null, like a missing one.
    const impact = textOf(call.body['impact']) || null
    const standard = { status: 'proposed', decidedBy: null, decidedAt: null, createdAt: now() } as const
    const row = decisions(cloud).add({ ...standard, workspaceId: call.workspace.id, title, impact })
    record(call, 'decision_created', row.id, { title })
    return bare(row)
  })
  api.workspace.patch('/pilotage/decisions/:decisionId', 'pilotage.manage', (call) => {
    const row = rowOf(call, decisions(cloud), call.params['decisionId'], 'DECISION_NOT_FOUND')
    const statuses = ['proposed', 'validated', 'rejected', 'superseded'] as const
    // Without a status in the body the decision keeps the one it has.
    const { status = row.status } = fieldsOf<typeof row>(call.body, { status: statuses })
    const isOpen = status === 'proposed'
    // Every status but proposed names the caller and the present time as the decision. Going back
    // to proposed clears both, so an open decision never carries a name.
    Object.assign(row, {
      status,
      decidedBy: isOpen ? null : { name: call.user.name },
      decidedAt: isOpen ? null : now(),
    })
    // Only validating has an event type of its own; rejected and superseded count as updates.
    record(call, status === 'validated' ? 'decision_validated' : 'decision_updated', row.id, { title: row.title })
    return bare(row)
  })

  api.workspace.post('/pilotage/briefing', 'ai.use', async (call) => {
    await cloud.pause(3)
    // Read after the pause, so that missions changed during the wait are counted as they are now.
    const { missions } = dashboardFor(call)
    const blocked = missions.filter(({ status }) => status === 'blocked').map(({ objective }) => objective)
    const briefing = BRIEFING[call.user.language](blocked, missions.filter(({ status }) => status === 'done').length)
    // Stored under the workspace's id: there is one briefing for everybody, in the language of
    // whoever asked last.
    briefings(cloud).put({ id: call.workspace.id, ...briefing })
    tellCockpit(cloud, call.workspace.id, 'briefing', call.workspace.id)
    return briefing
  })

  /** What the cockpit itself offers to do about an insight. */
  const act = (
    call: WorkspaceCall,
    actionType: unknown,
    { agentId, sprintId, suggestedMode }: Record<string, unknown>,
  ) => {
    // Handled first because a sprint needs neither an agent nor the further permission asked for
    // below.
    if (actionType === 'complete_sprint') {
      const sprint = rowOf(call, sprints(cloud), textOf(sprintId), 'SPRINT_NOT_FOUND')
      sprint.isOver = true
      return record(call, 'sprint_completed', sprint.id, { name: sprint.name })
    }
    const agent = agentOfUser(cloud, textOf(agentId))
    // An unknown agent gives undefined here and is refused in the same way as one of another
    // workspace.
    if (agent?.workspaceId !== call.workspace.id) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'Nothing to act on.')
    // Changing an agent takes more than the pilotage.manage that the route itself asks for.
    assertMay(call, 'workspace.manage_members')
    const name = { agentName: agent.name }
    if (actionType === 'pause_agent') {
      agent.status = 'paused'
      return record(call, 'agent_status_changed', agent.userId, { ...name, status: 'paused' })
    }
    if (actionType !== 'change_autonomy') throw new Refusal(400, 'INVALID_REQUEST_BODY', 'There is no such action.')
    // Whatever is not exactly approval, a missing mode included, becomes supervised.
    agent.autonomyMode = suggestedMode === 'approval' ? 'approval' : 'supervised'
    record(call, 'agent_autonomy_changed', agent.userId, { ...name, autonomyMode: agent.autonomyMode })
  }
  api.workspace.post('/pilotage/insights/:insightId/execute', 'pilotage.manage', (call) => {
    const insight = rowOf(call, insights(cloud), call.params['insightId'], 'INSIGHT_NOT_FOUND')
    const { payload = {} } = fieldsOf<{ payload: Record<string, unknown> }>(call.body, { payload: 'record' })
    // Must come before the removal: when the action is refused it throws, and the insight stays in
    // place to be tried again.
    act(call, call.body['actionType'], payload)
    insights(cloud).remove(insight.id)
  })

  const orderOf = (call: WorkspaceCall) => {
    const order = rowOf(call, standingOrders(cloud), call.params['orderId'], 'STANDING_ORDER_NOT_FOUND')
    // Gathered together with the order, so that the event can still name the objective once the
    // order is deleted.
    return { order, metadata: { objective: order.objective, agentId: order.agentUserId } }
  }
  api.workspace.patch('/pilotage/standing-orders/:orderId', 'pilotage.manage', (call) => {
    const { order } = orderOf(call)
    Object.assign(order, fieldsOf<typeof order>(call.body, { enabled: 'flag', objective: 'text', schedule: 'text' }))
    // Open cockpits are told of the edit, but no event is recorded here, unlike when an order is
    // deleted.
    tellCockpit(cloud, call.workspace.id, 'standing_order', order.id)
  })
  api.workspace.delete('/pilotage/standing-orders/:orderId', 'pilotage.manage', (call) => {
    const { order, metadata } = orderOf(call)
    standingOrders(cloud).remove(order.id)
    record(call, 'standing_order_deleted', order.id, metadata)
  })

  // One row for each person in each workspace. It is added when first asked for, so reading the
  // preferences can create it too.
  const prefsOf = ({ user, workspace }: WorkspaceCall) => {
    const id = `${user.id} ${workspace.id}`
    return cockpitPrefs(cloud).get(id) ?? cockpitPrefs(cloud).add({ id })
  }
  api.workspace.get('/pilotage/prefs', 'workspace.read', (call) => {
    // The id is only the storage key made above and stays out of the answer.
    const { id: _, ...prefs } = prefsOf(call)
    return prefs
  })
  // Reading rights are enough, as the row is always the caller's own.
  api.workspace.patch('/pilotage/prefs', 'workspace.read', (call) => {
    const row = prefsOf(call)
    const changes = fieldsOf<typeof row>(call.body, {
      pinnedMissionIds: 'texts',
      pinnedDecisionIds: 'texts',
      favoriteExecMode: 'text?',
      collapsedSections: 'texts',
      sectionOrder: 'texts',
    })
    // Object.assign returns the row it has changed, so the answer holds the earlier preferences
    // together with the new ones.
    const { id: _, ...prefs } = Object.assign(row, changes)
    return prefs
  })
}
export default routes
