/*
 * Builds the fields to lay over an action step when its type changes. The result first takes away
 * what the former type may have set, then adds the new type's defaults, and renames the step if
 * its label was a generic one.
 */
import type { ActionStep, PipelineActionType } from '../../../../api/pipeline-steps.ts'
import type { Translate } from '../../../../core/i18n.ts'
import { actionTypeLabel, isGenericActionLabel } from '../../catalogue/actions.ts'

type Fields = Partial<ActionStep>

/** All that one type of action may have set, so that the next one begins without it. */
const CLEARED = {
  targetColumnIntent: undefined,
  targetColumnName: undefined,
  order: undefined,
  commentTemplate: undefined,
  fieldUpdates: undefined,
  assignmentMode: undefined,
  assigneeUserIds: undefined,
  assigneeEmailsTemplate: undefined,
  labelName: undefined,
  labelColor: undefined,
  createIfMissing: undefined,
  checklistItemTitle: undefined,
  checklistItemDone: undefined,
  subtaskTitle: undefined,
  subtaskDescription: undefined,
  subtaskPriority: undefined,
  subtaskStartDate: undefined,
  subtaskDueDate: undefined,
  cardTitle: undefined,
  cardDescription: undefined,
  cardPriority: undefined,
} satisfies Fields

/**
 * Types without an entry start with no preset fields. These objects, and the `assigneeUserIds`
 * array, are shared by all edits that use them, so they must not be mutated.
 */
const DEFAULTS: Partial<Record<PipelineActionType, Fields>> = {
  move_card: { targetColumnIntent: 'in_progress', order: 0 },
  assign_card: { assignmentMode: 'replace', assigneeUserIds: [] },
  add_label: { createIfMissing: false },
  create_checklist_item: { checklistItemDone: false },
  create_card: { targetColumnIntent: 'todo', order: 0 },
}

/** Makes another action of a step. A name that nobody chose follows. */
export function withActionType(step: ActionStep, actionType: PipelineActionType, t: Translate): Fields {
  // The label is compared with the name of the old type, so this has to read `step.actionType`,
  // not the new one. A step without a type counts as `move_card`.
  const shown = actionTypeLabel(step.actionType ?? 'move_card', t)
  return {
    ...CLEARED,
    actionType,
    ...DEFAULTS[actionType],
    ...(isGenericActionLabel(step.label, shown, t) && { label: actionTypeLabel(actionType, t) }),
  }
}
