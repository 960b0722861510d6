/*
 * Turns a stored rule into one readable line and holds the labels and value lists that the form
 * shares. The line is put together from the trigger, an optional column and the action, with ids
 * looked up among the current columns and members. What cannot be found becomes a question mark or
 * the raw stored value, so an unfamiliar rule is still listed.
 */
import type { CardPriority } from '../../../api/cards.ts'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import type { ProjectAutomation } from '../../../api/project-settings.ts'
import type { ProjectMember } from '../../../api/projects.ts'
import type { Translate } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { getPriorityLabel } from '../../../ui/cards/priority.ts'

/**
 * Keyed by plain string because a stored trigger may be absent here; the look-up then gives
 * undefined and the raw trigger is shown.
 */
export const AUTOMATION_TRIGGER_LABELS: Record<string, TextKey> = {
  task_moved: 'automation.trigger.taskMoved',
  task_created: 'automation.trigger.taskCreated',
  checklist_complete: 'automation.trigger.checklistComplete',
  task_status_changed: 'automation.trigger.taskStatusChanged',
  task_assigned: 'automation.trigger.taskAssigned',
  task_added_to_board: 'automation.trigger.taskAddedToBoard',
  due_date_reached: 'automation.trigger.dueDateReached',
}

export const CARD_STATES = [
  { value: 'open', label: 'automation.status.open' },
  { value: 'in_progress', label: 'automation.status.inProgress' },
  { value: 'done', label: 'automation.status.done' },
  { value: 'cancelled', label: 'automation.status.cancelled' },
] as const

/** Rules that older programs wrote name their columns otherwise. */
interface Stored {
  trigger: string
  /**
   * Both names mean the same column, and toColumnId wins if both are present.
   */
  condition: { toColumnId?: string; targetColumnId?: string }
  action: ProjectAutomation['action'] & { targetColumnId?: string }
}

interface Known {
  columns: readonly ScopeColumn[]
  members: readonly ProjectMember[]
}

const UNKNOWN = '?'

/** A rule in one line: "A card is moved (to “Review”) -> archive it". */
export function describeAutomationRule(rule: ProjectAutomation, { columns, members }: Known, t: Translate): string {
  // The declared type does not know the older field names, hence the cast by way of unknown. It
  // changes nothing at run time.
  const { trigger, condition, action } = rule as unknown as Stored
  // A column deleted since the rule was made, or an id that is undefined, gives the question mark.
  const columnName = (id: string | undefined) => columns.find((column) => column.id === id)?.name ?? UNKNOWN
  const when = AUTOMATION_TRIGGER_LABELS[trigger]
  const then = () => {
    switch (action.type) {
      case 'move_card':
        return t('automation.describe.moveToColumn', { name: columnName(action.columnId ?? action.targetColumnId) })
      case 'set_status': {
        const state = CARD_STATES.find(({ value }) => value === action.status)
        // A status outside CARD_STATES is shown as stored, without translation.
        return t('automation.describe.statusTo', { value: state ? t(state.label) : (action.status ?? UNKNOWN) })
      }
      case 'set_priority': {
        const value = action.priority ? getPriorityLabel(t, action.priority as CardPriority) : UNKNOWN
        return t('automation.describe.priorityTo', { value })
      }
      case 'assign_user': {
        const member = members.find(({ userId }) => userId === action.userId)
        // Uses || and not ??, so an empty name also falls through to the email.
        return t('automation.describe.assignTo', { name: member?.name || member?.email || UNKNOWN })
      }
      case 'archive_card':
        return t('automation.describe.archive')
      default:
        // An action of an unfamiliar type is printed whole as JSON, which keeps its details
        // visible.
        return action.type ? JSON.stringify(action) : UNKNOWN
    }
  }
  const toColumnId = condition.toColumnId ?? condition.targetColumnId
  // Without a column the brackets are left out, so a rule for any column reads as trigger, arrow,
  // action.
  const where = toColumnId ? ` (${t('automation.describe.toColumn', { name: columnName(toColumnId) })})` : ''
  return `${when ? t(when) : (trigger ?? UNKNOWN)}${where} -> ${then()}`
}

/**
 * The form draws its buttons in this order.
 */
export const AUTOMATION_PRIORITIES: readonly CardPriority[] = ['low', 'medium', 'high']
