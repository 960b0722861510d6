/*
 * Lets a range of days be drawn with two presses on a month calendar, on its own or in a popover.
 * The parent owns the two dates; kept here is only whether a range is half drawn. Each press goes
 * through `pickRangeDay`, the result goes up through `onSelect`, and `onRangeComplete` follows
 * once the range is whole or has been cleared. The popover uses that last call to close itself.
 */
import { useState, type RefObject } from 'react'
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { CalendarPopover } from './CalendarPopover.tsx'
import { formatDateRangeLabel, todayIso, type IsoDate } from './iso-date.ts'
import { MonthCalendar, type DayLook } from './MonthCalendar.tsx'

export interface DateRange {
  startDate: IsoDate | null
  dueDate: IsoDate | null
}

/** What a press on a day makes of the range; a range that is not complete goes on with the next press. */
export function pickRangeDay({ startDate, dueDate }: DateRange, drawing: boolean, day: IsoDate) {
  if (!startDate) return { range: { startDate: day, dueDate }, complete: false }
  // A whole range that is not being drawn starts anew. While drawing, the due date may be an old
  // one that was kept, and the press replaces it.
  if (dueDate && !drawing) return { range: { startDate: day, dueDate: null }, complete: false }
  // ISO days compare as texts in date order: with a start of 2024-05-10, a press on 2024-05-03
  // swaps the two. The same day twice makes a range of one day.
  const [first, last] = day < startDate ? [day, startDate] : [startDate, day]
  return { range: { startDate: first, dueDate: last }, complete: true }
}

interface Props extends DateRange {
  onSelect(range: DateRange): void
  onRangeComplete?(): void
  /** Opened with a key: the focus goes in. */
  takesFocus?: boolean
}

export function RangeCalendar({ startDate, dueDate, onSelect, onRangeComplete, takesFocus = false }: Props) {
  const t = useText()
  // True from the first press to the second. The dates alone cannot tell this, as a kept due date
  // makes a half-drawn range look whole.
  const [drawing, setDrawing] = useState(false)
  const pick = (day: IsoDate) => {
    const { range, complete } = pickRangeDay({ startDate, dueDate }, drawing, day)
    setDrawing(!complete)
    // Comes before `onRangeComplete`, so that the parent has the range before the calendar is
    // closed.
    onSelect(range)
    if (complete) onRangeComplete?.()
  }
  const clear = () => {
    setDrawing(false)
    onSelect({ startDate: null, dueDate: null })
    onRangeComplete?.()
  }
  const lookOf = (day: IsoDate): DayLook => {
    if (day === startDate || day === dueDate) return 'chosen'
    return startDate && dueDate && startDate < day && day < dueDate ? 'between' : 'plain'
  }
  const start = startDate ?? dueDate
  return (
    <div className="flex flex-1 flex-col justify-between gap-2">
      <MonthCalendar
        words="dateRange"
        start={start}
        focusOn={takesFocus ? (start ?? todayIso()) : null}
        lookOf={lookOf}
        onPick={pick}
        keepFocus
      />
      <div className="flex items-center justify-between gap-3">
        <Button variant="ghost" size="sm" onClick={clear}>
          {t('dateRange.clear')}
        </Button>
        <span className="truncate text-xs text-muted">
          {formatDateRangeLabel(startDate, dueDate) ?? t('dateRange.placeholder')}
        </span>
      </div>
    </div>
  )
}

interface PopoverProps extends Props {
  anchorRef: RefObject<HTMLElement | null>
  onClose(): void
  closing?: boolean
}

export function RangeCalendarPopover({ anchorRef, onClose, closing = false, ...calendar }: PopoverProps) {
  const t = useText()
  return (
    <CalendarPopover anchorRef={anchorRef} ariaLabel={t('dateRange.ariaLabel')} closing={closing} onClose={onClose}>
      <RangeCalendar
        {...calendar}
        onRangeComplete={() => {
          // Close first, then give the focus to the anchor, as the focused day or button leaves
          // with the popover.
          onClose()
          anchorRef.current?.focus()
        }}
      />
    </CalendarPopover>
  )
}
