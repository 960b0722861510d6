/*
 * Describes, as data, the text fields that each type of action needs: which step field a text goes
 * to, its label, its size and its hint. The types derive the permitted names from `ActionStep`, so
 * a misspelt or non-text field fails to compile. Texts that belong to an action's `fieldUpdates`
 * have a list of their own, because their names are keys of that nested object and not of the
 * step.
 */
import type { ActionStep, PipelineActionType } from '../../../../api/pipeline-steps.ts'
import type { TextKey } from '../../../../core/texts.ts'

/** The fields that hold a text in which values can be named. */
type TextName = {
  /**
   * A field passes if its type extends `string` and `string` extends it in turn. A union such as
   * `'a' | 'b'` passes the first test and fails the second, so fields with a fixed choice drop
   * out, as do numbers, booleans and arrays. `-?` keeps `undefined` out of the resulting union of
   * names.
   */
  [Name in keyof ActionStep]-?: NonNullable<ActionStep[Name]> extends string
    ? string extends NonNullable<ActionStep[Name]>
      ? Name
      : never
    : never
}[keyof ActionStep]

interface TextOf<Name> {
  name: Name
  label: TextKey
  /** Several lines. */
  rows?: number
  /**
   * Labels and placeholders are keys to be translated, whereas `form` is a literal string that is
   * the same in each language.
   */
  placeholder?: TextKey
  /** What has to stand there word for word. */
  form?: string
}
/**
 * `label` is a free text as well, but it names the step itself and isn't something an action asks
 * for.
 */
export type ActionText = TextOf<Exclude<TextName, 'label'>>
/**
 * Takes all keys of `fieldUpdates`, without the test for free text that `TextName` makes.
 */
export type UpdateText = TextOf<keyof NonNullable<ActionStep['fieldUpdates']>>

const PRIORITY = 'low / medium / high'
/**
 * Shows the year-month-day form by example; it isn't used as a default value.
 */
const DAY = '2026-05-15'

/**
 * Stands apart from `ACTION_TEXTS`, where `move_card` and `create_card` don't list it, so whoever
 * draws those actions has to place it explicitly.
 */
export const CUSTOM_COLUMN: ActionText = {
  name: 'targetColumnName',
  label: 'pipelines.actions.moveCard.customColumn',
  rows: 2,
  placeholder: 'pipelines.actions.moveCard.customColumnPlaceholder',
}

/**
 * Also absent from `ACTION_TEXTS`: `assign_card` has no entry there at all.
 */
export const EMAILS: ActionText = {
  name: 'assigneeEmailsTemplate',
  label: 'pipelines.actions.assignment.emails',
  placeholder: 'pipelines.actions.assignment.emailsPlaceholder',
}

/**
 * Shared by `add_label` and `remove_label`, so a change here shows in both.
 */
const LABEL: ActionText = {
  name: 'labelName',
  label: 'pipelines.actions.labels.name',
  placeholder: 'pipelines.actions.labels.namePlaceholder',
}

/** What each action asks for in words, in this order. */
export const ACTION_TEXTS: Partial<Record<PipelineActionType, readonly ActionText[]>> = {
  add_card_comment: [
    {
      name: 'commentTemplate',
      label: 'pipelines.actions.addComment.content',
      rows: 4,
      placeholder: 'pipelines.actions.addComment.placeholder',
    },
  ],
  add_label: [LABEL, { name: 'labelColor', label: 'pipelines.actions.labels.color', form: '#6366f1' }],
  remove_label: [LABEL],
  create_checklist_item: [
    {
      name: 'checklistItemTitle',
      label: 'pipelines.actions.checklist.title',
      placeholder: 'pipelines.actions.checklist.placeholder',
    },
  ],
  create_subtask: [
    {
      name: 'subtaskTitle',
      label: 'pipelines.actions.subtask.title',
      placeholder: 'pipelines.actions.subtask.titlePlaceholder',
    },
    { name: 'subtaskDescription', label: 'pipelines.actions.subtask.description', rows: 3 },
    { name: 'subtaskPriority', label: 'pipelines.actions.subtask.priority', form: PRIORITY },
    { name: 'subtaskStartDate', label: 'pipelines.actions.subtask.startDate', form: DAY },
    { name: 'subtaskDueDate', label: 'pipelines.actions.subtask.dueDate', form: DAY },
  ],
  create_card: [
    {
      name: 'cardTitle',
      label: 'pipelines.actions.createCard.title',
      placeholder: 'pipelines.actions.createCard.titlePlaceholder',
    },
    { name: 'cardDescription', label: 'pipelines.actions.createCard.description', rows: 3 },
    { name: 'cardPriority', label: 'pipelines.actions.createCard.priority', form: PRIORITY },
  ],
}

/**
 * The array order is the order of the fields. A new key of `fieldUpdates` isn't demanded by the
 * type and has to be added here by hand.
 */
export const UPDATE_TEXTS: readonly UpdateText[] = [
  {
    name: 'title',
    label: 'pipelines.actions.updateFields.title',
    placeholder: 'pipelines.actions.updateFields.titlePlaceholder',
  },
  { name: 'description', label: 'pipelines.actions.updateFields.description', rows: 3 },
  { name: 'priority', label: 'pipelines.actions.updateFields.priority', form: PRIORITY },
  { name: 'status', label: 'pipelines.actions.updateFields.status', form: 'open / in_progress / done / cancelled' },
  { name: 'startDate', label: 'pipelines.actions.updateFields.startDate', form: DAY },
  { name: 'dueDate', label: 'pipelines.actions.updateFields.dueDate', form: DAY },
]
