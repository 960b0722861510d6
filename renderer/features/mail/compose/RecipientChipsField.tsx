import { X } from 'lucide-react'
import { useId, useState, type KeyboardEvent, type ReactNode } from 'react'
import type { MailPerson } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import { isNobodyWriting } from '../../../ui/behaviour/expect-field.ts'

interface Props {
  label: string
  values: readonly string[]
  /** What is typed and is no address yet. */
  pending: string
  error?: string | undefined
  isDisabled: boolean
  takesFocus?: boolean
  onPendingChange(text: string): void
  onCommit(): void
  onRemove(address: string): void
  suggestions?: readonly MailPerson[]
  onSuggestion?(person: MailPerson): void
  /** More controls at the end of the row. */
  children?: ReactNode
}

/** Addresses as chips, with a field for more. Enter, comma and semicolon end an address. */
export function RecipientChipsField({ label, values, pending, error, isDisabled, suggestions = [], ...props }: Props) {
  const t = useText()
  const id = useId()
  const [marked, setMarked] = useState(-1)
  const isOpen = suggestions.length > 0 && props.onSuggestion !== undefined
  const choose = (person: MailPerson) => {
    setMarked(-1)
    props.onSuggestion?.(person)
  }
  const onKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.nativeEvent.isComposing) return
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    const chosen = isOpen ? suggestions[marked] : undefined
    if (isOpen && step)
      setMarked((marked + step + suggestions.length + (marked < 0 && step < 0 ? 1 : 0)) % suggestions.length)
    else if (event.key === 'Enter' && chosen) choose(chosen)
    else if (['Enter', ',', ';'].includes(event.key)) props.onCommit()
    else if (event.key === 'Backspace' && !pending && values.length) return props.onRemove(values.at(-1)!)
    else return
    event.preventDefault()
  }
  return (
    <div className="relative border-b border-line">
      <div className="flex min-h-10 items-start gap-2 py-1.5">
        <label htmlFor={id} className="w-14 shrink-0 pt-1.5 text-xs text-muted">
          {label}
        </label>
        <div className="flex min-w-0 flex-1 flex-wrap items-center gap-1.5">
          {values.map((address) => (
            <span
              key={address}
              className="inline-flex h-7 max-w-full items-center gap-1 rounded-md border border-line bg-press pr-0.5 pl-2 text-xs"
            >
              <span className="truncate select-text">{address}</span>
              <button
                type="button"
                disabled={isDisabled}
                aria-label={`${label}: ${address} · ${t('common.remove')}`}
                onClick={() => props.onRemove(address)}
                className="grid size-6 shrink-0 place-items-center rounded-sm text-muted hover:bg-hover hover:text-ink"
              >
                <X size={12} aria-hidden />
              </button>
            </span>
          ))}
          <input
            id={id}
            type="text"
            inputMode="email"
            autoComplete="off"
            role="combobox"
            aria-expanded={isOpen}
            aria-controls={isOpen ? `${id}-people` : undefined}
            aria-activedescendant={isOpen && marked >= 0 ? `${id}-${marked}` : undefined}
            aria-invalid={error ? true : undefined}
            aria-describedby={error ? `${id}-error` : undefined}
            autoFocus={props.takesFocus === true && isNobodyWriting()}
            disabled={isDisabled}
            placeholder={values.length ? '' : t('mail.recipientPlaceholder')}
            value={pending}
            onChange={({ currentTarget }) => {
              setMarked(-1)
              props.onPendingChange(currentTarget.value)
            }}
            onKeyDown={onKeyDown}
            onBlur={props.onCommit}
            className="h-7 min-w-20 flex-1 bg-transparent outline-none placeholder:text-faint"
          />
        </div>
        {props.children}
      </div>
      {error && (
        <p id={`${id}-error`} role="alert" className="pb-2 pl-16 text-xs text-error">
          {error}
        </p>
      )}
      {isOpen && (
        <div
          id={`${id}-people`}
          role="listbox"
          aria-label={label}
          className="quillon-dropdown absolute! top-full! left-16! z-10 mt-1 max-h-64 w-72 max-w-[calc(100%-4rem)] overflow-y-auto p-1"
        >
          {suggestions.map((person, at) => (
            // oxlint-disable-next-line jsx-a11y/click-events-have-key-events -- the arrow keys of the field reach it
            <div
              key={person.email}
              id={`${id}-${at}`}
              role="option"
              tabIndex={-1}
              aria-selected={at === marked}
              // The field keeps the focus, or leaving it would take what was typed for an address.
              onMouseDown={(event) => event.preventDefault()}
              onClick={() => choose(person)}
              className="grid cursor-default rounded-md px-2.5 py-1.5 text-xs hover:bg-hover aria-selected:bg-press"
            >
              <span className="truncate font-medium">{person.name || person.email}</span>
              <span className="truncate text-muted">{person.email}</span>
            </div>
          ))}
        </div>
      )}
    </div>
  )
}
