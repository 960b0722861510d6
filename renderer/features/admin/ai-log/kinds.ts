/*
 * Holds what the log and its entries share about kinds and ends: the order of the filter buttons
 * with their counters, the statuses that get a warning badge, and the title of an entry.
 */
import { BrainCircuit, MessageSquareReply, Target, Wrench, type LucideIcon } from 'lucide-react'
import type { AdminAiActivityItem, AdminAiActivityPage, AiActivityKind } from '../../../api/admin-records.ts'
import { text } from '../../../core/i18n.ts'
import { aiPurposeLabel } from '../../../ui/format/ai-purpose.ts'

export const AI_ACTIVITY_KINDS: readonly [
  kind: AiActivityKind,
  counter: keyof AdminAiActivityPage['summary'],
  icon: LucideIcon,
][] = [
  ['call', 'calls', BrainCircuit],
  ['tool', 'tools', Wrench],
  ['mission', 'missions', Target],
  ['reply', 'replies', MessageSquareReply],
]

/** Ways to end that somebody should look at. */
export const AI_ACTIVITY_ISSUE_STATUSES: ReadonlySet<string> = new Set([
  'failed',
  'validation_error',
  'policy_denied',
  'execution_error',
  'partial',
  'blocked',
  'needs_input',
  'impossible',
])

/**
 * The label of a call is a purpose that has to be put into words; other labels are shown as they
 * are, and an empty one gives way to a general title.
 */
export const titleOfActivity = ({ kind, label }: AdminAiActivityItem) =>
  kind === 'call' ? aiPurposeLabel(label) : label || text('admin.aiActivity.untitledMission')
