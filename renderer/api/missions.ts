/*
 * Starts agent runs, lists and cancels them, guides them, and settles the tool proposals they
 * raise. Runs that are read back have gaps in their nested parts filled before a caller sees them,
 * so screens can loop without checks. Starting work on a card is different: the reply is either
 * one JSON answer or a stream of events, and the caller branches on `kind`. A refused decision on
 * a proposal arrives as an error class of its own, which carries the HTTP status.
 */
import type { MissionEvent as RunEvent } from '../../shared/missions.ts'
import { parseSseResponse, type StreamEvent } from '../core/event-streams.ts'
import { text } from '../core/i18n.ts'
import {
  call,
  callJson,
  callList,
  type CallOptions,
  given,
  inMinutes,
  workspaceApiPath,
  query,
  requestBegun,
} from './client.ts'
import { fillParts, filling } from './plain-parts.ts'

export type MissionStatus =
  | 'queued'
  | 'running'
  | 'completed'
  | 'failed'
  | 'cancelled'
  | 'awaiting_approval'
  | 'budget_exhausted'
/**
 * Held apart from MissionStatus: the types allow a `completed` run whose resolution is `blocked`,
 * so a reader needs both to tell how it went.
 */
export type MissionResolution = 'done' | 'partial' | 'needs_input' | 'blocked' | 'impossible'

/**
 * The shared type is imported as RunEvent because this module exports its own MissionEvent, which
 * adds the time.
 */
export interface MissionEvent extends RunEvent {
  createdAt: string
}

export interface ToolExecution {
  id: string
  toolId: string
  /** `executed`, `proposal_created`, or another outcome. */
  status: string
  durationMs: number
  createdAt: string
}

/** One run of an agent on an objective. */
export interface MissionRun {
  id: string
  agentUserId: string
  status: MissionStatus
  resolutionStatus?: MissionResolution | null
  objective: string
  summaryText?: string | null
  cardId?: string | null
  projectId?: string | null
  card?: { id: string; title: string; projectId: string } | null
  project?: { name: string } | null
  delegatedFromMissionRunId?: string | null
  delegatedChildren?: { id: string }[]
  createdAt: string
  updatedAt: string
  /** In the detail only. */
  progress?: MissionEvent[]
  toolExecutions?: ToolExecution[]
}

/** A gated tool that an agent asks to run. */
export interface ToolProposal {
  id: string
  toolId: string
  description: string
  reasonSummary?: string | null
  input?: Record<string, unknown> | null
  status: 'pending' | 'running' | 'approving' | 'executing' | 'approved' | 'rejected' | 'failed' | 'expired'
  /** The agent's member. */
  actorId: string
  actor?: { name: string } | null
  missionRunId?: string | null
  projectId?: string | null
  cardId?: string | null
  project?: { name: string } | null
  card?: { id: string; projectId: string; title: string } | null
  error?: string | null
  errorCode?: string | null
  /** False when the person who reads this may not decide. */
  canReview?: boolean
  /** `machine_owner`: only the owner of the computer that runs the mission decides. */
  reviewRequirement?: string | null
  createdAt: string
}

/** What a cloud run answers when it has stopped. */
export interface AgentRun {
  runId: string
  agentUserId: string
  objective: string
  status: 'completed' | 'failed' | 'budget_exhausted' | 'awaiting_approval' | 'running'
  plan?: { steps: { description: string; toolsNeeded: string[] }[]; readFirstTargets: string[] }
  steps: {
    stepNumber: number
    toolId: string
    reasonSummary: string
    toolResult: { success: boolean; error?: string; proposal?: { description?: string } }
  }[]
  review?: {
    objectiveMet: boolean
    confidence: 'high' | 'medium' | 'low'
    actionsPerformed: string[]
    openQuestions: string[]
  }
  summary?: string
}

/**
 * A step without a `toolResult` reads as one that did not succeed, so `toolResult.success` can be
 * read without a check.
 */
const fillStep = filling<AgentRun['steps'][number]>({ toolResult: { success: false } })
const fillPlanned = filling<NonNullable<AgentRun['plan']>['steps'][number]>({ toolsNeeded: [] })

export async function launchAgentRun(
  org: string,
  ws: string,
  order: { agentUserId: string; objective: string; maxSteps: number },
): Promise<AgentRun> {
  const run = await callJson<AgentRun>(
    'POST',
    workspaceApiPath(org, ws)`/agent-runtime/run`,
    'api.agents.launchRunFailed',
    { isLong: true, json: order, plain: { steps: [] } },
  )
  // `forEach` drops what its callback returns, so this relies on `fillStep` writing into the step
  // itself.
  run.steps.forEach(fillStep)
  // The plan's own lists are filled first, since the loop runs over `steps`: a plan of {} gets an
  // empty list and the loop does nothing. A run without a plan stays without one.
  if (run.plan) fillParts(run.plan, { steps: [], readFirstTargets: [] }).steps.forEach(fillPlanned)
  // Just the two lists get a fallback. `objectiveMet` and `confidence` stay as they came.
  if (run.review) fillParts(run.review, { actionsPerformed: [], openQuestions: [] })
  return run
}

/**
 * The names with a question mark are those that MissionRun declares optional. `objective` has an
 * empty text to fall back on, so it can be shown or searched as a string.
 */
const RUN = { lists: ['delegatedChildren?', 'progress?', 'toolExecutions?'], plain: { objective: '' } }
const fillEvent = filling<MissionEvent>({ event: '', data: {} })
/**
 * Changes the events in place and returns the same run. One without `progress` passes through
 * untouched, so the list and the detail can share this.
 */
function readable(run: MissionRun): MissionRun {
  run.progress?.forEach(fillEvent)
  return run
}

export const listAgentMissions = async (
  org: string,
  ws: string,
  agentUserId?: string,
  { activeOnly, signal }: { activeOnly?: boolean; signal?: AbortSignal } = {},
) => {
  const runs = await callList<MissionRun>(
    'GET',
    workspaceApiPath(org, ws)`/agent-runtime/missions` + query({ agentUserId, activeOnly }),
    'api.agents.fetchMissionsError',
    { ...RUN, signal },
  )
  return runs.map(readable)
}

export const getAgentMissionDetail = async (
  org: string,
  ws: string,
  missionId: string,
  { signal }: { signal?: AbortSignal } = {},
) =>
  readable(
    await callJson<MissionRun>(
      'GET',
      workspaceApiPath(org, ws)`/agent-runtime/missions/${missionId}/detail`,
      'api.agents.fetchMissionDetailError',
      { ...RUN, signal },
    ),
  )

/**
 * Uses `call`, so no run comes back: the new status has to be read by another request.
 */
export const cancelAgentMission = (org: string, ws: string, missionId: string) =>
  call('POST', workspaceApiPath(org, ws)`/agent-runtime/missions/${missionId}/cancel`, 'api.agents.cancelMissionError')

export interface CardMissionOptions {
  /** The run that this one tries again. */
  retryOfMissionRunId?: string
  /** What the person has just settled, so that the agent can go on. */
  resolvedAttentionIds?: readonly string[]
}

type CardMissionStart =
  /** It waits for its turn, or another service has taken it over. */
  | { kind: 'accepted'; isQueued: boolean; missionRunId: string | null }
  /** Everything that happens, from `mission_created` on. */
  | { kind: 'followed'; events: AsyncGenerator<StreamEvent> }

/** Has the agent of a card work on it. */
export async function launchCardMission(
  org: string,
  ws: string,
  cardId: string,
  projectId: string,
  { retryOfMissionRunId, resolvedAttentionIds }: CardMissionOptions = {},
): Promise<CardMissionStart> {
  // The address is the workspace's, not the card's: the card and its project travel in the body.
  const address = workspaceApiPath(org, ws)`/agent-runtime/card-mission`
  // The response is taken with its body still unread, because the content type decides how to read
  // it and a body can be read just once. An empty retry id or an empty list of settled items is
  // turned into undefined before it reaches `given`.
  const response = await requestBegun('POST', address, 'aiTasks.missionFailed', {
    json: {
      cardId,
      projectId,
      ...given({
        retryOfMissionRunId: retryOfMissionRunId || undefined,
        resolvedAttentionIds: resolvedAttentionIds?.length ? resolvedAttentionIds : undefined,
      }),
    },
  })
  // `includes` also accepts `application/json; charset=utf-8`. A missing header gives undefined,
  // so such a reply is followed as a stream.
  if (!response.headers.get('content-type')?.includes('application/json'))
    return { kind: 'followed', events: parseSseResponse(response) }
  // The cast checks nothing at run time, which is why `missionRunId` is typed as unknown and
  // tested below.
  const { status, missionRunId } = (await response.json()) as { status?: string; missionRunId?: unknown }
  // A number, a missing id and '' all become null, so a string found here can be used in an
  // address.
  const runId = typeof missionRunId === 'string' && missionRunId ? missionRunId : null
  // Any status but 'queued' counts as taken over: { status: 'queued', missionRunId: '' } gives
  // isQueued true with a null id.
  return { kind: 'accepted', isQueued: status === 'queued', missionRunId: runId }
}

/**
 * The text is trimmed on sending and an empty `attachmentIds` is left out: ' go on ' with [] sends
 * the content 'go on' and no attachments. Text of spaces alone goes out as ''.
 */
export interface MissionGuidance {
  content: string
  replyToId?: string
  attachmentIds?: string[]
}

/** A word to a running agent. It is kept as a comment of the run's card. */
export const sendMissionGuidance = <Comment>(
  org: string,
  ws: string,
  missionId: string,
  { content, replyToId, attachmentIds }: MissionGuidance,
) =>
  callJson<{ comment: Comment }>(
    'POST',
    workspaceApiPath(org, ws)`/agent-runtime/missions/${missionId}/guidance`,
    'api.agents.guidanceError',
    { json: { content: content.trim(), ...given({ replyToId }), ...(attachmentIds?.length && { attachmentIds }) } },
  )

/**
 * Takes no status filter. The type also covers settled proposals, so a reader that wants open ones
 * looks at `status`.
 */
export const listProposals = (org: string, ws: string, { signal }: { signal?: AbortSignal } = {}) =>
  callList<ToolProposal>('GET', workspaceApiPath(org, ws)`/agent-runtime/proposals`, 'api.agents.loadProposalsFailed', {
    signal,
  })

/** A refused decision. A 403 leaves the proposal to somebody else; anything else has failed it. */
export class ProposalDecisionError extends Error {
  /**
   * Replaces the inherited 'Error', so the class can be recognised by name in a log as well as by
   * `instanceof`.
   */
  override readonly name = 'ProposalDecisionError'
  /**
   * The HTTP status of the refusal, kept as a number so that callers can compare it with 403.
   */
  readonly status: number
  constructor(message: string, status: number) {
    super(message)
    this.status = status
  }
}

/**
 * Shared by approving and rejecting. `refusal` receives the status before the message, while the
 * constructor takes them the other way round.
 */
const DECISION: CallOptions = { refusal: (_, status, message) => new ProposalDecisionError(message, status) }

/** The tool runs before the cloud answers: it may draw a picture, or read pages of the web. */
export async function approveProposal(org: string, ws: string, proposalId: string) {
  // `inMinutes()` is called anew for each approval instead of being part of DECISION, so a
  // rejection doesn't get its options.
  const reply = await callJson<{ success: boolean; error?: string; data?: unknown }>(
    'POST',
    workspaceApiPath(org, ws)`/agent-runtime/proposals/${proposalId}/approve`,
    'api.agents.approveProposalFailed',
    { ...DECISION, ...inMinutes() },
  )
  // An accepted request can still report that the tool failed. That throws a plain Error, not a
  // ProposalDecisionError, so a check for that class lets it by. A reply without `success` fails
  // too, and `||` makes an empty `error` fall back to the translated text.
  if (reply.success !== true) throw new Error(reply.error || text('api.agents.approveProposalFailed'))
  return reply
}

/**
 * Sends no reason: the address carries the whole decision.
 */
export const rejectProposal = (org: string, ws: string, proposalId: string) =>
  call(
    'POST',
    workspaceApiPath(org, ws)`/agent-runtime/proposals/${proposalId}/reject`,
    'api.agents.rejectProposalFailed',
    DECISION,
  )
