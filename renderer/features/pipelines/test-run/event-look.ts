/*
 * Gives a test event its words, its icon and its hue. Both exported functions go through lookOf,
 * which picks an entry from one table by the event's type, or a separate one for a test that was
 * stopped. The label then prefers what the payload itself says and falls back on the entry's
 * translated text. A type missing from the table still gets a label and a neutral icon.
 */
import {
  Ban,
  Bell,
  Bot,
  Check,
  CircleDot,
  CircleX,
  ClipboardList,
  Clock,
  LoaderCircle,
  MessageSquareText,
  MessageSquareShare,
  Play,
  Repeat,
  SearchCheck,
  SkipForward,
  Sparkles,
  Split,
  UserRoundCheck,
  Wrench,
  Zap,
  type LucideIcon,
} from 'lucide-react'
import type { Translate } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import type { Hue } from '../../../ui/format/hues.ts'
import { reasonOf, wasStopped } from '../runs/reasons.ts'
import { phaseName } from './payload.ts'
import { testEventPayload, type PipelineTestEvent } from './events.ts'

interface EventLook {
  /** Where the event itself says nothing better. */
  label: TextKey
  /** Where the event says it in words of its own. */
  field?: string
  icon: LucideIcon
  hue: Hue
}

/**
 * Keyed by event type. The label of approval_received speaks of an approval: testEventLabel
 * answers for a rejection before it gets there, while icon and hue stay the same for both.
 */
const LOOKS: Partial<Record<string, EventLook>> = {
  test_started: { label: 'pipelines.testRun.eventStarted', icon: Play, hue: 'blue' },
  pipeline_step_executing: {
    label: 'pipelines.testRun.eventStarted',
    field: 'description',
    icon: Play,
    hue: 'blue',
  },
  pipeline_step_completed: {
    label: 'pipelines.testRun.completed',
    field: 'description',
    icon: Check,
    hue: 'emerald',
  },
  pipeline_step_failed: { label: 'pipelines.testRun.statusFailed', field: 'description', icon: CircleX, hue: 'rose' },
  pipeline_step_waiting_input: { label: 'pipelines.testRun.waitingInput', field: 'reason', icon: Clock, hue: 'amber' },
  pipeline_step_skipped: { label: 'pipelines.testRun.skipped', icon: SkipForward, hue: 'slate' },
  condition_evaluated: { label: 'pipelines.testRun.eventCondition', icon: Split, hue: 'violet' },
  loop_iteration: { label: 'pipelines.testRun.eventLoop', icon: Repeat, hue: 'cyan' },
  approval_requested: { label: 'pipelines.testRun.eventApprovalRequested', icon: Clock, hue: 'amber' },
  approval_received: { label: 'pipelines.testRun.eventApprovalApproved', icon: UserRoundCheck, hue: 'amber' },
  approval_auto: { label: 'pipelines.testRun.eventApproval', icon: UserRoundCheck, hue: 'amber' },
  notification_preview: { label: 'pipelines.testRun.eventNotification', icon: Bell, hue: 'emerald' },
  action_preview: { label: 'pipelines.testRun.eventAction', icon: Zap, hue: 'indigo' },
  agent_prompt: { label: 'pipelines.testRun.eventPromptSent', icon: MessageSquareShare, hue: 'violet' },
  agent_llm_call: { label: 'pipelines.testRun.llmCall', icon: Sparkles, hue: 'sky' },
  agent_llm_response: { label: 'pipelines.testRun.eventLlmResponse', icon: MessageSquareText, hue: 'sky' },
  agent_tool_call: { label: 'pipelines.testRun.eventToolCall', field: 'toolName', icon: Wrench, hue: 'amber' },
  agent_tool_result: { label: 'pipelines.testRun.eventToolResult', field: 'toolName', icon: Wrench, hue: 'amber' },
  agent_planning: { label: 'pipelines.testRun.eventAgentPlanning', icon: ClipboardList, hue: 'amber' },
  agent_step_started: { label: 'pipelines.testRun.agentStepStarted', field: 'toolId', icon: Bot, hue: 'teal' },
  agent_step_completed: { label: 'pipelines.testRun.agentStepCompleted', icon: Check, hue: 'teal' },
  agent_reviewing: { label: 'pipelines.testRun.agentReviewing', icon: SearchCheck, hue: 'indigo' },
  agent_review: { label: 'pipelines.testRun.reviewPhase', icon: SearchCheck, hue: 'indigo' },
  test_completed: { label: 'pipelines.testRun.completed', icon: Check, hue: 'emerald' },
  test_failed: { label: 'pipelines.testRun.statusFailed', icon: CircleX, hue: 'rose' },
  test_waiting_input: { label: 'pipelines.testRun.waitingInput', icon: Clock, hue: 'amber' },
}

/**
 * Takes the place of the test_failed entry. It names no field, so the translated label is what
 * shows.
 */
const STOPPED: EventLook = { label: 'pipelines.testRun.statusCancelled', icon: Ban, hue: 'slate' }

/**
 * Undefined for a type without an entry: both callers bring their own fallback. Only own keys
 * count, so a type called 'toString' does not fetch an inherited function.
 */
function lookOf(event: PipelineTestEvent) {
  // A stopped test also comes as test_failed and is told apart by its reason, so this has to be
  // asked before the table.
  if (event.type === 'test_failed' && wasStopped(testEventPayload(event)['reason'])) return STOPPED
  return Object.hasOwn(LOOKS, event.type) ? LOOKS[event.type] : undefined
}
/**
 * Blank text counts as nothing said: '  ' gives undefined, while ' a ' comes back untrimmed.
 */
const said = (value: unknown) => (typeof value === 'string' && value.trim() ? value : undefined)

/** Also of an event that only a newer cloud knows. */
export function testEventLabel(event: PipelineTestEvent, t: Translate): string {
  const payload = testEventPayload(event)
  const look = lookOf(event)
  // An unknown type goes by its description, else its message, else the bare type name.
  if (!look) return said(payload['description']) ?? said(payload['message']) ?? event.type
  // This text is given the phase, which the plain t(look.label) at the end would not pass on.
  if (event.type === 'agent_llm_call')
    return t('pipelines.testRun.llmCall', { phase: phaseName(payload['phase']) || 'LLM' })
  if (event.type === 'approval_received' && payload['decision'] === 'rejected')
    return t('pipelines.testRun.eventApprovalRejected')
  // A reason goes through reasonOf, with the label's key beside it, and is not shown by the lines
  // below.
  if (look.field === 'reason') return reasonOf(payload['reason'], look.label)
  const words = look.field && said(payload[look.field])
  // A tool's name or id is turned into a display name; a description is shown as it stands.
  if (words && (look.field === 'toolName' || look.field === 'toolId')) return getToolDisplayName(words)
  return words || t(look.label)
}

export function testEventIcon(event: PipelineTestEvent, isStepRunning = false): Pick<EventLook, 'icon' | 'hue'> {
  // While its step runs, the event trades the play icon for the loader; its label does not depend
  // on this.
  if (event.type === 'pipeline_step_executing' && isStepRunning) return { icon: LoaderCircle, hue: 'blue' }
  return lookOf(event) ?? { icon: CircleDot, hue: 'slate' }
}
