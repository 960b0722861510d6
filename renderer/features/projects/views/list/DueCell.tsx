/*
 * Shows a day as short text and, where it may be changed, as a button that opens a date picker. A
 * picked day goes straight to onChange; the cell itself remembers only whether and how the picker
 * was opened.
 */
import { useRef, useState } from 'react'
import { formatShortDate } from '../../../../ui/format/date-format.ts'
import { DatePickerPopover } from '../../../../ui/dates/DatePicker.tsx'
import type { CardDueState } from '../../../../ui/dates/due-state.ts'
import { CELL_BUTTON } from './cell-button.ts'

interface Props {
  name: string
  /** A day, or null. */
  day: string | null
  state: CardDueState
  /** Absent where it can't be changed. */
  onChange?: ((day: string | null) => void) | undefined
}

const INKS = { overdue: 'text-error', due_soon: 'text-warning' }

/** The day until which a card is wanted, in red when it has passed. */
export function DueCell({ name, day, state, onChange }: Props) {
  const button = useRef<HTMLButtonElement>(null)
  // Undefined while closed. A click made with Enter or Space has a detail of 0 and gives 'by key',
  // which lets the picker take the focus.
  const [opened, setOpened] = useState<'by click' | 'by key'>()
  const text = day ? formatShortDate(day) : '—'
  // A missing day is faint whatever the state says; a day without a state is muted.
  const ink = day ? (state ? INKS[state] : 'text-muted') : 'text-faint'
  if (!onChange) return <span className={ink}>{text}</span>
  return (
    <>
      <button
        ref={button}
        type="button"
        aria-label={`${name}: ${text}`}
        aria-haspopup="dialog"
        aria-expanded={opened !== undefined}
        className={`${CELL_BUTTON} ${ink}`}
        onClick={({ detail }) => setOpened(opened ? undefined : detail ? 'by click' : 'by key')}
      >
        {text}
      </button>
      {opened && (
        <DatePickerPopover
          anchorRef={button}
          value={day}
          takesFocus={opened === 'by key'}
          onSelect={onChange}
          onClose={() => setOpened(undefined)}
        />
      )}
    </>
  )
}
