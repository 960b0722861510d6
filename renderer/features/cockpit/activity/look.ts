import {
  Bot,
  CircleDot,
  Inbox,
  Link2,
  ListTodo,
  Scale,
  Target,
  UserMinus,
  UserPlus,
  type LucideIcon,
} from 'lucide-react'
import type { Hue } from '../../../ui/format/hues.ts'

/** The first whose beginning fits. */
const LOOKS: readonly [start: string, icon: LucideIcon, hue: Hue][] = [
  ['mission_created', Target, 'blue'],
  ['mission_status_changed', Target, 'amber'],
  ['mission_blocked', Target, 'rose'],
  ['assignee_added', UserPlus, 'blue'],
  ['assignee_removed', UserMinus, 'slate'],
  ['todo', ListTodo, 'emerald'],
  ['decision', Scale, 'violet'],
  ['proposal', Inbox, 'amber'],
  ['dependency', Link2, 'blue'],
  ['standing_order', Link2, 'blue'],
  ['agent', Bot, 'blue'],
  ['priority', Target, 'emerald'],
]

/** What marks an event, wherever it shows. */
export function eventIconStyle(eventType: string) {
  // A type that fits no entry, or a missing one, gets a slate dot, so callers always have
  // something to draw.
  const [, Icon, hue] = LOOKS.find(([start]) => eventType?.startsWith(start)) ?? ['', CircleDot, 'slate' as const]
  return { Icon, hue }
}
