import { X } from 'lucide-react'
import { useId, useRef, useState, type ClipboardEvent, type KeyboardEvent } from 'react'
import { useText } from '../../core/i18n.ts'
import { errorIdOf, Field } from '../Field.tsx'
import { hasSeparator, splitEntries, withEntries } from './entries.ts'
import { useLeave } from './useLeave.ts'

interface Props {
  label: string
  values: readonly string[]
  onChange(values: string[]): void
  /** What becomes of an entry when it is complete. Without it, blanks at both ends go. */
  clean?(typed: string): string
  /** Why an entry can't be taken: it stays in the field, to be mended. */
  problemOf?(entry: string): string | undefined
  placeholder?: string
  error?: string
  disabled?: boolean
  id?: string
}

const trim = (typed: string) => typed.trim()

/**
 * Several short texts, such as tags, domains or addresses. A comma, Enter or leaving the field completes one; many can
 * be pasted at once. Backspace takes the last one back into the field.
 */
export function ListField({ label, values, onChange, clean = trim, problemOf, id, ...look }: Props) {
  const { placeholder, error, disabled = false } = look
  const t = useText()
  const ownId = useId()
  const fieldId = id ?? ownId
  const field = useRef<HTMLInputElement>(null)
  const [typed, setTyped] = useState('')
  const [problem, setProblem] = useState<string>()

  const take = (texts: readonly string[], rest = '') => {
    const entries = texts.map(clean).filter(Boolean)
    const wrong = entries.filter((entry) => problemOf?.(entry))
    const next = withEntries(
      values,
      entries.filter((entry) => !wrong.includes(entry)),
    )
    setTyped([...wrong, rest].filter(Boolean).join(', '))
    setProblem(wrong[0] && problemOf?.(wrong[0]))
    if (next.length > values.length) onChange(next)
  }
  const settle = () => {
    if (typed) take(splitEntries(typed))
  }
  useLeave(settle)

  const onType = (text: string) => {
    setProblem(undefined)
    const parts = splitEntries(text)
    const rest = parts.pop()!
    if (parts.length) take(parts, rest.trimStart())
    else setTyped(text)
  }
  const onPaste = (event: ClipboardEvent) => {
    const text = event.clipboardData.getData('text')
    // The field would put the lines together into one endless word.
    if (!hasSeparator(text)) return
    event.preventDefault()
    take(splitEntries(`${typed}\n${text}`))
  }
  const onKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.nativeEvent.isComposing) return
    if (event.key === 'Enter') {
      // Whoever presses it once more has come to the end of the list, not of the form.
      event.preventDefault()
      settle()
    } else if (event.key === 'Backspace' && !typed && values.length) {
      event.preventDefault()
      setTyped(values.at(-1)!)
      onChange(values.slice(0, -1))
    }
  }

  const shown = problem ?? error
  return (
    <Field id={fieldId} label={label} error={shown}>
      <div
        role="group"
        aria-label={label}
        aria-disabled={disabled}
        className={`quillon-input quillon-list-field ${disabled ? 'pointer-events-none opacity-40' : ''}`}
      >
        {values.map((value) => (
          <span key={value} className="quillon-entry-chip">
            <span className="truncate">{value}</span>
            <button
              type="button"
              disabled={disabled}
              aria-label={t('fields.removeEntry', { name: value })}
              onClick={() => {
                onChange(values.filter((other) => other !== value))
                field.current?.focus()
              }}
            >
              <X size={12} aria-hidden />
            </button>
          </span>
        ))}
        <input
          ref={field}
          id={fieldId}
          value={typed}
          disabled={disabled}
          autoComplete="off"
          placeholder={values.length ? undefined : placeholder}
          aria-invalid={shown ? true : undefined}
          aria-describedby={errorIdOf(fieldId, shown)}
          onChange={(event) => onType(event.target.value)}
          onPaste={onPaste}
          onKeyDown={onKeyDown}
          onBlur={settle}
        />
      </div>
    </Field>
  )
}
