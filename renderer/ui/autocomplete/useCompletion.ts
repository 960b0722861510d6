import { useState, type KeyboardEvent } from 'react'
import { useAiFieldSuggestion, type AiFieldOptions } from '../../contexts/ai-field-suggestion.ts'

interface Options {
  value: string
  onChange(value: string): void
  autocomplete: AiFieldOptions
  /** Longer suggestions show cut off; taking one takes all of it. */
  mostShown: number
  isOffered?: boolean
}

/** The completion hears of an event first, then whoever put the field there. */
export const both =
  <Happening>(own: (event: Happening) => void, given?: (event: Happening) => void) =>
  (event: Happening) => {
    own(event)
    given?.(event)
  }

/** What a field shows after the typed text, and the keys that take it or send it away. */
export function useCompletion({ value, onChange, autocomplete, mostShown, isOffered = true }: Options) {
  // A text that was kept from before is no question.
  const [isWriting, setWriting] = useState(false)
  const options = isWriting ? autocomplete : { ...autocomplete, enabled: false }
  const { suggestion, accept, dismiss, onBlur } = useAiFieldSuggestion(value, options)
  const offered = isOffered ? suggestion : ''
  return {
    ghost: offered.length > mostShown ? `${offered.slice(0, mostShown)}…` : offered,
    onFocus: () => setWriting(true),
    onBlur() {
      onBlur()
      setWriting(false)
    },
    onKeyDown(event: KeyboardEvent) {
      if (!offered || event.nativeEvent.isComposing) return
      if (event.key === 'Escape') dismiss()
      if (event.key !== 'Tab' || event.shiftKey) return
      event.preventDefault()
      onChange(accept())
    },
  }
}
