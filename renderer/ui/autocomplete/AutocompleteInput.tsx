/*
 * Draws a field for one line with the suggestion in a second layer. The parent holds the value,
 * while `useCompletion` gives the grey words as `ghost` and its handlers for focus, blur and keys.
 * An invisible copy of the value in that layer pushes the grey words to where the typed ones end.
 */
import { useId, type ComponentProps } from 'react'
import type { AiFieldOptions } from '../../contexts/ai-field-suggestion.ts'
import { Field } from '../Field.tsx'
import { both, useCompletion } from './useCompletion.ts'

interface Props extends Omit<ComponentProps<'input'>, 'value' | 'onChange'> {
  value: string
  onChange(value: string): void
  autocomplete: AiFieldOptions
  label?: string
}

/**
 * Limits only what is shown; Tab takes the suggestion whole.
 */
const MOST_SHOWN = 60

/** A line of text that AI offers to go on with: Tab takes the words in grey. */
export function AutocompleteInput({ value, onChange, autocomplete, label, className = '', ...rest }: Props) {
  // These handlers are taken out of the attributes because they have to be joined with those of
  // the completion.
  const { onFocus, onBlur, onKeyDown, id, ...attributes } = rest
  const ownId = useId()
  const completion = useCompletion({ value, onChange, autocomplete, mostShown: MOST_SHOWN })
  // The input and the grey layer share these classes: with another font or padding the words would
  // no longer line up.
  const look = `quillon-input ${className}`
  return (
    <Field id={id ?? ownId} label={label}>
      <div className="relative">
        <input
          {...attributes}
          id={id ?? ownId}
          autoComplete="off"
          value={value}
          className={look}
          onChange={(event) => onChange(event.target.value)}
          onFocus={both(completion.onFocus, onFocus)}
          onBlur={both(completion.onBlur, onBlur)}
          onKeyDown={both(completion.onKeyDown, onKeyDown)}
        />
        {completion.ghost && (
          <div aria-hidden className={`${look} quillon-ghost pr-9! text-ellipsis whitespace-pre`}>
            <span className="invisible">{value}</span>
            {completion.ghost}
          </div>
        )}
      </div>
    </Field>
  )
}
