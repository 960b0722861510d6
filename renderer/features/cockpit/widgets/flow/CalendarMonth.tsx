/*
 * Shows a month of due cards as a grid of days, with buttons to change the month and, where there
 * is room, the list of the selected day. Two pieces of state drive it: the month, which decides
 * what is fetched and which days are laid out, and the chosen day. The day really selected is
 * worked out from both at each render, so it is always one that the grid can show. Clicks and
 * arrow keys both go through choose, the buttons through show.
 */
import { ChevronLeft, ChevronRight, RefreshCw, type LucideIcon } from 'lucide-react'
import { useState, type KeyboardEvent } from 'react'
import { fetchCalendar, type CalendarEntry, type CalendarReport } from '../../../../api/cockpit-data.ts'
import { useText } from '../../../../core/i18n.ts'
import { focusHeirOf } from '../../../../ui/behaviour/focus-heir.ts'
import { Button } from '../../../../ui/Button.tsx'
import { formatDate } from '../../../../ui/format/date-format.ts'
import { addDays, type IsoDate } from '../../../../ui/dates/iso-date.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { useWidgetDensity, useWidgetHeight } from '../../kit/density.tsx'
import { HuePill, Legend } from '../../../../ui/figures/legend.tsx'
import { useReport } from '../../kit/report.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { calendarGridDays, entriesByDay, shiftMonth } from './calendar-days.ts'
import { CalendarCell } from './CalendarCell.tsx'
import { DayDetail } from './DayDetail.tsx'
import { DUE_PRIORITIES, DUE_PRIORITY_HUES } from './due-priorities.ts'

/**
 * How many dots a cell gets at each density before it counts the rest.
 */
const DOTS = { xs: 3, sm: 3, md: 4, lg: 5 }
/** Below it the month has no room for the list of a day. */
const DETAIL_HEIGHT = 400
/** Below it the dots of a day stand beside its date. */
const DOTS_HEIGHT = 285
/**
 * Steps in days: up and down are a week, because the grid has seven columns.
 */
const MOVES: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 }
/**
 * One shared array for all days without entries, so that their prop stays the same from render to
 * render.
 */
const NONE: CalendarEntry[] = []

interface Props extends Pick<CockpitWidgetProps, 'data' | 'actions'> {
  icon: LucideIcon
  today: IsoDate
  overdue: number
}

/**
 * Some languages write month names in lower case, but here the name is a title.
 */
const firstUpper = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

export function CalendarMonth({ icon, data, actions, today, overdue }: Props) {
  const t = useText()
  const density = useWidgetDensity()
  // A height of 0 sets no limit: the cells are not low and the detail may show. At 300 the dots
  // stand below the date but the detail is left out; from 400 on it can show as well.
  const height = useWidgetHeight()
  // Year and month, the first seven characters of an ISO date. Days are matched against it with
  // startsWith, so it must keep that form.
  const [month, setMonth] = useState(today.slice(0, 7))
  // Null means that nobody has chosen. A choice that lies outside the current grid is ignored
  // below.
  const [chosen, setChosen] = useState<IsoDate | null>(null)
  const query = useReport<CalendarReport>(data, 'calendar', (org, ws) => fetchCalendar(org, ws, month), month)
  /** Else a month that could not be read would look like a free one. */
  const isKnown = Boolean(query.data)
  // Holds the days around the month as well, so their cells show dots although the total leaves
  // them out.
  const byDay = entriesByDay(query.data?.entries ?? NONE)
  // The days around the month are due in another one.
  const total = query.data?.entries.filter(({ date }) => date?.startsWith(month)).length ?? 0
  // Its first seven days also supply the weekday headings, so it has to run in whole weeks.
  const days = calendarGridDays(month)
  // Without a choice it is today, or the first of another month.
  const selected = chosen && days.includes(chosen) ? chosen : today.startsWith(month) ? today : `${month}-01`
  // Drops the choice, so the selection falls back to today or to the first of the month.
  const show = (next: string) => {
    setMonth(next)
    setChosen(null)
  }
  // The month turns only when the day is not in the grid. A day of the next month that is already
  // visible in the last row is selected where it is; one step past the last cell opens the month
  // of that day.
  const choose = (day: IsoDate) => {
    if (!days.includes(day)) setMonth(day.slice(0, 7))
    setChosen(day)
  }
  const move = (event: KeyboardEvent<HTMLElement>) => {
    const by = MOVES[event.key]
    // Other keys, such as Tab and Enter, keep what they normally do.
    if (!by) return
    // Otherwise the arrows could scroll the page as well.
    event.preventDefault()
    // Counts from the selected day, which exists even before anybody has chosen one.
    choose(addDays(selected, by))
    // Another month is another grid.
    const widget = event.currentTarget.parentElement
    // Waits a frame so that the new selection is rendered. The grid is keyed by month and may have
    // been replaced by then, so the search starts from its parent, which was read while the event
    // was still being handled.
    requestAnimationFrame(() => widget?.querySelector<HTMLElement>('[aria-pressed=true]')?.focus())
  }
  // Governs the total in the title, the legend and the detail; the detail also needs the height.
  const isRoomy = density === 'md' || density === 'lg'
  const title = firstUpper(formatDate(`${month}-01`, { month: 'long', year: 'numeric' }))
  return (
    <>
      <WidgetEyebrow
        icon={icon}
        label={t('cockpit.widgets.calendar')}
        meta={total > 0 && formatNumber(total)}
        trailing={overdue > 0 && <HuePill hue="rose">{t('cockpit.widgets.overduePill', { count: overdue })}</HuePill>}
      />
      <div className="mb-1 flex shrink-0 items-center gap-1">
        <IconButton
          size="sm"
          icon={<ChevronLeft />}
          label={t('cockpit.widgets.calendar.prevMonth')}
          onClick={() => show(shiftMonth(month, -1))}
        />
        <p aria-live="polite" className="flex min-w-0 flex-1 items-center justify-center gap-2 font-medium">
          <span className="truncate">
            {title}
            {isRoomy && total > 0 && (
              <span className="font-normal text-muted">{` · ${t('cockpit.widgets.dueCount', { count: total })}`}</span>
            )}
          </span>
          {query.isFetching && !isKnown && <Spinner size={12} />}
        </p>
        {query.isError && !query.isFetching && !isKnown && (
          <IconButton
            size="sm"
            variant="danger"
            icon={<RefreshCw />}
            label={`${t('common.loadingError')} ${t('common.retry')}`}
            onClick={({ currentTarget }) => {
              // Has to come before the refetch: the button disappears as soon as fetching starts,
              // and it may be holding the focus.
              focusHeirOf(currentTarget).watch()
              void query.refetch()
            }}
          />
        )}
        {!today.startsWith(month) && (
          <Button size="sm" variant="ghost" onClick={() => show(today.slice(0, 7))}>
            {t('cockpit.widgets.calendar.today')}
          </Button>
        )}
        <IconButton
          size="sm"
          icon={<ChevronRight />}
          label={t('cockpit.widgets.calendar.nextMonth')}
          onClick={() => show(shiftMonth(month, 1))}
        />
      </div>
      <div aria-hidden className="grid shrink-0 grid-cols-7 gap-1 text-center text-2xs text-muted">
        {days.slice(0, 7).map((day) => (
          <span key={day}>{formatDate(day, { weekday: 'narrow' })}</span>
        ))}
      </div>
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- its days take the focus */}
      <div
        key={month}
        role="group"
        aria-label={`${t('cockpit.widgets.calendar')}, ${title}`}
        onKeyDown={move}
        className="grid min-h-0 flex-1 animate-fade-in grid-cols-7 grid-rows-6 gap-1"
      >
        {days.map((day) => (
          <CalendarCell
            key={day}
            day={day}
            entries={byDay.get(day) ?? NONE}
            isKnown={isKnown}
            dots={DOTS[density]}
            isLow={height > 0 && height < DOTS_HEIGHT}
            isToday={day === today}
            isOutside={!day.startsWith(month)}
            isSelected={day === selected}
            onSelect={() => choose(day)}
          />
        ))}
      </div>
      {isRoomy && (
        <div className="mt-2 shrink-0">
          <Legend
            entries={DUE_PRIORITIES.map((priority) => ({
              key: priority,
              hue: DUE_PRIORITY_HUES[priority],
              label: t(`cockpit.widgets.priority.${priority}`),
            }))}
          />
        </div>
      )}
      {isRoomy && (height === 0 || height >= DETAIL_HEIGHT) && (
        <DayDetail day={selected} entries={byDay.get(selected) ?? NONE} isKnown={isKnown} actions={actions} />
      )}
    </>
  )
}
