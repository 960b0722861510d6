/*
 * Shows one month as a grid of day buttons and lets the arrow keys walk through it, across month
 * ends too. The parent owns the chosen days: it colours them through `lookOf` and hears of presses
 * through `onPick`. Kept here are only the month on show and the day the keys have reached. A key
 * press sets both, the grid is drawn again, and an effect then focuses the new day's button.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useEffect, useRef, useState, type KeyboardEvent } from 'react'
import { useText } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'
import { formatCalendarDay } from '../format/date-format.ts'
import { IconButton } from '../IconButton.tsx'
import { addDays, buildMonthGrid, parseIsoDate, todayIso, type IsoDate } from './iso-date.ts'

const WEEKDAYS = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'] as const
const MONTHS = [
  'january',
  'february',
  'march',
  'april',
  'may',
  'june',
  'july',
  'august',
  'september',
  'october',
  'november',
  'december',
] as const
/**
 * Days to move for each arrow key; up and down go a whole week, which is one row of the grid.
 */
const STEPS: Record<string, number> = { ArrowRight: 1, ArrowLeft: -1, ArrowDown: 7, ArrowUp: -7 }

export type DayLook = 'chosen' | 'between' | 'plain'

interface Props {
  /** The namespace of its words. */
  words: 'datePicker' | 'dateRange'
  /** The day whose month is shown first. */
  start: IsoDate | null
  /** The day that has the focus at once. */
  focusOn?: IsoDate | null
  /**
   * Asked twice for each day at every render, so it should be quick and change nothing.
   */
  lookOf(day: IsoDate): DayLook
  onPick(day: IsoDate): void
  /** A press leaves the focus where it is, so that the calendar works inside a menu. */
  keepFocus?: boolean
}

/**
 * Months count from 0 here, as in `Date`. A day that is null or does not parse gives the current
 * month.
 */
const monthOf = (day: IsoDate | null) => {
  const date = parseIsoDate(day) ?? new Date()
  return { year: date.getFullYear(), month: date.getMonth() }
}

export function MonthCalendar({ words, start, focusOn = null, lookOf, onPick, keepFocus = false }: Props) {
  const t = useText()
  const grid = useRef<HTMLDivElement>(null)
  // `start` is read only at mount, so picking a day in the parent does not turn the page.
  const [{ year, month }, setShown] = useState(() => monthOf(start))
  const [focused, setFocused] = useState(focusOn)
  const today = todayIso()
  const cells = buildMonthGrid(year, month)
  // Just one day can be reached with Tab: the first of these that lies in the month on show. If
  // none does, the grid falls back on its first day, so that it never drops out of the Tab order.
  const tabStop = [focused, parseIsoDate(start) && start, today].find((day) => day && cells.includes(day))

  // Runs after the render, when the button of a day in another month exists. Turning the page with
  // the chevrons leaves `focused` as it is and so does not pull the focus.
  useEffect(() => {
    if (focused) grid.current?.querySelector<HTMLElement>(`[data-date="${focused}"]`)?.focus()
  }, [focused])

  const turn = (by: number) => {
    // `Date` carries the month over: January 2024 with -1 is month -1 of 2024, which becomes
    // December 2023.
    const first = new Date(year, month + by, 1)
    setShown({ year: first.getFullYear(), month: first.getMonth() })
  }
  const onKeyDown = (event: KeyboardEvent, day: IsoDate) => {
    const step = STEPS[event.key]
    if (!step) return
    event.preventDefault()
    // Keeps the arrow from also moving something around the calendar, such as a menu.
    event.stopPropagation()
    // ArrowDown on 2024-05-30 gives 2024-06-06, and the page turns to June in the same render.
    const next = addDays(day, step)
    setFocused(next)
    setShown(monthOf(next))
  }

  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-center justify-between">
        <IconButton
          size="sm"
          icon={<ChevronLeft />}
          label={t(`${words}.prevMonth`)}
          tooltip={false}
          onClick={() => turn(-1)}
        />
        <span aria-live="polite" className="text-sm font-semibold capitalize">
          {t(`${words}.month.${MONTHS[month]!}` as TextKey)} {year}
        </span>
        <IconButton
          size="sm"
          icon={<ChevronRight />}
          label={t(`${words}.nextMonth`)}
          tooltip={false}
          onClick={() => turn(1)}
        />
      </div>
      {/* Always six weeks high: nothing moves under the pointer from month to month. */}
      <div ref={grid} className="quillon-month">
        {WEEKDAYS.map((weekday) => (
          <span key={weekday} className="text-center text-2xs text-faint">
            {t(`${words}.weekday.${weekday}`)}
          </span>
        ))}
        {cells.map((day, cell) =>
          day ? (
            <button
              key={day}
              type="button"
              data-date={day}
              data-look={lookOf(day)}
              tabIndex={day === (tabStop ?? cells.find(Boolean)) ? 0 : -1}
              aria-label={formatCalendarDay(day, { year: 'numeric' })}
              aria-pressed={lookOf(day) === 'chosen'}
              aria-current={day === today ? 'date' : undefined}
              className="quillon-day"
              onMouseDown={(event) => {
                // Cancelling the mouse press stops the browser from focusing the day; the click
                // still comes.
                if (keepFocus) event.preventDefault()
              }}
              onClick={() => onPick(day)}
              onKeyDown={(event) => onKeyDown(event, day)}
            >
              {Number(day.slice(-2))}
            </button>
          ) : (
            // oxlint-disable-next-line react/no-array-index-key -- an empty cell is its place
            <span key={cell} />
          ),
        )}
      </div>
    </div>
  )
}
