/*
 * Draws a date field's trigger and, while there is something to clear, a second button laid over
 * its right end. It keeps no state: the parent passes the words, the open flag and both handlers,
 * and decides what opening or clearing does. The two buttons are siblings in one relative box,
 * because HTML does not allow a button inside a button.
 */
import { CalendarDays, X } from 'lucide-react'
import type { MouseEvent, Ref } from 'react'

interface Props {
  ref: Ref<HTMLButtonElement>
  /**
   * Must be unique in the page: the label's own id is derived from it, and `aria-labelledby` joins
   * both, so that the field is read as its label followed by its dates.
   */
  id: string
  label: string | undefined
  /** Only screen readers say it. */
  hidesLabel?: boolean
  /** The dates in words, or none. */
  text: string
  placeholder: string
  clearLabel: string
  disabled: boolean
  open: boolean
  compact?: boolean
  onClick(event: MouseEvent): void
  onClear(): void
}

/** The button of a date field, with its label above and its clear button inside its right end. */
export function DateTrigger({ ref, id, label, text, placeholder, clearLabel, disabled, open, ...props }: Props) {
  const { hidesLabel = false, compact = false, onClick, onClear } = props
  // An empty text stands for no dates. A disabled field still shows its dates but cannot be
  // cleared.
  const clearable = text !== '' && !disabled
  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      {label && (
        <label
          id={`${id}-label`}
          htmlFor={id}
          className={hidesLabel ? 'sr-only' : 'w-fit text-xs leading-4 font-semibold text-muted'}
        >
          {label}
        </label>
      )}
      <div className="relative">
        <button
          ref={ref}
          id={id}
          type="button"
          disabled={disabled}
          aria-haspopup="dialog"
          aria-expanded={open}
          aria-labelledby={label ? `${id}-label ${id}` : undefined}
          onClick={onClick}
          className={`quillon-select-trigger quillon-input ${compact ? 'quillon-input-compact' : ''}`}
        >
          <CalendarDays size={14} aria-hidden className="shrink-0 text-muted" />
          <span className={`min-w-0 flex-1 truncate text-left ${text ? '' : 'text-faint'} ${clearable ? 'pr-5' : ''}`}>
            {text || placeholder}
          </span>
        </button>
        {clearable && (
          <button
            type="button"
            aria-label={clearLabel}
            onClick={({ currentTarget }) => {
              // It goes away with the dates.
              currentTarget.parentElement!.querySelector('button')!.focus()
              // Called after the focus has moved, since an empty text unmounts this button and
              // would take the focus with it.
              onClear()
            }}
            className="absolute inset-y-0 right-2 my-auto grid size-6 place-items-center rounded-sm text-muted hover:bg-press hover:text-ink"
          >
            <X size={14} aria-hidden />
          </button>
        )}
      </div>
    </div>
  )
}
