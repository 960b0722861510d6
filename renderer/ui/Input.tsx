/*
 * Joins a text input to the label and error that Field draws around it, through one shared id.
 */
import { useId, type InputHTMLAttributes, type Ref } from 'react'
import { errorIdOf, Field } from './Field.tsx'

interface Props extends InputHTMLAttributes<HTMLInputElement> {
  label?: string
  error?: string
  ref?: Ref<HTMLInputElement>
}

export function Input({ label, error, className = '', id, ...rest }: Props) {
  const ownId = `quillon-input-${useId().replaceAll(':', '')}`
  // The caller's id wins, as when an outside label points at it. It is set after the spread props,
  // whereas the aria attributes before them can be overridden.
  const fieldId = id ?? ownId
  return (
    <Field id={fieldId} label={label} error={error}>
      <input
        aria-invalid={error ? true : undefined}
        aria-describedby={errorIdOf(fieldId, error)}
        {...rest}
        id={fieldId}
        className={`quillon-input ${className}`}
      />
    </Field>
  )
}
