/*
 * Picks the view for one event of a test run by looking up its type in a table, and hands it the
 * event's payload. A type without an entry goes to a general preview with the JSON below it, which
 * draws nothing for an empty payload. The views in the table take the same props, so supporting
 * another type means adding one entry.
 */
import type { ReactNode } from 'react'
import { testEventPayload, type Fields, type PipelineTestEvent } from '../test-run/events.ts'
import { AgentReviewView } from './AgentReviewView.tsx'
import { ConditionEvaluationCard } from './ConditionEvaluationCard.tsx'
import { DataPreview } from './DataPreview.tsx'
import { AgentPlanning, AgentStepCompleted, AgentStepStarted, ModelCall, ToolResult } from './event-details/agent.tsx'
import {
  LoopIteration,
  StepCompleted,
  StepExecuting,
  StepFailed,
  StepSkipped,
  StepWaiting,
} from './event-details/step.tsx'
import { TestCompleted, TestFailed, TestStarted, TestWaiting } from './event-details/test.tsx'
import { JsonDisclosure } from './JsonDisclosure.tsx'
import { textOf } from '../test-run/payload.ts'
import { PromptTraceCard } from './PromptTraceCard.tsx'
import { ToolCallEvent } from './ToolCallCard.tsx'
import { TraceBlock } from './TraceBlock.tsx'

type Detail = (props: { payload: Fields }) => ReactNode

/**
 * Takes content first, then systemPrompt, then the payload as a whole. Only null and undefined are
 * passed over, so an empty content is still chosen.
 */
const Prompt: Detail = ({ payload }) => (
  <PromptTraceCard label="" content={textOf(payload['content'] ?? payload['systemPrompt'] ?? payload)} />
)
const AgentReviewEvent: Detail = ({ payload }) => <AgentReviewView data={payload} />
const Condition: Detail = ({ payload }) => <ConditionEvaluationCard evaluation={payload} />

/** Of what a newer cloud says too. */
const Anything: Detail = ({ payload }) =>
  Object.keys(payload).length > 0 && (
    <TraceBlock>
      <DataPreview data={payload} />
      <JsonDisclosure label="JSON" data={payload} />
    </TraceBlock>
  )

/**
 * Keys are the event types as they arrive. Partial makes a lookup possibly undefined, which is why
 * the result is checked before it is rendered.
 */
const DETAILS: Partial<Record<string, Detail>> = {
  agent_llm_call: ModelCall,
  agent_llm_response: ModelCall,
  agent_planning: AgentPlanning,
  agent_prompt: Prompt,
  agent_review: AgentReviewEvent,
  agent_step_completed: AgentStepCompleted,
  agent_step_started: AgentStepStarted,
  agent_tool_call: ToolCallEvent,
  agent_tool_result: ToolResult,
  condition_evaluated: Condition,
  loop_iteration: LoopIteration,
  pipeline_step_completed: StepCompleted,
  pipeline_step_executing: StepExecuting,
  pipeline_step_failed: StepFailed,
  pipeline_step_skipped: StepSkipped,
  pipeline_step_waiting_input: StepWaiting,
  test_completed: TestCompleted,
  test_failed: TestFailed,
  test_started: TestStarted,
  test_waiting_input: TestWaiting,
}

/** What stands behind one event of a run. */
export function TestEventDetail({ event }: { event: PipelineTestEvent }) {
  const payload = testEventPayload(event)
  // Looking at own keys only sends a type such as 'constructor' to the general view instead of
  // finding an inherited member of the table.
  const Shown = Object.hasOwn(DETAILS, event.type) ? DETAILS[event.type] : Anything
  return Shown && <Shown payload={payload} />
}
