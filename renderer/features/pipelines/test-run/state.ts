/*
 * Folds the events of a test run into the state that describes it. foldTestEvents copies what it
 * is going to change, then takes each event in order through the token count, the step it belongs
 * to and the run as a whole, and a closing event settles steps, approvals and duration together.
 * The fold never sets runId, startedAt or the running phase, so these have to be in the state it
 * is given. shownStatuses lays the waiting gates over the step statuses for display and leaves the
 * state untouched.
 */
import type { DagState, PendingTestApproval as Approval } from '../../../api/pipeline-runs.ts'
import { reasonOf, wasStopped } from '../runs/reasons.ts'
import {
  EMPTY_TOKEN_USAGE,
  readTestInputCard,
  readTokenUsage,
  testEventPayload,
  type Fields,
  type PipelineTestEvent,
  type TestInputCard,
  type TokenUsage,
} from './events.ts'

export type PipelineTestPhase =
  | 'idle'
  | 'configuring'
  | 'running'
  | 'waiting_input'
  | 'completed'
  | 'failed'
  | 'cancelled'

/** A step that has none has not begun. */
export type PipelineStepStatus = 'running' | 'completed' | 'failed' | 'waiting_input' | 'skipped'

export type PendingTestApproval = Approval

export interface PipelineTestState {
  readonly phase: PipelineTestPhase
  readonly runId: string | null
  readonly events: readonly PipelineTestEvent[]
  /** At most one a step, by step. */
  readonly pendingApprovals: readonly PendingTestApproval[]
  /** The gates at which a real run waits: it says no more of them. */
  readonly openGates?: readonly number[]
  readonly stepStatuses: ReadonlyMap<number, PipelineStepStatus>
  readonly selectedStepIndex: number | null
  readonly error: string | null
  /** The stream was given up. The run itself goes on. */
  readonly connectionLost: boolean
  /** When the run began, by this computer's clock. */
  readonly startedAt: number | null
  /** How long it took. Null while it still goes on: then `RunTime` counts from its start, and nothing else is drawn. */
  readonly duration: number | null
  /**
   * The total also counts calls that name no step, so it can exceed the sum of perStep: 100 tokens
   * for step 2 and 50 without a step give a total of 150, but only 100 in perStep.
   */
  readonly tokenUsage: { readonly total: TokenUsage; readonly perStep: ReadonlyMap<number, TokenUsage> }
  readonly testInput?: TestInputCard
  readonly dagState?: DagState
}

/** How people see the steps: one that waits for a decision is not at work. */
export function shownStatuses({ stepStatuses, pendingApprovals, openGates = [] }: PipelineTestState) {
  // Later entries win in the new Map, so a gate at step 3 shows as waiting_input even though
  // stepStatuses has it as running. With no gates the same map is handed back, and its identity
  // does not change.
  const gates = [...openGates, ...pendingApprovals.map(({ stepIndex }) => stepIndex)]
  if (!gates.length) return stepStatuses
  return new Map([...stepStatuses, ...gates.map((gate) => [gate, 'waiting_input'] as const)])
}

export const INITIAL_TEST_RUN_STATE: PipelineTestState = {
  phase: 'idle',
  runId: null,
  events: [],
  pendingApprovals: [],
  stepStatuses: new Map(),
  selectedStepIndex: null,
  error: null,
  connectionLost: false,
  startedAt: null,
  duration: null,
  tokenUsage: { total: EMPTY_TOKEN_USAGE, perStep: new Map() },
}

/** A state of which this fold alone knows, so that thousands of events cost one copy. */
interface Draft extends Omit<{ -readonly [Key in keyof PipelineTestState]: PipelineTestState[Key] }, 'tokenUsage'> {
  /**
   * Changed in place during the fold, so it has to be a fresh copy and not the map of the given
   * state.
   */
  stepStatuses: Map<number, PipelineStepStatus>
  tokenUsage: { total: TokenUsage; perStep: Map<number, TokenUsage> }
}

/**
 * Makes a new object and leaves both operands alone, which matters because EMPTY_TOKEN_USAGE and
 * the sums of earlier states are shared.
 */
const add = (sum: TokenUsage, more: TokenUsage): TokenUsage => ({
  promptTokens: sum.promptTokens + more.promptTokens,
  completionTokens: sum.completionTokens + more.completionTokens,
  totalTokens: sum.totalTokens + more.totalTokens,
  cost: sum.cost + more.cost,
})

function countTokens({ tokenUsage }: Draft, payload: Fields, stepIndex?: number) {
  const read = readTokenUsage(payload['tokens'])
  if (!read) return
  // The cost is taken from beside the tokens, not from within them: tokens of { totalTokens: 120,
  // cost: 0.5 } with a payload cost of 0.02 add 0.02, and without a payload cost they add 0.
  const usage = { ...read, cost: typeof payload['cost'] === 'number' ? payload['cost'] : 0 }
  tokenUsage.total = add(tokenUsage.total, usage)
  if (stepIndex === undefined) return
  tokenUsage.perStep.set(stepIndex, add(tokenUsage.perStep.get(stepIndex) ?? EMPTY_TOKEN_USAGE, usage))
}

const approvalOf = (payload: Fields, stepIndex: number, timestamp: string): PendingTestApproval => {
  const { message, approverIds, timeoutMs, requestedAt, expiresAt } = payload
  return {
    stepIndex,
    message: typeof message === 'string' ? message : '',
    approverIds: Array.isArray(approverIds) ? approverIds.filter((id): id is string => typeof id === 'string') : [],
    timeoutMs: typeof timeoutMs === 'number' ? timeoutMs : 10_000,
    requestedAt: typeof requestedAt === 'string' ? requestedAt : timestamp,
    expiresAt: typeof expiresAt === 'string' ? expiresAt : timestamp,
  }
}

/**
 * Gives back the same array when there is nothing to remove, so its identity changes only with its
 * content.
 */
const without = (approvals: readonly PendingTestApproval[], stepIndex: number) =>
  approvals.some((approval) => approval.stepIndex === stepIndex)
    ? approvals.filter((approval) => approval.stepIndex !== stepIndex)
    : approvals

/**
 * Each of these sets the status of a step and also removes its pending approval.
 */
const CLOSING: Partial<Record<string, PipelineStepStatus>> = {
  pipeline_step_completed: 'completed',
  pipeline_step_failed: 'failed',
  pipeline_step_waiting_input: 'waiting_input',
  pipeline_step_skipped: 'skipped',
}

function applyToStep(draft: Draft, { type, timestamp }: PipelineTestEvent, stepIndex: number, payload: Fields) {
  const closed = CLOSING[type]
  if (closed || type === 'approval_received' || type === 'approval_auto')
    draft.pendingApprovals = without(draft.pendingApprovals, stepIndex)
  if (closed) draft.stepStatuses.set(stepIndex, closed)
  if (type === 'pipeline_step_executing') draft.stepStatuses.set(stepIndex, 'running')
  if (type !== 'approval_requested') return
  draft.stepStatuses.set(stepIndex, 'running')
  // The old approval of the step goes before the new one is added, which keeps it to one a step.
  // With 2 and 5 pending, a new request for 2 replaces the first and the order remains 2, 5.
  draft.pendingApprovals = [
    ...without(draft.pendingApprovals, stepIndex),
    approvalOf(payload, stepIndex, timestamp),
  ].toSorted((one, other) => one.stepIndex - other.stepIndex)
}

/** Both ends by the clock of the cloud, where they are known: a run that is read late did not take longer. */
function durationAt(draft: Draft, timestamp: string) {
  // draft.events already holds the whole batch, so this is the first event of the run even when
  // start and end arrive together.
  const [first] = draft.events
  const told = first?.type === 'test_started' ? Date.parse(timestamp) - Date.parse(first.timestamp) : Number.NaN
  // NaN fails the comparison, so a missing start, an unreadable date or an end before the start
  // all fall back to the local clock. A start at 10:00:00 and an end at 10:00:42 give 42000, and
  // with no startedAt to fall back on the result is 0.
  return told >= 0 ? told : draft.startedAt === null ? 0 : Math.max(0, Date.now() - draft.startedAt)
}

/**
 * Only running steps are changed by the end of a run. Phases not listed here, such as failed and
 * cancelled, turn them into failed.
 */
const ENDS: Partial<Record<PipelineTestPhase, PipelineStepStatus>> = {
  completed: 'completed',
  waiting_input: 'waiting_input',
}

/** What ends a run ends its steps. */
export const endSteps = (statuses: ReadonlyMap<number, PipelineStepStatus>, phase: PipelineTestPhase) =>
  new Map([...statuses].map(([step, now]) => [step, now === 'running' ? (ENDS[phase] ?? 'failed') : now]))

/**
 * Without an error argument the one in the draft is kept, as happens on test_completed.
 */
function end(draft: Draft, phase: PipelineTestPhase, timestamp: string, error = draft.error) {
  const stepStatuses = endSteps(draft.stepStatuses, phase)
  Object.assign(draft, { phase, error, stepStatuses, pendingApprovals: [], duration: durationAt(draft, timestamp) })
}

function applyToRun(draft: Draft, { type, timestamp }: PipelineTestEvent, payload: Fields) {
  switch (type) {
    case 'test_started': {
      const testInput = readTestInputCard(payload['testInput'])
      if (testInput) draft.testInput = testInput
      return
    }
    case 'test_completed':
      if (payload['dagState']) draft.dagState = payload['dagState'] as DagState
      return end(draft, 'completed', timestamp)
    case 'test_failed': {
      // A stopped run arrives as test_failed too, and only its reason tells the two apart. Its
      // running steps still end as failed.
      const phase = wasStopped(payload['reason']) ? 'cancelled' : 'failed'
      return end(draft, phase, timestamp, reasonOf(payload['reason']))
    }
    case 'test_waiting_input':
      return end(draft, 'waiting_input', timestamp, reasonOf(payload['reason'], 'pipelines.testRun.waitingInput'))
    default:
  }
}

/** The state after further events. The given one stays as it is. */
export function foldTestEvents(state: PipelineTestState, added: readonly PipelineTestEvent[]): PipelineTestState {
  // The same object signals that nothing has changed.
  if (!added.length) return state
  const { total, perStep } = state.tokenUsage
  // The spread is shallow, so the maps and the token usage need copies of their own, or the
  // changes below would reach into the given state.
  const draft: Draft = {
    ...state,
    events: [...state.events, ...added],
    stepStatuses: new Map(state.stepStatuses),
    tokenUsage: { total, perStep: new Map(perStep) },
  }
  // Order matters, and nothing here looks for duplicates: an agent_llm_call passed twice is
  // counted twice, so added must hold only events that the state does not have yet.
  for (const event of added) {
    const payload = testEventPayload(event)
    if (event.type === 'agent_llm_call') countTokens(draft, payload, event.stepIndex)
    // The step goes before the run, so that a closing event with a step index has its step settled
    // before end looks for those still running.
    if (event.stepIndex !== undefined) applyToStep(draft, event, event.stepIndex, payload)
    applyToRun(draft, event, payload)
  }
  return draft
}
