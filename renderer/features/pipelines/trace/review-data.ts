import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { isRecord, testEventPayload, type Fields, type PipelineTestEvent } from '../test-run/events.ts'

const AI_REVIEW_CONTEXT_EVENT_TYPES = new Set([
  'pipeline_step_completed',
  'pipeline_step_failed',
  'pipeline_step_waiting_input',
  'pipeline_step_skipped',
  'agent_tool_call',
  'agent_review',
  'condition_evaluated',
  'loop_iteration',
  'notification_preview',
  'action_preview',
  'test_completed',
  'test_waiting_input',
  'test_failed',
])

/** What an AI has to know of a run to review it: what came of its steps, without every word in between. */
export const buildTestReviewContext = (events: readonly PipelineTestEvent[]) =>
  events
    .filter(({ type }) => AI_REVIEW_CONTEXT_EVENT_TYPES.has(type))
    .map((event) => ({ type: event.type, stepIndex: event.stepIndex, ...testEventPayload(event) }))

export const reviewStepsOf = (steps: readonly PipelineStep[]) =>
  steps.map(({ label = '', type }, index) => ({ index, label, type }))

const SUMMARY_FIELDS = ['objectiveMet', 'resolutionStatus', 'openQuestions', 'signals', 'actionsPerformed']

function asReview(value: unknown): Fields | undefined {
  if (!isRecord(value)) return undefined
  if (isRecord(value['review'])) return value['review']
  return SUMMARY_FIELDS.some((name) => name in value) ? value : undefined
}

/** What the agent of a step says of its own work, where the step stopped to ask something. */
export const findReviewSummary = (data: unknown): Fields | undefined =>
  isRecord(data) ? (asReview(data['summary']) ?? asReview(data['review'])) : undefined
