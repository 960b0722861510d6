/*
 * Shows what is due, either as a card for today or as a whole month, depending on the widget's
 * density. The report for today's month is read first, and ReportBody hands its result to the
 * chosen view. The small view gets the entries of today and the overdue count, while CalendarMonth
 * gets the overdue count but not the entries.
 */
import { CalendarDays } from 'lucide-react'
import { fetchCalendar, type CalendarEntry, type CalendarReport } from '../../../../api/cockpit-data.ts'
import { useText } from '../../../../core/i18n.ts'
import { formatDate } from '../../../../ui/format/date-format.ts'
import { toIsoDate } from '../../../../ui/dates/iso-date.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { isXsDensity, useWidgetDensity, useWidgetWidth } from '../../kit/density.tsx'
import { HuePill } from '../../../../ui/figures/legend.tsx'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { HueDot } from '../../kit/ScrollList.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { CalendarMonth } from './CalendarMonth.tsx'
import { DUE_PRIORITY_HUES } from './due-priorities.ts'

/**
 * Least widget width at which TodayCard puts titles beside the date instead of a bare count below
 * it.
 */
const WIDE = 300
/**
 * Titles that the wide card lists before it sums up the rest as a number.
 */
const SHOWN = 2

interface TodayProps {
  day: string
  entries: readonly CalendarEntry[]
  overdue: number
}

/** The day with what is due on it, where a month finds no room. */
function TodayCard({ day, entries, overdue }: TodayProps) {
  const t = useText()
  const isWide = useWidgetWidth() >= WIDE
  const due = entries.length
    ? t('cockpit.widgets.calendar.dueToday', { count: entries.length })
    : t('cockpit.widgets.calendar.allClear')
  // With nothing overdue this is false, which drops both the pill and the last part of the label.
  const late = overdue > 0 && t('cockpit.widgets.overduePill', { count: overdue })
  const pill = late && <HuePill hue="rose">{late}</HuePill>
  const date = (
    <span className="grid shrink-0 justify-items-center text-2xs font-semibold tracking-[0.04em] text-muted uppercase">
      {formatDate(day, { weekday: 'short' })}
      <span className="font-figure text-[clamp(30px,18cqw,44px)] leading-none font-bold text-ink">
        {formatDate(day, { day: 'numeric' })}
      </span>
      {formatDate(day, { month: 'short' })}
    </span>
  )
  // An element with the role "img" is read as one image, so its label has to carry the day, the
  // due count and the overdue count by itself.
  const label = `${formatDate(day, { weekday: 'long', day: 'numeric', month: 'long' })} — ${due}${late ? `, ${late}` : ''}`
  if (!isWide)
    return (
      <div
        role="img"
        aria-label={label}
        className="@container grid min-h-0 flex-1 place-content-center justify-items-center gap-1 overflow-hidden"
      >
        {date}
        {pill}
        <span className="flex items-center gap-1 text-xs leading-4 text-muted">
          <CalendarDays size={12} aria-hidden />
          {due}
        </span>
      </div>
    )
  // With five entries this lists the first two titles in the report's order and then "+3"; with
  // two or fewer there is no remainder, and with none the free text stands instead.
  return (
    <div role="img" aria-label={label} className="@container flex min-h-0 flex-1 items-center gap-4 overflow-hidden">
      {date}
      <span className="grid min-w-0 flex-1 gap-0.5 border-l border-line pl-4">
        <span className="text-2xs font-semibold tracking-[0.04em] text-muted uppercase">
          {t('cockpit.widgets.calendar.today')}
        </span>
        {entries.slice(0, SHOWN).map(({ id, title, priority }) => (
          <span key={id} style={hueStyle(DUE_PRIORITY_HUES[priority])} className="flex items-center gap-2">
            <HueDot />
            <span className="truncate">{title}</span>
          </span>
        ))}
        {entries.length > SHOWN && <span className="text-xs text-muted">+{formatNumber(entries.length - SHOWN)}</span>}
        {!entries.length && <span className="text-muted">{t('cockpit.widgets.dueFree')}</span>}
        {pill && <span className="mt-1">{pill}</span>}
      </span>
    </div>
  )
}

/** The cards that are due, by their days. */
export default function CalendarWidget({ data, actions }: CockpitWidgetProps) {
  const isXs = isXsDensity(useWidgetDensity())
  // This computer's day: in the evening Greenwich is a day ahead of California.
  const today = toIsoDate(new Date(useNow('day')))
  // The first seven characters of an ISO day are its month, so "2026-01-15" gives "2026-01".
  const month = today.slice(0, 7)
  // The month goes into the fetch and also to useReport as an argument of its own, so both must
  // stay the same value. Further down, the key on CalendarMonth makes React mount it anew for
  // another workspace, so no local state is carried over.
  const current = useReport<CalendarReport>(data, 'calendar', (org, ws) => fetchCalendar(org, ws, month), month)
  return (
    <ReportBody query={current}>
      {({ overdue, entries }) =>
        isXs ? (
          <TodayCard day={today} overdue={overdue} entries={entries.filter(({ date }) => date === today)} />
        ) : (
          <CalendarMonth
            key={`${data.orgSlug}/${data.wsSlug}`}
            icon={CalendarDays}
            data={data}
            actions={actions}
            today={today}
            overdue={overdue}
          />
        )
      }
    </ReportBody>
  )
}
