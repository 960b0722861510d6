/*
 * Edits the default value of a workflow input with the control that suits its type: a choice for
 * booleans, a number field, a date picker or a plain text field. In each of them "no default" is
 * reported as `undefined`, whatever the control itself uses for empty. Numbers pass through a text
 * form in the current language on the way in and out.
 */
import type { WorkflowInput } from '../../../../api/pipeline-steps.ts'
import { currentLanguage, useText } from '../../../../core/i18n.ts'
import { DatePicker } from '../../../../ui/dates/DatePicker.tsx'
import { readNumber, writeNumber } from '../../../../ui/fields/number.ts'
import { Input } from '../../../../ui/Input.tsx'
import { ChoiceField } from '../../fields/ChoiceField.tsx'
import { Reading, useCanEdit } from '../../fields/reading.tsx'
import { useAsTyped } from '../../fields/useAsTyped.ts'
import { TEXT_INPUT_DEFAULT_MAX_LENGTH } from '../../variables/start-config.ts'

/**
 * Agent inputs are excluded because they carry a source and an agent id instead of a plain default
 * value.
 */
type ValueInput = Exclude<WorkflowInput, { type: 'agent' }>
type Value = ValueInput['defaultValue']

interface Props {
  input: ValueInput
  problem: string | undefined
  onChange(defaultValue: Value): void
}

/**
 * A missing value becomes an empty text, while `false` and other non-numbers go through `String`.
 */
const writeValue = (value: Value) =>
  typeof value === 'number' ? writeNumber(value, currentLanguage()) : String(value ?? '')

/** A text that isn't a number yet is kept as it is: the workflow can't be saved with it. */
const readValue = (text: string): Value => (text.trim() ? (readNumber(text, currentLanguage()) ?? text) : undefined)

function NumberAnswer({ input, problem, onChange }: Props) {
  const t = useText()
  // The raw typing is held apart from the stored value, so the text isn't rewritten from the
  // parsed number at each key.
  const typed = useAsTyped(input.defaultValue, onChange, { write: writeValue, read: readValue })
  return (
    <Input
      label={t('pipelines.start.defaultValue')}
      inputMode="decimal"
      autoComplete="off"
      value={typed.value}
      onChange={({ target }) => typed.onType(target.value)}
      onKeyDown={(event) => {
        // `preventDefault` stops Enter from submitting a form around the field, and `blur` ends
        // the typing as if the user had left it.
        if (event.key !== 'Enter') return
        event.preventDefault()
        event.currentTarget.blur()
      }}
      {...(problem && { error: t('pipelines.start.numberRequired') })}
    />
  )
}

/** What a question is answered with unless somebody says something else. */
export function DefaultAnswer(props: Props) {
  const { input, problem, onChange } = props
  const t = useText()
  const canEdit = useCanEdit()
  const label = t('pipelines.start.defaultValue')
  const { defaultValue } = input
  // The choice works with strings, so `undefined` travels as `none`; `false` stays distinct from
  // it and comes back as a real boolean. This branch stands before the `canEdit` test, so readers
  // get the `ChoiceField` too.
  if (input.type === 'boolean')
    return (
      <ChoiceField
        label={label}
        value={defaultValue === undefined ? 'none' : String(defaultValue)}
        options={[
          { value: 'none', label: t('pipelines.start.noDefaultValue') },
          { value: 'true', label: t('common.yes') },
          { value: 'false', label: t('common.no') },
        ]}
        onChange={(chosen) => onChange(chosen === 'none' ? undefined : chosen === 'true')}
      />
    )
  // From here on, readers get the value as text and none of the controls below is mounted for
  // them.
  if (!canEdit) return <Reading label={label}>{writeValue(defaultValue)}</Reading>
  if (input.type === 'number') return <NumberAnswer {...props} />
  // A stored value that isn't a string is shown as no date. The picker's `null` is turned into
  // `undefined`, the one form of "no default" used here.
  if (input.type === 'date')
    return (
      <DatePicker
        label={label}
        value={typeof defaultValue === 'string' ? defaultValue : null}
        onChange={(day) => onChange(day ?? undefined)}
      />
    )
  // An emptied field reports `undefined`, not an empty string. Unlike the number field, which
  // shows a fixed text, this one shows `problem` itself.
  return (
    <Input
      label={label}
      maxLength={TEXT_INPUT_DEFAULT_MAX_LENGTH}
      value={writeValue(defaultValue)}
      onChange={({ target }) => onChange(target.value || undefined)}
      {...(problem && { error: problem })}
    />
  )
}
