/*
 * Condenses the events of a test run into what each step came to, and words the outcome of gates,
 * deliveries and actions. summarizeSteps goes through the events once, in the order given, and
 * keeps one mutable summary per step index, so later events overwrite or clear what earlier ones
 * set. It asks gateOutcomeOf about each event that belongs to a step. The remaining functions turn
 * payload fields of uncertain shape into display text, falling back step by step when a field is
 * missing or blank.
 */
import { text, textFor, type Translate } from '../../../core/i18n.ts'
import { MOVE_CARD_INTENTS, updatedFieldNames } from '../catalogue/actions.ts'
import { reasonOf } from '../runs/reasons.ts'
import { isRecord, testEventPayload, type Fields, type PipelineTestEvent } from '../test-run/events.ts'
import { listOf, nonBlankStrings, numberOf, textOf } from '../test-run/payload.ts'

/** How a gate was decided, or that it was not. */
export interface GateOutcome {
  kind: 'waiting' | 'approved' | 'rejected' | 'auto'
  message: string
  /** Until it was approved by itself. */
  seconds: number
}

const GATE_EVENTS = new Set(['approval_requested', 'approval_received', 'approval_auto'])

/**
 * Gives undefined for events that concern no gate, so that callers can pass in events of whatever
 * type.
 */
export function gateOutcomeOf(event: PipelineTestEvent): GateOutcome | undefined {
  if (!GATE_EVENTS.has(event.type)) return undefined
  const { message, decision, afterMs, autoApproved } = testEventPayload(event)
  // Without a usable afterMs this comes to 10 seconds. The lower bound keeps short waits from
  // showing as 0: 400 ms rounds to 0 and becomes 1.
  const seconds = Math.max(1, Math.round((numberOf(afterMs) ?? 10_000) / 1000))
  const common = { message: typeof message === 'string' ? message : '', seconds }
  if (event.type === 'approval_requested') return { kind: 'waiting', ...common }
  // This comes before the look at the event type, so an automatic decision can be a rejection too.
  if (decision === 'rejected') return { kind: 'rejected', ...common }
  // Only an explicit false turns an automatic event into a plain approval; a missing flag still
  // counts as automatic.
  return { kind: event.type === 'approval_auto' && autoApproved !== false ? 'auto' : 'approved', ...common }
}

export const nameOfChannel = (channel: string) =>
  textFor(`pipelines.notifications.${channel === 'in_app' ? 'inApp' : channel}`, channel)

/** Why a message did not reach everybody it was meant for. */
export function deliveryErrorsOf({ deliveryErrors }: Fields): string[] {
  // With both parts present they are joined under a label; otherwise whichever is there stands
  // alone, so a channel without a reason is still named.
  const on = (channel: string, value: string) =>
    channel && value
      ? text('pipelines.testRun.labelled', { label: nameOfChannel(channel), value })
      : value || nameOfChannel(channel)
  const said = (error: unknown) =>
    isRecord(error)
      ? on(textOf(error['channel']), textOf(error['error'] ?? error['message'] ?? error['reason']))
      : textOf(error)
  // Three shapes are accepted: an object keyed by channel, a list of records or strings, and a
  // single value.
  const errors = isRecord(deliveryErrors)
    ? Object.entries(deliveryErrors).map(([channel, error]) => on(channel, said(error)))
    : Array.isArray(deliveryErrors)
      ? deliveryErrors.map(said)
      : [textOf(deliveryErrors)]
  // Blank entries go last, which also turns missing errors into an empty list.
  return errors.filter((error) => error.trim())
}

const ACTION_RESULTS = {
  moved: 'pipelines.testRun.actionMoved',
  already_in_column: 'pipelines.testRun.actionAlreadyInColumn',
  dry_run: 'pipelines.testRun.actionDryRun',
  skipped: 'pipelines.testRun.actionSkipped',
  applied: 'pipelines.testRun.actionApplied',
  no_op: 'pipelines.testRun.actionNoOp',
} as const

/** What came of an action. */
export function actionResultLabel(status: string, t: Translate): string {
  if (!status) return t('pipelines.testRun.actionPreview')
  // Object.hasOwn keeps a status such as "toString" from matching an inherited property. An
  // unknown status is shown as it came.
  return Object.hasOwn(ACTION_RESULTS, status) ? t(ACTION_RESULTS[status as keyof typeof ACTION_RESULTS]) : status
}

const textIn = (fields: Fields, name: string) => (typeof fields[name] === 'string' ? fields[name] : undefined)

/**
 * Addresses say more than a number, so ids are only counted when there are no addresses. With
 * neither, only the "clear" mode has something to tell.
 */
function assigneesOf(action: Fields, t: Translate): string | undefined {
  const emails = nonBlankStrings(action['assigneeEmails'])
  if (emails.length) return emails.join(', ')
  const count = nonBlankStrings(action['resolvedAssigneeUserIds']).length
  if (count) return t('pipelines.actions.summaries.assigneeCount', { count })
  return action['assignmentMode'] === 'clear' ? t('pipelines.actions.assignment.clear') : undefined
}

/**
 * Undefined sends the caller on to the target column. That happens for actions without a case
 * here, and for those whose field is missing.
 */
function ownTargetOf(action: Fields, t: Translate): string | undefined {
  switch (action['actionType']) {
    case 'add_card_comment':
      return textIn(action, 'comment')
    case 'update_card_fields':
      return isRecord(action['fieldUpdates']) ? updatedFieldNames(action['fieldUpdates']) : undefined
    case 'assign_card':
      return assigneesOf(action, t)
    case 'add_label':
    case 'remove_label':
      return textIn(action, 'labelName')
    case 'create_checklist_item':
      return textIn(action, 'checklistItemTitle')
    case 'create_subtask':
      return textIn(action, 'subtaskTitle')
    case 'create_card':
      return textIn(action, 'createdCardTitle') ?? textIn(action, 'cardTitle')
    default:
      return undefined
  }
}

/** What an action was done to, in a line. */
export function actionResultSummary(action: Fields, t: Translate): string | undefined {
  const own = ownTargetOf(action, t)
  // An empty string counts as an answer and stops the search, since the comparison is with
  // undefined alone.
  if (own !== undefined) return own
  // The resolved name goes first. Blank names are dropped, so a column called " " leaves the
  // choice to the intent.
  const [column] = nonBlankStrings([action['targetColumnResolvedName'], action['targetColumnName']])
  const intent = textOf(action['targetColumnIntent'])
  if (column || !Object.hasOwn(MOVE_CARD_INTENTS, intent)) return column
  return t(MOVE_CARD_INTENTS[intent as keyof typeof MOVE_CARD_INTENTS])
}

export interface StepSummary {
  durationMs?: number | undefined
  /** Why it failed or waits, as long as that is so. */
  error?: string | undefined
  /** The first that an answer came from. */
  model?: string
  /**
   * In order of the events. Success stays undefined when the result is no record, which differs
   * from false.
   */
  toolCalls: { name: string; success: unknown }[]
  condition?: Fields
  loop?: Fields
  notification?: Fields
  action?: Fields
  gate?: GateOutcome
}

/**
 * Events whose whole payload is kept, with the field it goes to. A step that sends several of one
 * type keeps the last.
 */
const KEPT: Partial<Record<string, 'condition' | 'loop' | 'notification' | 'action'>> = {
  condition_evaluated: 'condition',
  loop_iteration: 'loop',
  notification_preview: 'notification',
  action_preview: 'action',
}

/** What came of each step, from all that a run has said. */
export function summarizeSteps(events: readonly PipelineTestEvent[]): Map<number, StepSummary> {
  const summaries = new Map<number, StepSummary>()
  for (const event of events) {
    const { stepIndex, type } = event
    // The comparison is with undefined because 0 is the index of the first step.
    if (stepIndex === undefined) continue
    let summary = summaries.get(stepIndex)
    // The summary enters the map before it is filled, so the changes below reach the result
    // without being stored again.
    if (!summary) summaries.set(stepIndex, (summary = { toolCalls: [] }))
    const payload = testEventPayload(event)
    const kept = KEPT[type]
    if (kept) summary[kept] = payload
    const gate = gateOutcomeOf(event)
    // A decision replaces the waiting outcome that its request left here.
    if (gate) summary.gate = gate
    switch (type) {
      case 'pipeline_step_executing':
        // A new attempt clears the old failure, but durationMs stays until the step completes
        // again.
        summary.error = undefined
        break
      case 'pipeline_step_completed':
        summary.durationMs = numberOf(payload['durationMs'])
        summary.error = undefined
        break
      case 'pipeline_step_failed':
        summary.error = reasonOf(payload['error'] ?? payload['reason'])
        break
      case 'pipeline_step_waiting_input':
        summary.error = reasonOf(payload['reason'], 'pipelines.testRun.waitingInput')
        break
      case 'agent_tool_call': {
        const { toolName, result } = payload
        summary.toolCalls.push({
          name: textOf(toolName) || 'unknown',
          success: isRecord(result) ? result['success'] : undefined,
        })
        break
      }
      case 'agent_llm_call':
      case 'agent_llm_response': {
        const model = textOf(payload['model'])
        // The assignment happens only while no model is set, and an event without a model name
        // cannot take that place.
        if (model) summary.model ??= model
        break
      }
      default:
    }
  }
  return summaries
}

export const channelsOf = (value: unknown) => listOf(value).map(textOf).filter(Boolean)
