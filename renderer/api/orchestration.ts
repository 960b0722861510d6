import { text } from '../core/i18n.ts'
import { callJsonOrNull, given, inWorkspace, path } from './client.ts'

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

/** A GET without a body, else a POST of it; null for an empty answer. */
const readOrchestration = <Reply>(
  { orgSlug, wsSlug, projectId }: OrchestrationLocation,
  address: string,
  body?: object,
) =>
  callJsonOrNull<Reply>(
    body ? 'POST' : 'GET',
    inWorkspace(orgSlug, wsSlug)`/projects/${projectId}/orchestration` + address,
    'orchestration.requestError',
    body && { json: body },
  )

async function requestOrchestration<Reply>(location: OrchestrationLocation, address: string, body?: object) {
  const reply = await readOrchestration<Reply>(location, address, body)
  if (reply === null) throw new Error(text('orchestration.requestError'))
  return reply
}

export const getOrchestrationPreparation = (location: OrchestrationLocation) =>
  requestOrchestration<OrchestrationPreparation>(location, '/preparation')

export const getCurrentOrchestrationRun = (location: OrchestrationLocation) =>
  readOrchestration<OrchestrationRun>(location, '/current')

export const startOrchestration = (location: OrchestrationLocation, setup: OrchestrationSetup) =>
  requestOrchestration<OrchestrationRun>(location, '/start', setup)

export const runOrchestrationAction = (
  location: OrchestrationLocation,
  runId: string,
  action: 'pause' | 'resume' | 'stop',
) => requestOrchestration<OrchestrationRun>(location, path`/${runId}/${action}`, {})

export const answerOrchestrationQuestion = (
  location: OrchestrationLocation,
  runId: string,
  questionId: string,
  answer: string,
) => requestOrchestration<OrchestrationRun>(location, path`/${runId}/questions/${questionId}/answer`, { answer })

export const submitOrchestrationCard = (
  location: OrchestrationLocation,
  runId: string,
  cardId: string,
  summary: string,
  evidence: { notes: string[] },
) => requestOrchestration<OrchestrationRun>(location, path`/${runId}/cards/${cardId}/submit`, { summary, evidence })

export const decideOrchestrationMilestone = (
  location: OrchestrationLocation,
  runId: string,
  cardId: string,
  approved: boolean,
  reason?: string,
) =>
  requestOrchestration<OrchestrationRun>(location, path`/${runId}/cards/${cardId}/milestone`, {
    approved,
    ...given({ reason: reason?.trim() }),
  })
