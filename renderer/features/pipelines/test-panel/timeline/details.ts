/*
 * Decides whether a test event holds more than its line shows. The event's type picks a rule from
 * a table, the rule looks at the payload, and a type without a rule falls back on whether the
 * payload holds anything. A tool's result is unwrapped first, so both of its shapes meet the same
 * rule.
 */
import { isRecord, testEventPayload, type Fields, type PipelineTestEvent } from '../../test-run/events.ts'

/** Whether a value says anything. */
export const hasContent = (value: unknown) =>
  value !== null && value !== undefined && (typeof value !== 'object' || Object.keys(value).length > 0)

/**
 * Goes by truthiness, unlike hasContent: 0 and '' count as missing, an empty object as present.
 */
const someOf =
  (...fields: string[]) =>
  (payload: Fields) =>
    fields.some((field) => Boolean(payload[field]))
const always = () => true

/** What the tool answered: older runs have it bare. */
export const toolResultOf = (payload: Fields) => payload['result'] ?? payload

const DETAILS: Partial<Record<string, (payload: Fields) => boolean>> = {
  test_started: someOf('testInput'),
  test_completed: always,
  test_waiting_input: always,
  test_failed: always,
  pipeline_step_failed: always,
  pipeline_step_waiting_input: always,
  pipeline_step_skipped: always,
  condition_evaluated: always,
  agent_prompt: always,
  agent_review: always,
  approval_requested: always,
  approval_received: always,
  approval_auto: always,
  loop_iteration: ({ maxIterations }) => Number(maxIterations) > 0,
  agent_planning: someOf('plan'),
  pipeline_step_executing: ({ incomingMode, incomingEdges }) =>
    Boolean(incomingMode) || (Array.isArray(incomingEdges) && incomingEdges.length > 0),
  // A duration of 0 counts too, hence the comparison with undefined.
  pipeline_step_completed: ({ durationMs, data }) => durationMs !== undefined || data !== undefined,
  agent_llm_response: someOf('phase', 'model', 'text', 'response', 'tokens'),
  agent_llm_call: someOf('phase', 'model', 'text', 'response', 'tokens'),
  agent_step_started: someOf('toolId', 'reasonSummary', 'decisionNote'),
  agent_step_completed: ({ error, output }) => Boolean(error) || hasContent(output),
  agent_tool_call: ({ args, result }) =>
    (isRecord(args) && hasContent(args)) ||
    (isRecord(result) && (Boolean(result['error']) || hasContent(result['data']))),
  agent_tool_result(payload) {
    const result = toolResultOf(payload)
    // Without data the answer itself is looked at: { ok: true } has details, { data: {} } has
    // none.
    return isRecord(result) ? Boolean(result['error']) || hasContent(result['data'] ?? result) : hasContent(result)
  },
}

/** Whether there is more to an event than its line. */
export function hasEventDetails(event: PipelineTestEvent): boolean {
  const payload = testEventPayload(event)
  // Only own keys count: a type called 'constructor' would otherwise find a function that every
  // object inherits, and call it as a rule.
  const known = Object.hasOwn(DETAILS, event.type) ? DETAILS[event.type] : undefined
  return (known ?? hasContent)(payload)
}
