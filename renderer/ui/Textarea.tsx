/*
 * Wraps a textarea in the shared field frame, which receives its label and error, and links the
 * error to it for assistive technology. Passed attributes can override the aria ones, but not the
 * id or classes.
 */
import type { Ref, TextareaHTMLAttributes } from 'react'
import { errorIdOf, Field } from './Field.tsx'

interface Props extends TextareaHTMLAttributes<HTMLTextAreaElement> {
  label?: string
  error?: string
  /** As high as its text, from one line on. */
  autoResize?: boolean
  ref?: Ref<HTMLTextAreaElement>
}

export function Textarea({ label, error, className = '', id, autoResize = false, ...rest }: Props) {
  // Without an id the label supplies one: "Release notes" becomes "release-notes".
  const fieldId = id ?? label?.toLowerCase().replaceAll(/\s/g, '-')
  const height = autoResize ? 'field-sizing-content resize-none overflow-hidden' : 'min-h-20 resize-y'
  return (
    <Field id={fieldId} label={label} error={error}>
      <textarea
        aria-invalid={error ? true : undefined}
        aria-describedby={errorIdOf(fieldId, error)}
        {...rest}
        id={fieldId}
        className={`quillon-input ${height} ${className}`}
      />
    </Field>
  )
}
