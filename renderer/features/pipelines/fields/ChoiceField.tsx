/*
 * Passes its props on to the select where editing is allowed, and otherwise shows the label of the
 * chosen option as text.
 */
import type { ComponentProps } from 'react'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Reading, useCanEdit } from './reading.tsx'

type Props<Value extends string> = ComponentProps<typeof SelectField<Value>> & { label: string }

/** One of several, with its label. */
export function ChoiceField<Value extends string>(props: Props<Value>) {
  const canEdit = useCanEdit()
  const { label, value, options } = props
  // A value that is no longer among the options gives `undefined`, so the reading view has no
  // text.
  const chosen = options.find((option) => option.value === value)
  return canEdit ? <SelectField {...props} /> : <Reading label={label}>{chosen?.label}</Reading>
}
