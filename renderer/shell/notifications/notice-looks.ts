/*
 * Picks the icon and colours for a notice. Most types are looked up in a fixed table, with a grey
 * envelope for a type that has no entry; pipeline notices keep one icon and take their colour from
 * the severity in their meta.
 */
import {
  Archive,
  ArrowRightLeft,
  CircleCheck,
  CirclePlus,
  Mail,
  MessageCircle,
  Sparkles,
  Trash2,
  TriangleAlert,
  UserMinus,
  UserRound,
  type LucideIcon,
} from 'lucide-react'
import type { UserNotification } from '../../api/notifications.ts'

export interface NoticeLook {
  Icon: LucideIcon
  /** The colours of the icon and of the ground below it. */
  tint: string
}

/**
 * The class names are written out whole because Tailwind generates styles only for names it finds
 * complete in the source; putting them together from a colour name would leave them without
 * styles.
 */
const TINTS = {
  amber: 'bg-amber/12 text-amber',
  blue: 'bg-blue/12 text-blue',
  cyan: 'bg-cyan/12 text-cyan',
  emerald: 'bg-emerald/12 text-emerald',
  indigo: 'bg-indigo/12 text-indigo',
  pink: 'bg-pink/12 text-pink',
  rose: 'bg-rose/12 text-rose',
  slate: 'bg-slate/12 text-slate',
  violet: 'bg-violet/12 text-violet',
  lightViolet: 'bg-violet/12 text-ai-text',
}
/**
 * The tint is typed by the keys of TINTS, so a misspelt colour fails the type check.
 */
const look = (Icon: LucideIcon, tint: keyof typeof TINTS): NoticeLook => ({ Icon, tint: TINTS[tint] })

const LOOKS: Record<string, NoticeLook> = {
  comment_added: look(MessageCircle, 'blue'),
  task_created: look(CirclePlus, 'emerald'),
  task_moved: look(ArrowRightLeft, 'amber'),
  task_archived: look(Archive, 'slate'),
  task_deleted: look(Trash2, 'rose'),
  task_assigned: look(UserRound, 'violet'),
  task_assignments_updated: look(UserRound, 'violet'),
  task_attention_created: look(TriangleAlert, 'amber'),
  task_attention_resolved: look(CircleCheck, 'emerald'),
  task_attention_dismissed: look(Archive, 'slate'),
  member_added: look(UserRound, 'indigo'),
  member_removed: look(UserMinus, 'slate'),
  mission_delivery: look(CircleCheck, 'emerald'),
  mail_ai_notification: look(Sparkles, 'lightViolet'),
  chat_mention: look(MessageCircle, 'violet'),
  chat_dm: look(MessageCircle, 'blue'),
  chat_reply: look(MessageCircle, 'pink'),
  chat_pipeline_message: look(Sparkles, 'cyan'),
}
const OTHER = look(Mail, 'slate')

/**
 * Keys must match exactly, including case.
 */
const SEVERITY_TINTS: Record<string, keyof typeof TINTS> = {
  success: 'emerald',
  warning: 'amber',
  danger: 'rose',
  critical: 'rose',
}

/**
 * A severity of "warning" gives amber sparkles. Missing meta becomes the text "undefined", which
 * has no entry, so the tint is cyan.
 */
export const noticeLook = ({ type, meta }: UserNotification) =>
  type === 'pipeline_notification'
    ? look(Sparkles, SEVERITY_TINTS[String(meta?.['severity'])] ?? 'cyan')
    : (LOOKS[type] ?? OTHER)
