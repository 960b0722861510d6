/*
 * Turns action steps into text: the name of their type, a one-line summary, and the test whether a
 * label was left as the program gave it. The tables map stored values to text keys, and the
 * functions look them up and translate with the `t` they are given. Steps may be half filled in or
 * hold unknown values, so each lookup ends in a general text and not in an empty line.
 */
import type { ActionStep, PipelineActionType } from '../../../api/pipeline-steps.ts'
import { textFor, type Translate } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'

/** In the order in which they are offered. */
export const ACTION_TYPES: Record<PipelineActionType, TextKey> = {
  move_card: 'pipelines.actions.types.moveCard',
  add_card_comment: 'pipelines.actions.types.addCardComment',
  update_card_fields: 'pipelines.actions.types.updateCardFields',
  assign_card: 'pipelines.actions.types.assignCard',
  add_label: 'pipelines.actions.types.addLabel',
  remove_label: 'pipelines.actions.types.removeLabel',
  create_checklist_item: 'pipelines.actions.types.createChecklistItem',
  create_subtask: 'pipelines.actions.types.createSubtask',
  create_card: 'pipelines.actions.types.createCard',
}

/** Name the column by what it means, whatever it is called on the board. */
export const MOVE_CARD_INTENTS: Record<NonNullable<ActionStep['targetColumnIntent']>, TextKey> = {
  todo: 'pipelines.actions.moveCard.intentTodo',
  in_progress: 'pipelines.actions.moveCard.intentInProgress',
  done: 'pipelines.actions.moveCard.intentDone',
}

/**
 * Looks at own keys alone. A stored value such as `constructor` would otherwise find something
 * inherited from Object and pass it on as a text key.
 */
const keyOf = (table: Partial<Record<string, TextKey>>, key: string | undefined) =>
  key !== undefined && Object.hasOwn(table, key) ? table[key] : undefined

/**
 * A missing or unknown type is called by the general word for an action.
 */
export const actionTypeLabel = (actionType: string | undefined, t: Translate) =>
  t(keyOf(ACTION_TYPES, actionType) ?? 'pipelines.stepTypes.action')

/**
 * A known intent wins over a column name: `done` with the name `x` reads as the text for done.
 * Without one the trimmed name is used, and a blank name counts as no destination.
 */
export function moveCardDestinationLabel(step: ActionStep, t: Translate) {
  const intent = keyOf(MOVE_CARD_INTENTS, step.targetColumnIntent)
  return intent ? t(intent) : step.targetColumnName?.trim() || t('pipelines.actions.moveCard.noDestination')
}

/** Names that the program gave once, in whatever language. */
const GENERIC_LABELS = [
  '',
  'action',
  'move to todo',
  'move to to do',
  'move to in progress',
  'move to done',
  'move card',
  'deplacer a faire',
  'deplacer en cours',
  'deplacer termine',
  'deplacer vers a faire',
  'deplacer vers en cours',
  'deplacer vers termine',
]

/**
 * Brings labels to one form for comparing. NFD splits an accented letter into the letter and its
 * mark, so it has to come before the marks are removed: `' Déplacer  vers terminé'` becomes
 * `'deplacer vers termine'`.
 */
const fold = (label: string) =>
  label
    .normalize('NFD')
    .replaceAll(/[\u0300-\u036F]/g, '')
    .replaceAll(/\s+/g, ' ')
    .trim()
    .toLowerCase()

/** Whether nobody chose this name, so that it may follow what the step does. */
export function isGenericActionLabel(label: string | undefined, typeLabel: string, t: Translate): boolean {
  // A missing label folds to the empty string, which is in the list and so counts as generic. The
  // list is compared as it stands, so new entries must be written folded: lower case, no accents,
  // single blanks. The names of all action types count as well, not just this step's, because a
  // label may remain from a type chosen earlier.
  const folded = fold(label ?? '')
  return (
    GENERIC_LABELS.includes(folded) ||
    [typeLabel, ...Object.values(ACTION_TYPES).map((key) => t(key))].some((known) => fold(known) === folded)
  )
}

/** The fields of a card that an action changes, as people call them. */
export const updatedFieldNames = (fieldUpdates: object) =>
  Object.keys(fieldUpdates)
    .map((field) => textFor(`pipelines.actions.updateFields.${field}`, field).toLowerCase())
    .join(', ')

/** What an action does, in a line. */
export function summarizeActionStep(step: ActionStep, t: Translate): string {
  switch (step.actionType) {
    case 'move_card':
      return moveCardDestinationLabel(step, t)
    case 'add_card_comment':
      return step.commentTemplate?.trim() || t('pipelines.actions.summaries.noComment')
    case 'update_card_fields': {
      // No updates, or an empty object, give an empty string, and the text for no fields takes
      // over.
      const fields = updatedFieldNames(step.fieldUpdates ?? {}) || t('pipelines.actions.summaries.noFields')
      return t('pipelines.actions.summaries.updateFields', { fields })
    }
    case 'assign_card': {
      // Comes before the members: ids may still be stored from another mode, and they don't matter
      // when everybody is removed.
      if (step.assignmentMode === 'clear') return t('pipelines.actions.assignment.clear')
      const count = step.assigneeUserIds?.length ?? 0
      const people = count ? t('pipelines.actions.summaries.assigneeCount', { count }) : ''
      // The email template goes before the number of members, and either before the text for
      // nobody. Two ids and a blank template give the count text with 2.
      return step.assigneeEmailsTemplate?.trim() || people || t('pipelines.actions.summaries.noAssignee')
    }
    case 'add_label':
    case 'remove_label':
      return step.labelName?.trim() || t('pipelines.actions.summaries.noLabel')
    case 'create_checklist_item':
      return step.checklistItemTitle?.trim() || t('pipelines.actions.summaries.noChecklistItem')
    case 'create_subtask':
      return step.subtaskTitle?.trim() || t('pipelines.actions.summaries.noSubtask')
    case 'create_card':
      return step.cardTitle?.trim() || t('pipelines.actions.summaries.noCard')
    // Also reached by a step whose action type isn't set yet.
    default:
      return t('pipelines.stepTypes.action')
  }
}
