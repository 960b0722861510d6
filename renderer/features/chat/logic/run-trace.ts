/*
 * Reads the record of an agent's run out of untyped message metadata and picks a label for its
 * status. The run must have an id, a status and a valid step limit, or nothing is returned; broken
 * steps are dropped one by one without losing the rest.
 */
import type { TextKey } from '../../../core/texts.ts'
import { fieldsIn, textIn } from './open-object.ts'

interface RunStep {
  number: number
  toolId: string
  success: boolean
  reason?: string | undefined
  error?: string | undefined
}

/** What an agent did before it answered. */
export interface ChatAgentRunTrace {
  runId: string
  status: string
  maxSteps: number
  steps: RunStep[]
}

/**
 * The finite check keeps out NaN and Infinity; fractions pass.
 */
const isCount = (value: unknown, least: number): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value >= least

/**
 * Gives a list of one or none so that flatMap can drop unreadable steps. Stored numbers start at 0
 * and shown ones at 1, so 0 becomes 1.
 */
function readStep(value: unknown): RunStep[] {
  const { number, success, ...step } = fieldsIn(value)
  const toolId = textIn(step['toolId'])
  if (!isCount(number, 0) || !toolId || typeof success !== 'boolean') return []
  return [{ number: number + 1, toolId, success, reason: textIn(step['reason']), error: textIn(step['error']) }]
}

/**
 * These statuses are worth showing even when no step could be read.
 */
const HAS_NEWS = ['failed', 'budget_exhausted', 'awaiting_approval']

/** The run behind a message, if there is something to tell of it. */
export function readRunTrace(metadata: unknown): ChatAgentRunTrace | undefined {
  const run = fieldsIn(fieldsIn(metadata)['agentRun'])
  const [runId, status, maxSteps] = [textIn(run['runId']), textIn(run['status']), run['maxSteps']]
  if (!runId || !status || !isCount(maxSteps, 1)) return undefined
  const steps = Array.isArray(run['steps']) ? run['steps'].flatMap(readStep) : []
  return steps.length || HAS_NEWS.includes(status) ? { runId, status, maxSteps, steps } : undefined
}

/**
 * Any status not named here gets the failed label, including ones this code does not know.
 */
export const agentRunStatusLabel = (status: string): TextKey =>
  status === 'completed'
    ? 'appChat.executionTraceCompleted'
    : status === 'awaiting_approval'
      ? 'appChat.executionTraceAwaitingApproval'
      : status === 'budget_exhausted'
        ? 'appChat.executionTraceStopped'
        : 'appChat.executionTraceFailed'
