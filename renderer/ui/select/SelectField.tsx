/*
 * Renders a select as a button with an optional label and hint, and mounts SelectDropdown below it
 * when opened. The open state lives here, and the dropdown reports back through onChoose and
 * onClose. usePresence stretches the closing: while it says "leaving", the dropdown is still
 * mounted with closing set, and at "absent" it goes. The chosen value belongs to the caller, who
 * gets it through onChange.
 */
import { ChevronDown } from 'lucide-react'
import { useId, useRef, useState, type ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import { usePresence } from '../behaviour/presence.ts'
import { OptionMark } from './Option.tsx'
import type { SelectOption } from './options.ts'
import { SelectDropdown, type DropdownLook } from './SelectDropdown.tsx'

interface Props<Value extends string> extends DropdownLook {
  value: Value | null | undefined
  options: SelectOption<Value>[]
  onChange(value: Value): void
  placeholder?: string
  label?: string
  /**
   * Takes precedence over label when the button and the list are named.
   */
  ariaLabel?: string
  /** What the chosen one means, below the field. */
  hint?: ReactNode
  ariaInvalid?: boolean
  ariaDescribedBy?: string
  id?: string
  disabled?: boolean
  className?: string
  triggerClassName?: string
}

const LEAVE_MS = 120

export function SelectField<Value extends string>({ value, options, onChange, id, ...props }: Props<Value>) {
  const { label, ariaLabel, hint, ariaInvalid, disabled = false, className = '', triggerClassName } = props
  const t = useText()
  const ownId = useId()
  const triggerId = id ?? ownId
  // The ids of label, hint and popup derive from one base, so it must be unique in the page. An id
  // of "size" gives "size-options", and "size-options-popup" when there are groups.
  const listId = `${triggerId}-options`
  const trigger = useRef<HTMLButtonElement>(null)
  const [open, setOpen] = useState(false)
  // A field disabled while open closes during this render, and does not spring open when it is
  // enabled again.
  if (disabled && open) setOpen(false)
  const presence = usePresence(open, LEAVE_MS)

  // Undefined when the value matches no option; the button then shows the placeholder.
  const chosen = options.find((option) => option.value === value)
  const placeholder = props.placeholder ?? t('common.select')
  const grouped = options.some(({ group }) => group)
  // aria-label replaces the button's content for screen readers, so the chosen label is joined to
  // it: "Size" and "Large" give "Size Large". The Set keeps equal texts from being read twice. A
  // hint takes the place of ariaDescribedBy.
  return (
    <div className={`flex min-w-0 flex-col gap-1.5 ${className}`}>
      {label && (
        <label
          id={`${triggerId}-label`}
          htmlFor={triggerId}
          className="w-fit text-xs leading-4 font-semibold text-muted"
        >
          {label}
        </label>
      )}
      <button
        ref={trigger}
        type="button"
        id={triggerId}
        disabled={disabled}
        aria-haspopup={grouped ? 'dialog' : 'listbox'}
        aria-expanded={open}
        aria-controls={open ? (grouped ? `${listId}-popup` : listId) : undefined}
        aria-label={ariaLabel && [...new Set([ariaLabel, chosen?.label ?? placeholder])].join(' ')}
        aria-labelledby={label && !ariaLabel ? `${triggerId}-label ${triggerId}` : undefined}
        {...(ariaInvalid && { 'aria-invalid': true })}
        aria-describedby={hint ? `${triggerId}-hint` : props.ariaDescribedBy}
        className={`quillon-select-trigger ${triggerClassName ?? 'quillon-input'}`}
        onClick={() => setOpen(!open)}
        onKeyDown={(event) => {
          // Enter and Space need no case here, since the browser turns them into a click on a
          // button.
          if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return
          // Keeps the arrow key from scrolling the page.
          event.preventDefault()
          setOpen(true)
        }}
      >
        {chosen && <OptionMark {...chosen} />}
        <span className={`min-w-0 flex-1 truncate text-left ${chosen ? '' : 'text-faint'}`}>
          {chosen?.label ?? placeholder}
        </span>
        <ChevronDown
          size={14}
          aria-hidden
          className={`shrink-0 text-muted transition-transform ${open ? 'rotate-180' : ''}`}
        />
      </button>
      {hint && (
        <div id={`${triggerId}-hint`} className="grid gap-1 text-xs leading-4.5 text-muted">
          {hint}
        </div>
      )}
      {presence !== 'absent' && !disabled && (
        <SelectDropdown
          {...props}
          trigger={trigger}
          listId={listId}
          name={ariaLabel ?? label ?? placeholder}
          value={value}
          options={options}
          closing={presence === 'leaving'}
          onClose={() => setOpen(false)}
          onChoose={(next) => {
            // Runs even if the option chosen is the current one, so onChange can receive an
            // unchanged value.
            onChange(next)
            setOpen(false)
          }}
        />
      )}
    </div>
  )
}
