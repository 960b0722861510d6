import { useRef, type ChangeEvent, type ComponentProps, type KeyboardEvent } from 'react'
import { Input } from '../Input.tsx'
import { Textarea } from '../Textarea.tsx'
import { useLeave } from './useLeave.ts'

type Shared = 'id' | 'className' | 'placeholder' | 'maxLength' | 'disabled' | 'readOnly' | 'spellCheck' | 'aria-label'

interface Props extends Pick<ComponentProps<'input'>, Shared> {
  ref?: (field: HTMLInputElement | HTMLTextAreaElement | null) => void
  label?: string
  error?: string
  value: string
  /** Gets the text as it is typed, and once more when it was cleaned. */
  onChange(value: string): void
  /** What becomes of the text when the field is left, or with Enter. Without it, blanks at both ends go. */
  clean?(typed: string): string
  /** For whoever saves at the end: the cleaned text, when the field is left and something was typed. */
  onLeave?(value: string): void
  /** The field grows with its text, in which Enter begins a new line. */
  hasLines?: boolean
}

const trim = (typed: string) => typed.trim()

/** A text that has to look a certain way, such as a folder's name. It is cleaned at the end, not under the hand that types. */
export function TextField({ value, onChange, clean = trim, onLeave, hasLines = false, ...look }: Props) {
  const wasTyped = useRef(false)
  const settle = () => {
    if (!wasTyped.current) return
    wasTyped.current = false
    const cleaned = clean(value)
    if (cleaned !== value) onChange(cleaned)
    onLeave?.(cleaned)
  }
  useLeave(settle)

  const field = {
    ...look,
    value,
    onBlur: settle,
    onChange({ target }: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) {
      wasTyped.current = true
      onChange(target.value)
    },
  }
  if (hasLines) return <Textarea {...field} autoResize />
  const onKeyDown = ({ key, nativeEvent }: KeyboardEvent) => {
    if (key === 'Enter' && !nativeEvent.isComposing) settle()
  }
  return <Input {...field} onKeyDown={onKeyDown} />
}
