/*
 * Lets the user choose, clear or type-free pick a single day from a calendar that opens at a
 * trigger. DatePicker owns the open state and draws either its own trigger or the caller's; the
 * popover reports a day, asks to be closed and gives the focus back. A presence state lags behind
 * the open state, so the popover can fade out before it is removed.
 */
import { useId, useState, type MouseEvent, type ReactNode, type RefCallback, type RefObject } from 'react'
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { usePresence } from '../behaviour/presence.ts'
import { CalendarPopover } from './CalendarPopover.tsx'
import { DateTrigger } from './DateTrigger.tsx'
import { formatIsoDateShort, parseIsoDate, todayIso, type IsoDate } from './iso-date.ts'
import { MonthCalendar } from './MonthCalendar.tsx'

interface PopoverProps {
  anchorRef: RefObject<HTMLElement | null>
  value: IsoDate | null
  onSelect(day: IsoDate | null): void
  onClose(): void
  closing?: boolean
  /** Opened with a key: the focus goes in, also without a value. */
  takesFocus?: boolean
}

export function DatePickerPopover({ anchorRef, value, onSelect, onClose, ...state }: PopoverProps) {
  const { closing = false, takesFocus = false } = state
  const t = useText()
  const today = todayIso()
  // Only a value that parses steers the calendar. For any other, the focus goes to today if a key
  // opened the popover, and otherwise stays outside.
  const known = parseIsoDate(value) && value
  // Shared by the days and both buttons; null clears the value. The focus returns to the trigger
  // because the popover turns inert while it leaves.
  const pick = (day: IsoDate | null) => {
    onSelect(day)
    onClose()
    anchorRef.current?.focus()
  }
  return (
    <CalendarPopover
      anchorRef={anchorRef}
      ariaLabel={t('datePicker.chooseDate')}
      closing={closing}
      onClose={onClose}
      ownClicks
    >
      <MonthCalendar
        words="datePicker"
        start={known}
        focusOn={known ?? (takesFocus ? today : null)}
        lookOf={(day) => (day === value ? 'chosen' : 'plain')}
        onPick={pick}
      />
      <div className="flex justify-between">
        <Button variant="ghost" size="sm" onClick={() => pick(null)}>
          {t('datePicker.clear')}
        </Button>
        <Button variant="ghost" size="sm" onClick={() => pick(today)}>
          {t('datePicker.today')}
        </Button>
      </div>
    </CalendarPopover>
  )
}

interface Props {
  value: IsoDate | null | undefined
  onChange(day: IsoDate | null): void
  label?: string
  hidesLabel?: boolean
  placeholder?: string
  disabled?: boolean
  id?: string
  size?: 'default' | 'compact'
  /** Draws the trigger in place of the field's own; it must take the ref and call the click action. */
  renderTrigger?(trigger: { ref: RefCallback<HTMLElement>; onClick(event?: MouseEvent): void }): ReactNode
}

/**
 * How long the popover stays in the leaving state once open has turned false.
 */
const LEAVE_MS = 120

export function DatePicker({ value = null, onChange, label, placeholder, disabled = false, ...props }: Props) {
  const t = useText()
  const ownId = useId()
  // Held as state and not in a ref object: the setter serves as callback ref for whatever element
  // renderTrigger draws, and a change renders again with the right anchor.
  const [trigger, setTrigger] = useState<HTMLElement | null>(null)
  const [open, setOpen] = useState(false)
  const [byKey, setByKey] = useState(false)
  const presence = usePresence(open, LEAVE_MS)
  const onClick = (event?: MouseEvent) => {
    // Clicks made with Enter or Space have a detail of 0, those of a pointer 1 or more. A custom
    // trigger that passes no event counts as a pointer.
    setByKey(event?.detail === 0)
    setOpen(!open)
  }
  return (
    <>
      {props.renderTrigger?.({ ref: setTrigger, onClick }) ?? (
        <DateTrigger
          ref={setTrigger}
          id={props.id ?? ownId}
          label={label}
          hidesLabel={props.hidesLabel ?? false}
          compact={props.size === 'compact'}
          text={formatIsoDateShort(value)}
          placeholder={placeholder ?? t('common.select')}
          clearLabel={t('datePicker.clearDate')}
          disabled={disabled}
          open={open}
          onClick={onClick}
          onClear={() => onChange(null)}
        />
      )}
      {presence !== 'absent' && (
        <DatePickerPopover
          anchorRef={{ current: trigger }}
          value={value}
          onSelect={onChange}
          onClose={() => setOpen(false)}
          closing={presence === 'leaving'}
          takesFocus={byKey}
        />
      )}
    </>
  )
}
