/*
 * Holds the choices of the rule form and turns them into what is sent. The draft keeps a value for
 * each action at once, so settled must come first to replace ids that no longer exist, and ruleOf
 * then picks what the chosen action needs. Both are pure functions and leave the draft they are
 * given unchanged.
 */
import type { CardPriority, CardStatus } from '../../../api/cards.ts'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import type { AutomationTrigger, ProjectAutomation } from '../../../api/project-settings.ts'
import type { ProjectMember } from '../../../api/projects.ts'

/** What somebody has chosen in the form; what is gone since counts as not chosen. */
export interface RuleDraft {
  trigger: AutomationTrigger
  /**
   * Empty means any column, which is a valid choice here, unlike an empty columnId.
   */
  toColumnId: string
  action: ProjectAutomation['action']['type']
  columnId: string
  priority: CardPriority
  userId: string
  status: CardStatus
}

export const FIRST_DRAFT: RuleDraft = {
  trigger: 'task_moved',
  toColumnId: '',
  action: 'move_card',
  columnId: '',
  priority: 'high',
  userId: '',
  status: 'done',
}

interface Known {
  columns: readonly ScopeColumn[]
  members: readonly ProjectMember[]
}

/** The draft with choices that exist. */
export function settled(draft: RuleDraft, { columns, members }: Known): RuleDraft {
  const isColumn = (id: string) => columns.some((column) => column.id === id)
  // If this is false, the first member takes the place of the chosen one, or the empty string when
  // there are no members.
  const isMember = members.some(({ userId }) => userId === draft.userId)
  return {
    ...draft,
    toColumnId: isColumn(draft.toColumnId) ? draft.toColumnId : '',
    columnId: isColumn(draft.columnId) ? draft.columnId : (columns[0]?.id ?? ''),
    userId: isMember ? draft.userId : (members[0]?.userId ?? ''),
  }
}

/**
 * Copies only the field that belongs to the action: a draft with columnId c1 and action set_status
 * yields just type and status.
 */
const actionOf = ({ action: type, columnId, priority, userId, status }: RuleDraft): ProjectAutomation['action'] => {
  switch (type) {
    case 'move_card':
      return { type, columnId }
    case 'set_status':
      return { type, status }
    case 'set_priority':
      return { type, priority }
    case 'assign_user':
      return { type, userId }
    case 'archive_card':
      return { type }
  }
}

/** What the cloud gets, or null while something is missing. */
export function ruleOf(name: string, draft: RuleDraft) {
  const action = actionOf(draft)
  // Only columnId and userId can be empty after settling, so the other actions count as whole.
  const isWhole = action.type === 'move_card' ? action.columnId : action.type === 'assign_user' ? action.userId : true
  if (!name.trim() || !isWhole) return null
  // A column chosen for task_moved stays in the draft when the trigger changes, and is left out of
  // the rule here.
  const condition = draft.trigger === 'task_moved' && draft.toColumnId ? { toColumnId: draft.toColumnId } : {}
  return { name: name.trim(), trigger: draft.trigger, condition, action }
}
