/*
 * Shows a start and a due date as one field and opens a calendar for the range. Either end may be
 * missing, and the label then says which one is set. Changes go out as a whole range, so clearing
 * sends null for both ends in a single call.
 */
import { useId, useRef, useState } from 'react'
import { useText } from '../../core/i18n.ts'
import { usePresence } from '../behaviour/presence.ts'
import { DateTrigger } from './DateTrigger.tsx'
import { formatDateRangeLabel } from './iso-date.ts'
import { RangeCalendarPopover, type DateRange } from './RangeCalendar.tsx'

interface Props extends DateRange {
  onChange(range: DateRange): void
  label?: string
  placeholder?: string
  disabled?: boolean
  id?: string
  size?: 'default' | 'compact'
}

const LEAVE_MS = 120

export function DateRangeField({
  startDate,
  dueDate,
  onChange,
  label,
  placeholder,
  disabled = false,
  ...props
}: Props) {
  const t = useText()
  const ownId = useId()
  const trigger = useRef<HTMLButtonElement>(null)
  const [open, setOpen] = useState(false)
  const [byKey, setByKey] = useState(false)
  // Stays apart from open so that the popover remains mounted while it leaves.
  const presence = usePresence(open, LEAVE_MS)

  const dates = formatDateRangeLabel(startDate, dueDate) ?? ''
  // A single date needs a word in front: with only a start it is the one for "from", with only a
  // due date the one for "until". Both dates or none get no prefix, so an empty range leaves the
  // text empty.
  const before = dates && !(startDate && dueDate) ? `${t(startDate ? 'dateRange.from' : 'dateRange.until')} ` : ''
  return (
    <>
      <DateTrigger
        ref={trigger}
        id={props.id ?? ownId}
        label={label}
        text={before + dates}
        placeholder={placeholder ?? t('dateRange.placeholder')}
        clearLabel={t('dateRange.clearDates')}
        disabled={disabled}
        open={open}
        compact={props.size === 'compact'}
        onClick={({ detail }) => {
          // A detail of 0 means the click came from a key, and the calendar then takes the focus.
          setByKey(detail === 0)
          setOpen(!open)
        }}
        onClear={() => onChange({ startDate: null, dueDate: null })}
      />
      {presence !== 'absent' && (
        <RangeCalendarPopover
          anchorRef={trigger}
          startDate={startDate}
          dueDate={dueDate}
          onSelect={onChange}
          onClose={() => setOpen(false)}
          closing={presence === 'leaving'}
          takesFocus={byKey}
        />
      )}
    </>
  )
}
