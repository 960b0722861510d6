import {
  CircleAlert,
  CircleCheck,
  CircleDashed,
  FileText,
  MessageCircleQuestion,
  Sparkles,
  Undo2,
  type LucideIcon,
} from 'lucide-react'
import type { DelegationKind } from '../../../api/delegation.ts'
import { textFor } from '../../../core/i18n.ts'

interface Look {
  Icon: LucideIcon
  tint: string
}

const OTHER: Look = { Icon: MessageCircleQuestion, tint: 'bg-blue/12 text-blue' }
const OFFER: Look = { Icon: Sparkles, tint: 'bg-violet/12 text-violet' }
const LOOKS: Partial<Record<DelegationKind, Look>> = {
  blocker: { Icon: CircleAlert, tint: 'bg-error/12 text-error' },
  proposal: OFFER,
  pipeline_approval: OFFER,
  document_review: { Icon: FileText, tint: 'bg-cyan/12 text-cyan' },
}
export const lookOf = (kind: DelegationKind) => LOOKS[kind] ?? OTHER

/**
 * What the cloud's words mean; a newer cloud may have some that this version doesn't know, which stay as they are. Of one
 * that is missing nothing is said.
 */
export const nameOf = (what: 'kind' | 'state' | 'feedback', word: string | null | undefined) =>
  word ? textFor(`delegation.${what}.${word}`, word.replaceAll('_', ' ')) : ''

const STATES: Record<string, { Icon: LucideIcon; tone: string; ground: string }> = {
  pending: { Icon: CircleDashed, tone: 'text-warning', ground: 'bg-warning/12' },
  approved: { Icon: CircleCheck, tone: 'text-success', ground: 'bg-success/12' },
  changes_requested: { Icon: Undo2, tone: 'text-violet', ground: 'bg-violet/12' },
}
export const lookOfState = (state: string) =>
  Object.hasOwn(STATES, state) ? STATES[state]! : { Icon: CircleDashed, tone: 'text-muted', ground: 'bg-hover' }
