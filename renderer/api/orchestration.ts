/*
 * Prepares, starts and steers the run in which a team works through a project's cards. The calls
 * that change a run share one path: post to the project's orchestration address, then fill the
 * gaps in the run that comes back. Each of them therefore yields the whole run, which replaces the
 * caller's earlier copy. The run's id, taken from such an answer or from the current run, goes
 * into the address of later actions.
 */
import { callJson, callJsonOrNull, given, workspaceApiPath, path } from './client.ts'
import { filling } from './plain-parts.ts'
import { isWholeFor } from './sound-replies.ts'

/** The project whose cards a pilot hands to a team. */
export interface OrchestrationLocation {
  orgSlug: string
  wsSlug: string
  projectId: string
}

export interface OrchestrationTeamMember {
  userId: string
  name: string
  isAgent: boolean
  canOrchestrate?: boolean
  available: boolean
  executionMode?: string
  description?: string
  skills: string[]
}

export interface OrchestrationPreparation {
  objective?: string
  team: OrchestrationTeamMember[]
  cards: { cardId: string; title: string; assigneeUserIds: string[] }[]
  maxConcurrency?: number
  /**
   * Null when there is no run, and also when the one received lacks its required parts.
   */
  activeRun: OrchestrationRun | null
}

export interface OrchestrationSetup {
  objective: string
  acceptanceCriteria: string[]
  orchestratorUserId: string
  teamUserIds: string[]
  concurrency: number
  lockedCardIds: string[]
  milestoneCardIds: string[]
}

export interface OrchestrationRunCard {
  cardId: string
  title: string
  stage: 'pending' | 'blocked' | 'assigned' | 'running' | 'human_pending' | 'review' | 'accepted'
  isBlocked: boolean
  assigneeUserId?: string | null
  assignmentLocked: boolean
  humanMilestone: boolean
  humanMilestoneApproved: boolean
  reviewSummary?: string
  blockers: { cardId: string; title: string }[]
  acceptanceCriteria: string[]
}

export interface OrchestrationQuestion {
  id: string
  status: 'open' | 'resolved'
  title: string
  details: string
  cardId?: string
  proposedAnswers: string[]
  answer?: string
}

export interface OrchestrationEvent {
  id: string
  kind: string
  createdAt: string
  actorUserId?: string
  payload: Record<string, unknown>
}

export interface OrchestrationRun {
  id: string
  projectId: string
  /** Higher is a newer state of the same run. */
  revision: number
  createdAt: string
  status: 'running' | 'paused' | 'waiting_runner' | 'waiting_input' | 'completed' | 'cancelled'
  objective: string
  acceptanceCriteria: string[]
  concurrency: number
  orchestratorUserId: string
  teamUserIds: string[]
  cards: OrchestrationRunCard[]
  questions: OrchestrationQuestion[]
  /** Oldest first. */
  events: OrchestrationEvent[]
}

/**
 * These fallbacks spare the screens a check on each nested list. They are used with `map`, so they
 * have to return the object that they fill.
 */
const withMemberParts = filling<OrchestrationTeamMember>({ skills: [] })
const withWorkParts = filling<OrchestrationPreparation['cards'][number]>({ assigneeUserIds: [] })
const withCardParts = filling<OrchestrationRunCard>({ blockers: [], acceptanceCriteria: [] })
const withQuestionParts = filling<OrchestrationQuestion>({ details: '', proposedAnswers: [] })
const withEventParts = filling<OrchestrationEvent>({ payload: {} })

/** Without its cards a run says nothing. */
const RUN = ['acceptanceCriteria?', 'teamUserIds?', 'cards', 'questions?', 'events?']
/**
 * `cards` has no fallback here on purpose of the rule above: RUN lists it without a question mark,
 * unlike the four lists filled here.
 */
const withRunParts = filling<OrchestrationRun>({ acceptanceCriteria: [], teamUserIds: [], questions: [], events: [] })
/**
 * The spread has to stay first. The lines after it read `run.questions` and `run.events` from
 * `run` itself, so they rely on `withRunParts` having already put empty lists there. They also
 * have to follow it to override the unfilled entries.
 */
const readable = (run: OrchestrationRun): OrchestrationRun => ({
  ...withRunParts(run),
  cards: run.cards.map(withCardParts),
  questions: run.questions.map(withQuestionParts),
  events: run.events.map(withEventParts),
})

const FAILED = 'orchestration.requestError'
/**
 * `part` is added as it stands, outside the template. Callers pass a fixed text such as '/start',
 * or build one with `path` when it holds an id.
 */
const addressOf = ({ orgSlug, wsSlug, projectId }: OrchestrationLocation, part: string) =>
  workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/orchestration` + part

/**
 * The answer is a complete run, whose `revision` lets a caller tell whether it is newer than the
 * one on screen.
 */
const requestRun = async (location: OrchestrationLocation, part: string, json: object) =>
  readable(await callJson<OrchestrationRun>('POST', addressOf(location, part), FAILED, { lists: RUN, json }))

export async function getOrchestrationPreparation(location: OrchestrationLocation): Promise<OrchestrationPreparation> {
  const address = addressOf(location, '/preparation')
  // `activeRun` isn't named among the lists, because it gets its own check below: a damaged run
  // shouldn't cost the reader the team and the cards.
  const preparation = await callJson<OrchestrationPreparation>('GET', address, FAILED, { lists: ['team', 'cards'] })
  const { team, cards, activeRun } = preparation
  // The order of the tests matters: null stops at `&&`, then the required lists are checked, and
  // `readable` maps over `cards` after that.
  return {
    ...preparation,
    team: team.map(withMemberParts),
    cards: cards.map(withWorkParts),
    activeRun: activeRun && isWholeFor({ lists: RUN })(activeRun) ? readable(activeRun) : null,
  }
}

/** Nothing where no run was started. */
export async function getCurrentOrchestrationRun(location: OrchestrationLocation) {
  const address = addressOf(location, '/current')
  const run = await callJsonOrNull<OrchestrationRun>('GET', address, FAILED, { lists: RUN })
  // `&&` hands null on as it is; `readable` would throw on reading its cards.
  return run && readable(run)
}

export const startOrchestration = (location: OrchestrationLocation, setup: OrchestrationSetup) =>
  requestRun(location, '/start', setup)

/**
 * The action is the last segment of the address, as in `/r1/pause`, so the body is an empty
 * object.
 */
export const runOrchestrationAction = (
  location: OrchestrationLocation,
  runId: string,
  action: 'pause' | 'resume' | 'stop',
) => requestRun(location, path`/${runId}/${action}`, {})

/**
 * The answer goes out untrimmed, unlike the reason for a milestone.
 */
export const answerOrchestrationQuestion = (
  location: OrchestrationLocation,
  runId: string,
  questionId: string,
  answer: string,
) => requestRun(location, path`/${runId}/questions/${questionId}/answer`, { answer })

export const submitOrchestrationCard = (
  location: OrchestrationLocation,
  runId: string,
  cardId: string,
  summary: string,
  evidence: { notes: string[] },
) => requestRun(location, path`/${runId}/cards/${cardId}/submit`, { summary, evidence })

/**
 * Approval and refusal share one address, and `approved` tells them apart. It stands outside
 * `given`, so false is always in the body. A reason of ' ok ' goes out as 'ok', and a missing one
 * stays undefined through `?.`.
 */
export const decideOrchestrationMilestone = (
  location: OrchestrationLocation,
  runId: string,
  cardId: string,
  approved: boolean,
  reason?: string,
) =>
  requestRun(location, path`/${runId}/cards/${cardId}/milestone`, {
    approved,
    ...given({ reason: reason?.trim() }),
  })
