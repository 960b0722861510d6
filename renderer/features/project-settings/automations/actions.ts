import { Archive, CircleDot, Columns3, Flag, UserPlus } from 'lucide-react'

/** What a rule can do, in the order in which it is offered. */
export const AUTOMATION_ACTION_TYPES = [
  { type: 'move_card', label: 'automation.action.moveCard', Icon: Columns3 },
  { type: 'set_status', label: 'automation.action.setStatus', Icon: CircleDot },
  { type: 'set_priority', label: 'automation.action.setPriority', Icon: Flag },
  { type: 'assign_user', label: 'automation.action.assignUser', Icon: UserPlus },
  { type: 'archive_card', label: 'automation.action.archiveCard', Icon: Archive },
] as const
