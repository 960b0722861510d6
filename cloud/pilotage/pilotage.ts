import type {
  CockpitEvent,
  CockpitMission,
  CockpitMissionStatus,
  CockpitPerson,
  MissionAttention,
  PilotageBriefing,
  PilotageDashboard,
  PilotageDecision,
  PilotageInsight,
  CockpitUserPrefs,
  PilotageTodo,
  StandingOrder,
} from '../../renderer/api/pilotage-records.ts'
import { accounts } from '../server/accounts.ts'
import { cards, cardsOf, subtasksOf } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { now, textOf } from '../server/input.ts'
import { tellCockpit } from '../server/rooms.ts'
import { hasEnded, missions } from '../agents/missions.ts'
import { defaultScopeOf, tellWorkspace } from '../projects/projects.ts'
import { proposals, type ProposalRow } from '../agents/proposals.ts'

/**
 * The mapper spreads these fields into its answer, so one added here reaches the client as it is
 * stored, unless the mapper sets it itself, as it does with `status`.
 */
type Stored = 'id' | 'objective' | 'status' | 'statusMode' | 'blockedReason' | 'module' | 'position'
type Links = 'priorityId' | 'sprintId' | 'linkedCardId' | 'linkedProjectId' | 'resolutionText'

/** What is kept of an objective; progress, counts and names follow from other rows. */
export interface CockpitMissionRow extends Pick<CockpitMission, Stored | Links | 'createdAt' | 'updatedAt'> {
  workspaceId: string
  assignees: { userId: string; role: string }[]
  /**
   * Only this direction is stored. Which objectives this one holds back is found by searching the
   * other rows for its id.
   */
  blockedByIds: string[]
  /** The agent runs that it was the reason for. */
  runIds: string[]
  /**
   * Null while the objective is in use. The time at which it will be purged is counted from here.
   */
  trashedAt: string | null
}
/**
 * The row keeps `assigneeIds`; the people behind them are looked up on reading, so a new name
 * shows at once.
 */
export interface TodoRow extends Omit<PilotageTodo, 'assignees'> {
  workspaceId: string
}
export interface SprintRow {
  id: string
  workspaceId: string
  name: string
  goal: string
  startsAt: string
  totalDays: number
  isOver: boolean
}
/**
 * `Record` is a type parameter here and hides TypeScript's built-in type of that name.
 */
type InWorkspace<Record> = Record & { workspaceId: string }

export const cockpitMissions = (cloud: Cloud) => cloud.table<CockpitMissionRow>('cockpitMissions')
export const missionAttentions = (cloud: Cloud) =>
  cloud.table<InWorkspace<MissionAttention> & { missionId: string }>('cockpitAttentions')
export const todos = (cloud: Cloud) => cloud.table<TodoRow>('cockpitTodos')
export const decisions = (cloud: Cloud) => cloud.table<InWorkspace<PilotageDecision>>('cockpitDecisions')
export const cockpitEvents = (cloud: Cloud) => cloud.table<InWorkspace<CockpitEvent>>('cockpitEvents')
export const sprints = (cloud: Cloud) => cloud.table<SprintRow>('cockpitSprints')
export const priorities = (cloud: Cloud) =>
  cloud.table<InWorkspace<PilotageDashboard['priorities'][number]>>('cockpitPriorities')
export const insights = (cloud: Cloud) => cloud.table<InWorkspace<PilotageInsight>>('cockpitInsights')
export const standingOrders = (cloud: Cloud) =>
  cloud.table<InWorkspace<StandingOrder> & { agentUserId: string }>('standingOrders')
/** The newest briefing, under the id of its workspace. */
export const briefings = (cloud: Cloud) => cloud.table<PilotageBriefing & { id: string }>('cockpitBriefings')
/** Under `user workspace`. */
export const cockpitPrefs = (cloud: Cloud) => cloud.table<CockpitUserPrefs & { id: string }>('cockpitPrefs')

/**
 * A list of one person, or an empty one when the account is unknown, so that callers can drop
 * missing people with `flatMap`. `role` is left out altogether when none is given.
 */
export const toPerson = (cloud: Cloud, userId: string, role?: string): CockpitPerson[] => {
  const account = accounts(cloud).get(userId)
  return account ? [{ id: userId, name: account.name, isAgent: Boolean(account.isAgent), ...(role && { role }) }] : []
}

/**
 * The cards that an objective is measured by: its own card with its subtasks, else those of its project that no other
 * objective has for its own. None counts twice, and none from the archive.
 */
function progressOf(cloud: Cloud, { linkedCardId, linkedProjectId }: CockpitMissionRow) {
  const own = (id: string) => [...cards(cloud).of('id', id), ...subtasksOf(cloud, id)]
  const ofProject = (projectId: string) => {
    // The objective being measured is among these rows too, but it takes nothing away: this branch
    // runs only when it has no card of its own.
    const others = cockpitMissions(cloud).of('linkedProjectId', projectId)
    // An objective in the trash gives its card back to the project's count.
    const taken = new Set(others.flatMap((row) => (row.trashedAt ? [] : (row.linkedCardId ?? []))))
    // Subtasks go with their parent. If another objective owns card A, then A and its subtasks are
    // all left out here, just as `own` counts them all there.
    return cardsOf(cloud, projectId).filter(({ id, parentTaskId }) => !taken.has(id) && !taken.has(parentTaskId ?? ''))
  }
  // A linked card wins over a linked project; with neither there is nothing to measure.
  const linked = linkedCardId ? own(linkedCardId) : linkedProjectId ? ofProject(linkedProjectId) : []
  const counted = linked.filter(({ archived }) => !archived)
  // Null rather than 0 of 0: `projected` compares the two numbers and would take an objective
  // without cards for done.
  if (!counted.length) return null
  return { doneCards: counted.filter(({ status }) => status === 'done').length, totalCards: counted.length }
}

/**
 * With three cards, none done gives `to_launch`, one or two give `in_progress`, and three give
 * `done`. Null means that there is nothing to go by.
 */
function projected(progress: ReturnType<typeof progressOf>): CockpitMissionStatus | null {
  if (!progress) return null
  if (progress.doneCards === progress.totalCards) return 'done'
  return progress.doneCards ? 'in_progress' : 'to_launch'
}

/**
 * The suggestion counts only in the `projected` mode. In any other mode, or without cards to
 * count, the stored status holds.
 */
const statusOf = (row: CockpitMissionRow, suggested: CockpitMissionStatus | null) =>
  (row.statusMode === 'projected' && suggested) || row.status

/** What is finished, or lies in the trash, holds nothing back. */
const isOpen = (cloud: Cloud, row: CockpitMissionRow | undefined) =>
  row !== undefined && !row.trashedAt && statusOf(row, projected(progressOf(cloud, row))) !== 'done'

/** The proposals of its runs, and those on its card. */
export const proposalsOf = (cloud: Cloud, { runIds, linkedCardId }: CockpitMissionRow) =>
  proposals(cloud).filter(
    ({ missionRunId, cardId }) =>
      runIds.includes(missionRunId ?? '') || Boolean(linkedCardId && cardId === linkedCardId),
  )

export function toCockpitMission(cloud: Cloud, row: CockpitMissionRow): CockpitMission {
  // What is taken out here doesn't reach the client under its own name: `trashedAt` comes back as
  // `purgeAt`, and `assignees` as people with names.
  const { workspaceId: _, runIds, trashedAt, assignees, ...fields } = row
  const progress = progressOf(cloud, row)
  const suggested = projected(progress)
  const own = todos(cloud).filter(({ missionId }) => missionId === row.id)
  const open = missionAttentions(cloud).filter(({ missionId, status }) => missionId === row.id && status === 'open')
  // The row may still list blockers that are done, in the trash or deleted. They are filtered on
  // reading, so reopening one makes it block again without a write.
  const blockedByIds = row.blockedByIds.filter((id) => isOpen(cloud, cockpitMissions(cloud).get(id)))
  // An objective that is done or in the trash holds nobody back, so the search is skipped.
  const waiting = isOpen(cloud, row)
    ? cockpitMissions(cloud).filter((other) => other.blockedByIds.includes(row.id))
    : []
  const blockingIds = waiting.filter((other) => isOpen(cloud, other)).map(({ id }) => id)
  const people = assignees.flatMap(({ userId, role }) => toPerson(cloud, userId, role))
  // If several agents are assigned, the first in the row's order stands for the objective.
  const agent = people.find(({ isAgent }) => isAgent)
  const card = cards(cloud).get(row.linkedCardId ?? '')
  // Fields set below the spread replace stored ones, so `status` and `blockedByIds` must stay
  // after it. A run counts as active if it hasn't ended and is either listed in `runIds` or
  // working on the linked card. The scope is given only when there is a project but no card to
  // open, and `purgeAt` lies 30 days after the objective was trashed.
  return {
    ...fields,
    status: statusOf(row, suggested),
    lastProjectedStatus: suggested,
    progress,
    priorityLabel: priorities(cloud).get(row.priorityId ?? '')?.label ?? null,
    sprintName: sprints(cloud).get(row.sprintId ?? '')?.name ?? null,
    todoCount: own.length,
    todoDoneCount: own.filter(({ status }) => status === 'done').length,
    assignees: people,
    agentId: agent?.id ?? null,
    agentName: agent?.name ?? null,
    pendingProposals: proposalsOf(cloud, row).filter(({ status }) => status === 'pending').length,
    openBlockersCount: open.filter(({ kind }) => kind === 'blocker').length,
    openQuestionsCount: open.filter(({ kind }) => kind === 'question').length,
    blockingIds,
    blockedByIds,
    blockingCount: blockingIds.length,
    blockedByCount: blockedByIds.length,
    activeMissionRuns: missions(cloud)
      .filter((run) => !hasEnded(run) && (runIds.includes(run.id) || Boolean(card && run.card?.id === card.id)))
      .map(({ id, agentUserId, card: of }) => ({
        id,
        agentId: agentUserId,
        agentName: accounts(cloud).get(agentUserId)?.name ?? '',
        ...(of && { cardTitle: of.title }),
      })),
    linkedCardProjectId: card?.projectId ?? null,
    linkedScopeId: row.linkedProjectId && !card ? (defaultScopeOf(cloud, row.linkedProjectId)?.id ?? null) : null,
    purgeAt: trashedAt && new Date(Date.parse(trashedAt) + 30 * 24 * 3600_000).toISOString(),
  }
}

/**
 * Assignees whose accounts are gone are missing from `assignees`, though their ids stay in
 * `assigneeIds`.
 */
export const toTodo = (cloud: Cloud, { workspaceId: _, ...todo }: TodoRow): PilotageTodo => ({
  ...todo,
  assignees: todo.assigneeIds.flatMap((id) => toPerson(cloud, id)),
})

/**
 * These four fields and the workspace are required. Any other field of an event may be given too
 * and then replaces the one worked out for it.
 */
type NewEvent = Pick<CockpitEvent, 'eventType' | 'targetType' | 'targetId' | 'metadata'> &
  Partial<CockpitEvent> & { workspaceId: string }

/** Adds to the feed; the summary is for whoever has no better words for the type. */
export function addCockpitEvent(cloud: Cloud, { actorId = null, ...event }: NewEvent) {
  // An unknown actor leaves the name null and makes the event one of the `system`, while `actorId`
  // is kept as given.
  const [actor] = toPerson(cloud, actorId ?? '')
  const missionId = event.targetType === 'todo' ? todos(cloud).get(event.targetId)?.missionId : event.targetId
  const module = cockpitMissions(cloud).get(missionId ?? '')?.module
  // The first filled key in this order names the event. Without one, the type is made readable:
  // `proposal_created` becomes "proposal created".
  const name = ['objective', 'label', 'title', 'name'].map((key) => event.metadata[key]).find(Boolean)
  // The event is spread after the defaults, so a caller can bring its own `createdAt` or
  // `summary`. Metadata comes last, and a `module` already in it wins over the objective's.
  return cockpitEvents(cloud).add({
    actorId,
    actorName: actor?.name ?? null,
    actorIsAgent: actor?.isAgent ?? false,
    actorType: actor ? (actor.isAgent ? 'agent' : 'human') : 'system',
    summary: typeof name === 'string' ? name : event.eventType.replaceAll('_', ' '),
    createdAt: now(),
    ...event,
    metadata: module ? { module, ...event.metadata } : event.metadata,
  })
}

/** The project that an event speaks of. */
export const projectOfEvent = ({ metadata }: Pick<CockpitEvent, 'metadata'>) => textOf(metadata['projectId']) || null

/** The same for what happens now: open cockpits hear of it at once. */
export function recordCockpitEvent(cloud: Cloud, event: NewEvent) {
  const { workspaceId, ...told } = addCockpitEvent(cloud, event)
  // Sends the stored event, with its id and defaults, not the one passed in. The workspace id
  // shows only in the room's name.
  tellWorkspace(cloud, `cockpit:${workspaceId}`, projectOfEvent(told), 'cockpit:event', told)
  tellCockpit(cloud, workspaceId, event.targetType, event.targetId)
}

/** What the feed tells of an agent's proposal. */
export const proposalEvent = (
  { id, workspaceId, toolId, reasonSummary, description, input, projectId, cardId, card }: ProposalRow,
  eventType: 'proposal_created' | 'proposal_reviewed',
  actorId: string,
  outcome?: 'approved' | 'rejected',
): NewEvent => ({
  workspaceId,
  eventType,
  actorId,
  targetType: 'proposal',
  targetId: id,
  metadata: {
    proposalType: toolId,
    reasonSummary,
    description,
    inputPreview: JSON.stringify(input),
    projectId,
    cardId,
    cardTitle: card?.title,
    outcome,
  },
})
