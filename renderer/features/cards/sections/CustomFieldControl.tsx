/*
 * Chooses the input for a custom field by its type: number, date, select, or text for any other
 * type. The value is read from the card, and each input saves through the same onSave, which sends
 * a change for this one field id. Text is held as a draft until it is left, while a date or an
 * option is saved as soon as it is chosen.
 */
import { useState } from 'react'
import type { CustomField } from '../../../api/project-settings.ts'
import { useText } from '../../../core/i18n.ts'
import { DatePicker } from '../../../ui/dates/DatePicker.tsx'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { TextField } from '../../../ui/fields/TextField.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useCardDetail } from '../data/card-context.ts'

type Value = string | number | null

interface FieldProps {
  name: string
  value: Value
  /** Rejects, after the failure has been told. */
  onSave(value: Value): Promise<void>
}

const COMPACT = 'quillon-input-compact'
/**
 * Returns the text unchanged, spaces included.
 */
const asTyped = (typed: string) => typed

/** Saved when it is left. What others change meanwhile doesn't touch the typing, nor does a save that failed. */
function TextValue({ name, value, onSave }: FieldProps) {
  const stored = typeof value === 'string' ? value : ''
  // Null means that nothing is being typed and the stored value shows. An empty string is a draft
  // too, so clearing "abc" shows an empty field, not "abc" again.
  const [typed, setTyped] = useState<string | null>(null)
  // The draft is dropped before saving. If "B" fails to save, it comes back as the draft, unless
  // "C" has been typed meanwhile: then "C" stays.
  const leave = (next: string) => {
    setTyped(null)
    if (next !== stored) onSave(next).catch(() => setTyped((now) => now ?? next))
  }
  return (
    <TextField
      aria-label={name}
      placeholder="—"
      className={COMPACT}
      value={typed ?? stored}
      clean={asTyped}
      onChange={setTyped}
      onLeave={leave}
    />
  )
}

/** What a person fills a field of the project with. */
export function CustomFieldControl({ field }: { field: CustomField }) {
  const t = useText()
  const { card, save } = useCardDetail()
  const { id, name, type, options } = field
  const value = card.customFields[id] ?? null
  // A value that isn't a string, such as a number, counts as empty for the date and the select.
  const text = typeof value === 'string' ? value : ''
  const onSave = (next: Value) => save({ customFields: { [id]: next } })
  // Choosing the present value again sends nothing. The catch is empty because a failure has been
  // told by then, and without it the rejection would go unhandled.
  const choose = (next: Value) => {
    if (next !== value) void onSave(next).catch(() => {})
  }
  switch (type) {
    case 'number':
      return (
        <NumberField
          mayBeEmpty
          aria-label={name}
          placeholder="—"
          className={COMPACT}
          value={typeof value === 'number' ? value : null}
          onChange={onSave}
        />
      )
    case 'date':
      return (
        <DatePicker hidesLabel size="compact" label={name} value={text || null} placeholder="—" onChange={choose} />
      )
    case 'select':
      // The entry for none is offered only while something is chosen. Its value is an empty
      // string, which is turned into null before saving.
      return (
        <SelectField
          ariaLabel={name}
          value={text}
          placeholder="—"
          options={[
            ...(text ? [{ value: '', label: t('common.none') }] : []),
            ...(options ?? []).map((option) => ({ value: option, label: option })),
          ]}
          triggerClassName={`quillon-input ${COMPACT}`}
          onChange={(next) => choose(next || null)}
        />
      )
    default:
      return <TextValue name={name} value={value} onSave={onSave} />
  }
}
