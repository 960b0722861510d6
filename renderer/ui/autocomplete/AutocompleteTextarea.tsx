/*
 * Draws a field for several lines with the suggestion in a second layer, after an invisible copy
 * of the value. `useCompletion` learns from `isOffered` whether the caret allows a suggestion. The
 * scroll position is kept as well, because the second layer doesn't scroll by itself and is moved
 * along with the text.
 */
import { useId, useState, type ComponentProps } from 'react'
import type { AiFieldOptions } from '../../contexts/ai-field-suggestion.ts'
import { Field } from '../Field.tsx'
import { both, useCompletion } from './useCompletion.ts'

interface Props extends Omit<ComponentProps<'textarea'>, 'value' | 'onChange'> {
  value: string
  onChange(value: string): void
  autocomplete: AiFieldOptions
  label?: string
}

const MOST_SHOWN = 100

/** A text that AI offers to go on with, while the caret stands at its end. */
export function AutocompleteTextarea({ value, onChange, autocomplete, label, className = '', ...rest }: Props) {
  const { onFocus, onBlur, onKeyDown, onSelect, onScroll, id, ...attributes } = rest
  const ownId = useId()
  // Starts at the end, so a suggestion is possible before the caret has been moved.
  const [caret, setCaret] = useState(value.length)
  const [scrollTop, setScrollTop] = useState(0)
  // The value may be shortened from outside while the stored caret stays: 10 against a length of 0
  // still counts as the end.
  const isOffered = caret >= value.length
  const completion = useCompletion({ value, onChange, autocomplete, mostShown: MOST_SHOWN, isOffered })
  const look = `quillon-input ${className}`
  return (
    <Field id={id ?? ownId} label={label}>
      <div className="relative flex">
        <textarea
          {...attributes}
          id={id ?? ownId}
          autoComplete="off"
          value={value}
          className={`${look} min-h-16 resize-y`}
          onChange={(event) => {
            // Set together with the new value, so both reach the same render. With the old caret,
            // a letter typed at the end would make the caret seem to stand before it and withdraw
            // the offer.
            setCaret(event.target.selectionStart)
            onChange(event.target.value)
          }}
          onSelect={(event) => {
            setCaret(event.currentTarget.selectionStart)
            onSelect?.(event)
          }}
          onScroll={(event) => {
            // Scrolled down by 40 pixels, the grey layer is drawn 40 pixels higher.
            setScrollTop(event.currentTarget.scrollTop)
            onScroll?.(event)
          }}
          onFocus={both(completion.onFocus, onFocus)}
          onBlur={both(completion.onBlur, onBlur)}
          onKeyDown={both(completion.onKeyDown, onKeyDown)}
        />
        {completion.ghost && (
          <div aria-hidden className={`${look} quillon-ghost leading-5 wrap-break-word whitespace-pre-wrap`}>
            <div style={{ translate: `0 ${-scrollTop}px` }}>
              <span className="invisible">{value}</span>
              {completion.ghost}
            </div>
          </div>
        )}
      </div>
    </Field>
  )
}
