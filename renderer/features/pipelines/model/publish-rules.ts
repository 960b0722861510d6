/*
 * Finds what keeps a workflow from being published and names the field and the message for each
 * lack. Every step is checked for a label and then handed to the rules for its kind, some of which
 * pass it on to a function of their own. A rule yields either a lack or false, and
 * collectPublishIssues drops the false ones and adds the step's index. Nothing is changed or
 * thrown, so the rules can run on half-finished steps.
 */
import type { ActionStep, AgentExecutionStep, NotificationStep, PipelineStep } from '../../../api/pipeline-steps.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { Steps } from './links.ts'

type Lack = readonly [field: string, key: TextKey]
/**
 * Missing, empty and whitespace-only text are all the same here.
 */
const isBlank = (text: string | undefined) => !text?.trim()

/** Who runs the step. One that doesn't say it needs a fixed agent. */
export function effectiveAgentMode({ agentMode }: AgentExecutionStep) {
  // Both words mean the assigned agent, so such a step needs no agentId.
  if (agentMode === 'card_assignee' || agentMode === 'contextual_auto') return 'assigned_agent'
  // A mode that is absent or not in this list ends up as 'explicit', which makes agentId required.
  const known = (['assigned_agent', 'trigger_actor', 'context_input'] as const).find((mode) => mode === agentMode)
  return known ?? 'explicit'
}

function lacksOfNotification(step: NotificationStep): (Lack | false)[] {
  const { channels = [], xMode, xScheduleAt } = step
  // The mode and time count only while the channel is chosen, so leftovers from a removed channel
  // don't block publishing.
  const isScheduled = channels.includes('x') && xMode === 'schedule'
  // A time with a placeholder can't be parsed until it is filled in, so 'after {{inputs.day}}'
  // passes, while 'soon' gives NaN and is reported.
  const isReadable = /\{\{[^}]+\}\}/.test(xScheduleAt ?? '') || !Number.isNaN(Date.parse(xScheduleAt ?? ''))
  return [
    !channels.length && ['channels', 'pipelines.publishRules.channels'],
    channels.includes('chat') &&
      isBlank(step.chatConversationId) && ['chatConversationId', 'pipelines.publishRules.chatChannel'],
    isScheduled && isBlank(xScheduleAt) && ['xScheduleAt', 'pipelines.publishRules.xScheduleAt'],
    isScheduled && !isBlank(xScheduleAt) && !isReadable && ['xScheduleAt', 'pipelines.publishRules.xScheduleAtInvalid'],
  ]
}

const FIELDS = ['title', 'description', 'priority', 'startDate', 'dueDate', 'status'] as const

function lackOfAction(step: ActionStep): Lack | false {
  switch (step.actionType) {
    case 'move_card':
      // A known intent or a column name is enough, and the lack is reported only when both are
      // missing.
      return (
        !['todo', 'in_progress', 'done'].includes(step.targetColumnIntent ?? '') &&
        isBlank(step.targetColumnName) && ['targetColumn', 'pipelines.publishRules.moveTarget']
      )
    case 'add_card_comment':
      return isBlank(step.commentTemplate) && ['commentTemplate', 'pipelines.publishRules.comment']
    case 'update_card_fields':
      // An empty string counts as an update because it empties the field. Only when all the listed
      // fields are undefined is there nothing to do.
      return (
        !FIELDS.some((field) => step.fieldUpdates?.[field] !== undefined) && [
          'fieldUpdates',
          'pipelines.publishRules.fieldUpdates',
        ]
      )
    case 'assign_card':
      // Clearing needs no people. Otherwise either chosen users or an email template will do.
      return (
        step.assignmentMode !== 'clear' &&
        !step.assigneeUserIds?.length &&
        isBlank(step.assigneeEmailsTemplate) && ['assignees', 'pipelines.publishRules.assignees']
      )
    case 'add_label':
    case 'remove_label':
      return isBlank(step.labelName) && ['labelName', 'pipelines.publishRules.labelName']
    case 'create_checklist_item':
      return isBlank(step.checklistItemTitle) && ['checklistItemTitle', 'pipelines.publishRules.checklistTitle']
    case 'create_subtask':
      return isBlank(step.subtaskTitle) && ['subtaskTitle', 'pipelines.publishRules.subtaskTitle']
    case 'create_card':
      return isBlank(step.cardTitle) && ['cardTitle', 'pipelines.publishRules.cardTitle']
    case undefined:
      return false
  }
}

function lacksOf(step: PipelineStep): (Lack | false)[] {
  switch (step.type) {
    case 'agent_execution':
      return [
        effectiveAgentMode(step) === 'explicit' && isBlank(step.agentId) && ['agentId', 'pipelines.publishRules.agent'],
        isBlank(step.objective) && ['objective', 'pipelines.publishRules.objective'],
      ]
    case 'approval_gate':
      return [!step.approverIds?.length && ['approverIds', 'pipelines.publishRules.approvers']]
    case 'notification':
      return lacksOfNotification(step)
    case 'action':
      return [lackOfAction(step)]
    case 'loop': {
      // A loop that doesn't say its rounds counts as 0 and is reported. Whole numbers from 1 to 50
      // pass, so 2.5 fails and 50 is fine.
      const rounds = step.maxIterations ?? 0
      const isCount = Number.isInteger(rounds) && rounds >= 1 && rounds <= 50
      return [!isCount && ['maxIterations', 'pipelines.publishRules.maxIterations']]
    }
    // Conditions and kinds unknown to this code have no rules beyond the label.
    default:
      return []
  }
}

/** What a workflow still lacks before it can be published. */
export const collectPublishIssues = (steps: Steps) =>
  steps.flatMap((step, stepIndex) =>
    [isBlank(step.label) && (['label', 'pipelines.publishRules.label'] as const), ...lacksOf(step)].flatMap((lack) =>
      lack ? [{ stepIndex, field: lack[0], key: lack[1] }] : [],
    ),
  )
