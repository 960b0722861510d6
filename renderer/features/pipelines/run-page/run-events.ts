/*
 * Turns a run into the same list of events that a test run yields, so that one fold can show both.
 * Stored step results are sorted by start, each gives its beginning, its work and its end in that
 * order, and the start and end of the run frame them. The live progress of an agent is translated
 * apart from that, and the caller puts it behind the stored events. No state is kept between
 * calls, but a run without an end is given the present time, and some reasons are written in the
 * current language.
 */
import type { MissionEvent } from '../../../api/missions.ts'
import type { PipelineRun, PipelineStepResult } from '../../../api/pipeline-runs.ts'
import { text } from '../../../core/i18n.ts'
import { isRecord, type Fields, type PipelineTestEvent } from '../test-run/events.ts'

/**
 * A set of `unknown`, so that the unchecked `type` of a trace entry can be looked up without a
 * cast. An entry typed `agent_review` would be dropped: workOf makes that event itself from the
 * summary.
 */
const AGENT_TRACE_EVENT_TYPES = new Set<unknown>([
  'agent_prompt',
  'agent_llm_response',
  'agent_tool_call',
  'agent_tool_result',
  'agent_llm_call',
  'agent_step_started',
  'agent_step_completed',
  'agent_reviewing',
])

const CONDITION_FIELDS = [
  'field',
  'fieldValue',
  'operator',
  'expectedValue',
  'conditionMet',
  'predecessorOutput',
  'predecessorStepIndex',
]
const NOTIFICATION_FIELDS = [
  'channels',
  'message',
  'discordMessageContent',
  'emailSubject',
  'emailMessageContent',
  'severity',
  'deliveredChannels',
  'skippedChannels',
  'deliveryErrors',
]
const ACTION_FIELDS = [
  'actionType',
  'actionStatus',
  'reasonCode',
  'reason',
  'targetColumnIntent',
  'targetColumnName',
  'targetColumnId',
  'targetColumnResolvedName',
  'previousColumnId',
  'newColumnId',
  'newOrder',
  'orderWarning',
  'scopeId',
  'scopeName',
  'cardTitle',
  'createdCardId',
  'createdCardTitle',
  'comment',
  'commentId',
  'fieldUpdates',
  'updatedFields',
  'assignmentMode',
  'assigneeUserIds',
  'assigneeEmails',
  'resolvedAssigneeUserIds',
  'missingAssignees',
  'nextAssigneeUserIds',
  'labelName',
  'labelId',
  'labelExists',
  'nextLabelIds',
  'checklistItemTitle',
  'checklistItemId',
  'subtaskTitle',
  'subtaskId',
]
/**
 * Leaves out only what is undefined. Null, false, 0 and empty text stay, so `{ field: 'a',
 * operator: null }` keeps both keys, while an absent `expectedValue` doesn't turn up as a key.
 */
const pick = (data: Fields, fields: readonly string[]) =>
  Object.fromEntries(fields.filter((field) => data[field] !== undefined).map((field) => [field, data[field]]))

/** That moment a little later; a text that names none stays as it is. */
export function offsetTimestamp(timestamp: string, ms: number): string {
  const time = Date.parse(timestamp)
  // toISOString throws for an invalid date, so text that can't be parsed has to leave before it.
  return Number.isNaN(time) ? timestamp : new Date(time + ms).toISOString()
}

/**
 * An event before it knows its step. runToTestEvents gives a stepIndex to those of the steps;
 * those of the run as a whole stay without.
 */
type Said = Omit<PipelineTestEvent, 'stepIndex' | 'index'>

/**
 * An entry without a time of its own gets the start of the step plus its place in milliseconds:
 * the third one of a step begun at 09:00:00.000Z gets 09:00:00.003Z. Places count dropped entries
 * too, which leaves gaps but keeps the order.
 */
function agentTraceToEvents({ startedAt = '' }: PipelineStepResult, trace: unknown): Said[] {
  if (!Array.isArray(trace)) return []
  return trace.flatMap((said: unknown, place) => {
    if (!isRecord(said) || !AGENT_TRACE_EVENT_TYPES.has(said['type'])) return []
    const { type, timestamp, data } = said
    return [
      {
        type: type as string,
        timestamp: typeof timestamp === 'string' ? timestamp : offsetTimestamp(startedAt, place + 1),
        data: isRecord(data) ? data : {},
      },
    ]
  })
}

/** What a step did, as a test would have said it. */
function workOf(result: PipelineStepResult, data: Fields, timestamp: string): Said[] {
  // Apart from the trace of an agent, a step tells of its work only if its key field is truthy: a
  // loop whose maxIterations is 0 adds nothing.
  switch (result.type) {
    case 'condition':
      return data['field'] ? [{ type: 'condition_evaluated', timestamp, data: pick(data, CONDITION_FIELDS) }] : []
    case 'loop':
      return data['maxIterations']
        ? [{ type: 'loop_iteration', timestamp, data: pick(data, ['maxIterations', 'currentIteration']) }]
        : []
    case 'agent_execution': {
      const { summary } = data
      // A summary that is a record stands under both `summary` and `review`; plain text stands
      // under `summary` alone, since spreading false adds no key.
      const review = {
        ...pick(data, ['summary', 'stepsExecuted', 'agentRunStatus', 'resolutionStatus']),
        ...(isRecord(summary) && { review: summary }),
      }
      const trace = agentTraceToEvents(result, data['agentTrace'])
      // The review closes the trace. Without a summary the trace is still told, just without a
      // review.
      return summary ? [...trace, { type: 'agent_review', timestamp, data: review }] : trace
    }
    case 'notification':
      return data['message'] ? [{ type: 'notification_preview', timestamp, data: pick(data, NOTIFICATION_FIELDS) }] : []
    case 'action':
      return data['actionType'] ? [{ type: 'action_preview', timestamp, data: pick(data, ACTION_FIELDS) }] : []
    case 'approval_gate': {
      if (!data['decision']) return []
      // Only what nobody answered was approved by itself.
      const type = data['autoApproved'] === true ? 'approval_auto' : 'approval_received'
      return [{ type, timestamp, data: pick(data, ['decision', 'autoApproved']) }]
    }
    default:
      return []
  }
}

/**
 * A status outside these four gives no event, which leaves the step as its executing event has put
 * it.
 */
function endOfStep({ status, error, startedAt, completedAt }: PipelineStepResult, data: Fields, timestamp: string) {
  const said = (type: string, payload: Fields): Said[] => [{ type, timestamp, data: payload }]
  switch (status) {
    case 'completed': {
      // A missing time is parsed from '' and makes the difference NaN. NaN >= 0 is false, as it is
      // for an end before the start, so durationMs is then left out instead of being wrong.
      const durationMs = Date.parse(completedAt ?? '') - Date.parse(startedAt ?? '')
      return said('pipeline_step_completed', { data, ...(durationMs >= 0 && { durationMs }) })
    }
    case 'failed':
      return said('pipeline_step_failed', { error })
    case 'waiting_input':
      // A waiting step carries the reason for its waiting in `error`, the field that also holds a
      // failure.
      return said('pipeline_step_waiting_input', { reason: error, data })
    case 'skipped':
      return said('pipeline_step_skipped', {})
    default:
      return []
  }
}

type RunRecord = Pick<PipelineRun, 'stepResults' | 'startedAt' | 'completedAt' | 'status'>

function endOfRun({ status, completedAt }: RunRecord, results: readonly PipelineStepResult[]): Said[] {
  const timestamp = completedAt ?? new Date().toISOString()
  // The results come sorted by start, so this finds the step with that status that began last.
  const last = (wanted: string) => results.findLast((result) => result.status === wanted)
  switch (status) {
    case 'completed':
      return [{ type: 'test_completed', timestamp, data: {} }]
    case 'failed': {
      const error = last('failed')?.error
      // An error of nothing but spaces counts as none. One with words is passed on untrimmed.
      const reason = error?.trim() ? error : text('pipelines.testRun.runFailedReason')
      return [{ type: 'test_failed', timestamp, data: { reason } }]
    }
    case 'cancelled':
      // A cancelled run is told as a failed one. wasStopped knows it again by comparing the reason
      // with this very text, so both places must use the same key.
      return [{ type: 'test_failed', timestamp, data: { reason: text('pipelines.testRun.runCancelledReason') } }]
    case 'waiting_input': {
      const waiting = last('waiting_input')
      const reason = waiting?.error ?? text('pipelines.runPage.waitingInputTitle')
      // Here the step stands inside the data, because the event itself belongs to the run and gets
      // no stepIndex.
      const data = { reason, ...(waiting && { stepIndex: waiting.stepIndex }) }
      return [{ type: 'test_waiting_input', timestamp: waiting?.completedAt ?? timestamp, data }]
    }
    default:
      return []
  }
}

/** Tells a run from what its steps have left, in the words of a test. */
export function runToTestEvents(run: RunRecord): PipelineTestEvent[] {
  // toSorted works on a copy, so the results inside the run keep their order. If a start is
  // missing or unreadable the difference is NaN, and `|| 0` makes it a tie.
  const results = (run.stepResults ?? []).toSorted(
    ({ startedAt: one = '' }, { startedAt: other = '' }) => Date.parse(one) - Date.parse(other) || 0,
  )
  const steps = results.flatMap((result) => {
    const { stepIndex, startedAt = run.startedAt, completedAt, data = {} } = result
    // A step that hasn't ended has its work and state dated by its start, or by the start of the
    // run if it has none.
    const end = completedAt ?? startedAt
    const begun: Said[] =
      result.status === 'skipped' ? [] : [{ type: 'pipeline_step_executing', timestamp: startedAt, data: {} }]
    // The order matters, because the events are folded one after another: the end of a step must
    // come behind its beginning.
    const said: Said[] = [...begun, ...workOf(result, data, end), ...endOfStep(result, data, end)]
    return said.map((event) => ({ ...event, stepIndex }))
  })
  return [{ type: 'test_started', timestamp: run.startedAt, data: {} }, ...steps, ...endOfRun(run, results)]
}

/**
 * Both `complete` and `error` end in a review, and reviewOf keeps them apart by status. An event
 * without an entry here is passed over.
 */
const MISSION_EVENTS: Partial<Record<string, string>> = {
  debug_prompt: 'agent_prompt',
  debug_llm_response: 'agent_llm_response',
  debug_tool_call: 'agent_tool_call',
  debug_tool_result: 'agent_tool_result',
  llm_call: 'agent_llm_call',
  step_started: 'agent_step_started',
  step_completed: 'agent_step_completed',
  reviewing: 'agent_reviewing',
  complete: 'agent_review',
  error: 'agent_review',
}

/**
 * Without a status in the run the name of the event takes its place, so a bare `error` gives a
 * review with status `error` and 0 steps executed. A textual `review` goes before a textual
 * `summary`; if neither is text, the key `summary` is missing.
 */
function reviewOf(event: string, data: Fields): Fields {
  const run = isRecord(data['run']) ? data['run'] : {}
  const { status, review, summary, steps, plan } = run
  return {
    status: typeof status === 'string' ? status : event,
    ...(typeof review === 'string' ? { summary: review } : typeof summary === 'string' && { summary }),
    stepsExecuted: Array.isArray(steps) ? steps.length : 0,
    plan,
    steps,
    review,
    totalUsage: data['totalUsage'],
  }
}

/** What an agent is doing for a step that has left no result yet. */
export function missionProgressToAgentEvents(
  { startedAt }: Pick<PipelineRun, 'startedAt'>,
  stepIndex: number,
  progress: readonly MissionEvent[] = [],
): PipelineTestEvent[] {
  // Comes first even when there is no progress, so the step shows as executing before its agent
  // has said anything.
  const begun = { type: 'pipeline_step_executing', timestamp: progress[0]?.createdAt ?? startedAt, stepIndex, data: {} }
  const events = progress.flatMap(({ event, data, createdAt }, place) => {
    const type = MISSION_EVENTS[event]
    if (!type) return []
    const said = (data as Fields | undefined) ?? {}
    return [
      {
        type,
        // An older cloud doesn't say when: then their order is all there is to tell.
        timestamp: (createdAt as string | undefined) ?? offsetTimestamp(startedAt, place + 1),
        stepIndex,
        data: type === 'agent_review' ? reviewOf(event, said) : said,
      },
    ]
  })
  return [begun, ...events]
}
