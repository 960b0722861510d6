/*
 * Draws the settings of one action step: a choice of action type and, below it, the fields that
 * type takes. No state is kept here; values are read from `step`, gaps are filled with defaults
 * for display, and edits leave through `update`. Plain texts are driven by the tables
 * `ACTION_TEXTS` and `UPDATE_TEXTS` and drawn by one shared component, while target column,
 * assignment and the switches have markup of their own. A new type goes through `withActionType`,
 * which gets the whole step and not just the chosen value.
 */
import type { ActionStep, PipelineActionType } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { NumberField } from '../../../../ui/fields/NumberField.tsx'
import { ACTION_TYPES, MOVE_CARD_INTENTS } from '../../catalogue/actions.ts'
import { PIPELINE_STEP_KIND_STYLES } from '../../catalogue/kinds.ts'
import { ChoiceField } from '../../fields/ChoiceField.tsx'
import { Reading, useCanEdit } from '../../fields/reading.tsx'
import { SwitchRow } from '../../fields/SwitchRow.tsx'
import { TemplateInputField, TemplateTextField } from '../../fields/TemplateField.tsx'
import type { Steps } from '../../model/links.ts'
import { withActionType } from './action-edits.ts'
import { ACTION_TEXTS, CUSTOM_COLUMN, EMAILS, UPDATE_TEXTS, type ActionText, type UpdateText } from './action-fields.ts'
import { MemberMultiSelect, withToggled } from './MemberMultiSelect.tsx'
import type { SettingsProps } from './props.ts'

type Props = SettingsProps<ActionStep>

interface TextProps {
  /**
   * `label` and `placeholder` of the field are text keys and get translated; `form` is shown as it
   * stands.
   */
  field: ActionText | UpdateText
  steps: Steps
  /**
   * Undefined while the step has no such text yet; the field then shows an empty string.
   */
  value: string | undefined
  onChange(value: string): void
}

/**
 * The field's `rows` decides the input: a number of rows gives the multi-line one, none gives the
 * single-line one. `steps` and `onChange` pass through untouched in `props`.
 */
function TextOfAction({ field: { label, rows, placeholder, form }, value = '', ...props }: TextProps) {
  const t = useText()
  // A field without a placeholder text shows its `form` instead, untranslated.
  const common = { ...props, value, label: t(label), placeholder: placeholder ? t(placeholder) : form }
  return rows ? <TemplateTextField {...common} rows={rows} /> : <TemplateInputField {...common} />
}

/**
 * `Object.keys` gives plain strings, so the cast brings the key type back. The order of the table
 * is the order of the options.
 */
const INTENTS = Object.keys(MOVE_CARD_INTENTS) as (keyof typeof MOVE_CARD_INTENTS)[]

/**
 * Serves both `move_card` and `create_card`. A target is either an intent or a column name, so an
 * edit that sets one writes undefined to the other. Picking an intent therefore drops a typed
 * name, and going back to custom later starts from an empty string.
 */
function MoveTargetFields({ step, host, update }: Props) {
  const t = useText()
  // The 0 is a default for display: `order` is written to the step once someone edits it.
  const { targetColumnIntent: intent, targetColumnName, order = 0 } = step
  const orderLabel = t('pipelines.actions.moveCard.order')
  // A missing intent reads as `custom`, which is an option of this list and is never stored as an
  // intent. The name field appears under the same condition. `useCanEdit` is a hook, called here
  // in the condition itself, so it runs on each render whichever branch is drawn.
  return (
    <>
      <ChoiceField
        label={t('pipelines.actions.moveCard.destination')}
        value={intent ?? 'custom'}
        options={[
          ...INTENTS.map((value) => ({ value, label: t(MOVE_CARD_INTENTS[value]) })),
          { value: 'custom', label: t('pipelines.actions.moveCard.intentCustom') },
        ]}
        onChange={(chosen) =>
          update(
            chosen === 'custom'
              ? { targetColumnIntent: undefined, targetColumnName: targetColumnName ?? '' }
              : { targetColumnIntent: chosen, targetColumnName: undefined },
          )
        }
      />
      {!intent && (
        <TextOfAction
          field={CUSTOM_COLUMN}
          steps={host.steps}
          value={targetColumnName}
          onChange={(next) => update({ targetColumnName: next, targetColumnIntent: undefined })}
        />
      )}
      {useCanEdit() ? (
        <NumberField label={orderLabel} isWhole min={0} value={order} onChange={(next) => update({ order: next })} />
      ) : (
        <Reading label={orderLabel}>{String(order)}</Reading>
      )}
    </>
  )
}

/**
 * Each value is stored as the mode and is also the last part of its text key, so a new mode needs
 * a text of the same name.
 */
const ASSIGNMENTS = ['replace', 'add', 'remove', 'clear'] as const

/**
 * Under `clear` the members and the e-mail template are hidden but not erased, because the mode's
 * edit names `assignmentMode` alone. Someone who goes from `add` to `clear` and back finds the
 * earlier entries again.
 */
function AssignmentFields({ step, host, update }: Props) {
  const t = useText()
  // With no stored mode the step reads as `replace`. The empty list lets the first toggled member
  // start a new array.
  const { assignmentMode = 'replace', assigneeUserIds = [] } = step
  return (
    <>
      <ChoiceField
        label={t('pipelines.actions.assignment.mode')}
        value={assignmentMode}
        options={ASSIGNMENTS.map((value) => ({ value, label: t(`pipelines.actions.assignment.${value}`) }))}
        onChange={(mode) => update({ assignmentMode: mode })}
      />
      {assignmentMode !== 'clear' && (
        <MemberMultiSelect
          selected={assigneeUserIds}
          members={host.members}
          toggle={(id) => update({ assigneeUserIds: withToggled(assigneeUserIds, id) })}
          label={t('pipelines.actions.assignment.members')}
          addLabel={t('pipelines.actions.assignment.choose')}
          noMembersLabel={t('pipelines.editor.noMembers')}
        />
      )}
      {assignmentMode !== 'clear' && (
        <TextOfAction
          field={EMAILS}
          steps={host.steps}
          value={step.assigneeEmailsTemplate}
          onChange={(next) => update({ assigneeEmailsTemplate: next })}
        />
      )}
    </>
  )
}

const TYPES = Object.keys(ACTION_TYPES) as PipelineActionType[]
/**
 * Taken once for the module, as the kind is the same for each action step. The capital in `Icon`
 * is needed: JSX reads a lower-case name as an HTML tag. `color` is also joined with two more
 * digits for the background, so it has to be a notation that allows this.
 */
const { icon: Icon, color } = PIPELINE_STEP_KIND_STYLES.action

/** What a step changes on the board, and with which words. */
export function ActionStepForm(props: Props) {
  // `props` stays whole beside the parts taken from it, since the move and assignment fields need
  // the same three values.
  const { step, host, update } = props
  const t = useText()
  // A step without a type is treated as `move_card`, so it shows the target fields. `fieldUpdates`
  // gets no default: it is read with `?.`, and spreading undefined adds nothing, so the first edit
  // creates an object with one entry.
  const { actionType = 'move_card', fieldUpdates } = step
  // The blocks below test the type one by one, and more than one may apply: `create_card` gets the
  // target fields in addition to whatever texts the table lists for it. Types without an entry in
  // `ACTION_TEXTS` skip that list through `?.`. An edit of a card field spreads the earlier
  // `fieldUpdates` first, as the nested object is replaced as a whole and the other entries would
  // otherwise be lost.
  return (
    <>
      <div className="flex items-end gap-2.5 rounded-lg border border-line bg-elevated p-3">
        <span
          className="mb-0.5 grid size-7 shrink-0 place-items-center rounded-md"
          style={{ color, background: `${color}29` }}
        >
          <Icon size={14} aria-hidden />
        </span>
        <ChoiceField
          className="flex-1"
          label={t('pipelines.actions.type')}
          dropdownMinWidth={320}
          value={actionType}
          options={TYPES.map((value) => ({ value, label: t(ACTION_TYPES[value]) }))}
          onChange={(chosen) => update(withActionType(step, chosen, t))}
        />
      </div>
      {ACTION_TEXTS[actionType]?.map((field) => (
        <TextOfAction
          key={field.name}
          field={field}
          steps={host.steps}
          value={step[field.name]}
          onChange={(next) => update({ [field.name]: next })}
        />
      ))}
      {actionType === 'update_card_fields' &&
        UPDATE_TEXTS.map((field) => (
          <TextOfAction
            key={field.name}
            field={field}
            steps={host.steps}
            value={fieldUpdates?.[field.name]}
            onChange={(next) => update({ fieldUpdates: { ...fieldUpdates, [field.name]: next } })}
          />
        ))}
      {(actionType === 'move_card' || actionType === 'create_card') && <MoveTargetFields {...props} />}
      {actionType === 'assign_card' && <AssignmentFields {...props} />}
      {actionType === 'add_label' && (
        <SwitchRow
          label={t('pipelines.actions.labels.createIfMissing')}
          checked={step.createIfMissing === true}
          onChange={(createIfMissing) => update({ createIfMissing })}
        />
      )}
      {actionType === 'create_checklist_item' && (
        <SwitchRow
          label={t('pipelines.actions.checklist.done')}
          checked={step.checklistItemDone === true}
          onChange={(checklistItemDone) => update({ checklistItemDone })}
        />
      )}
    </>
  )
}
