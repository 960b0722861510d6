/*
 * Charts how many cards fall due on each day of a configurable horizon, stacked by priority. The
 * small view reduces the report to its fullest day through worstDay, and the larger one shows
 * either an empty state or columns with a legend and an axis. Legend, column parts and tooltips
 * all walk through DUE_PRIORITIES, which keeps their order the same, and totalOf gives the sum of
 * a day to both worstDay and the tooltips.
 */
import { CalendarRange } from 'lucide-react'
import { fetchDueDateLoad, type DueDateLoadReport, type DuePriority } from '../../../../api/cockpit-data.ts'
import { useText } from '../../../../core/i18n.ts'
import { formatShortDate } from '../../../../ui/format/date-format.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { ColumnChart } from '../../../../ui/figures/ColumnChart.tsx'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { Axis, HuePill, Legend } from '../../../../ui/figures/legend.tsx'
import { readConfigOption } from '../../kit/options.ts'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow, type WidgetTone } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { DUE_PRIORITIES, DUE_PRIORITY_HUES } from './due-priorities.ts'

type Day = DueDateLoadReport['days'][number]
/**
 * Adds up the priorities in DUE_PRIORITIES only, so a priority missing from that list would be
 * missing from the totals as well.
 */
const totalOf = (day: Day) => DUE_PRIORITIES.reduce((sum, priority) => sum + day[priority], 0)

/** How much worse than the others the fullest day is. */
export function worstDay({ days, avgPerDay }: DueDateLoadReport): { date: string; total: number; tone: WidgetTone } {
  // This start value is also the result when no day has a card: no date and a total of 0.
  let worst = { date: '', total: 0 }
  // The comparison is strict, so the earliest in the list wins a tie: totals of 3, 5 and 5 give
  // the second day.
  for (const day of days) if (totalOf(day) > worst.total) worst = { date: day.date, total: totalOf(day) }
  // An average of 0 would make the division NaN or Infinity, and Infinity would pass as "danger".
  const ratio = avgPerDay > 0 ? worst.total / avgPerDay : 0
  // With an average of 2 cards a day, a fullest day of 4 has the ratio 2 and is "danger", 3 has
  // 1.5 and is "warning", and 2 stays "neutral". The higher limit has to be tested first.
  return { ...worst, tone: ratio >= 2 ? 'danger' : ratio >= 1.5 ? 'warning' : 'neutral' }
}

/** How many cards are due on each of the coming days. */
export default function DueDateLoadWidget({ data, config }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  // The horizon is stored as a string and becomes a number for the fetch and for useReport, which
  // must both get the same value.
  const horizon = Number(readConfigOption(config, 'horizonDays', ['35', '14', '60', '90'], '35'))
  const query = useReport(data, 'due-date-load', (org, ws) => fetchDueDateLoad(org, ws, horizon), horizon)
  // The key is built from the priority, so each priority needs a text under this prefix.
  const nameOf = (priority: DuePriority) => t(`cockpit.widgets.priority.${priority}`)
  return (
    <ReportBody query={query}>
      {(report) => {
        const { days, totalDue, overdue, avgPerDay, horizonDays } = report
        if (isXs) {
          // The small view has no empty state: without due cards it shows 0 in the neutral tone,
          // and the empty date leaves out the line below.
          const worst = worstDay(report)
          return (
            <WidgetBigNumber
              icon={CalendarRange}
              value={formatNumber(worst.total)}
              label={t('cockpit.widgets.dueDateLoad.glance')}
              tone={worst.tone}
              sub={worst.date && formatShortDate(worst.date)}
            />
          )
        }
        // Overdue cards alone are enough to get past this, because the pill in the heading still
        // has something to tell.
        if (!totalDue && !overdue)
          return (
            <WidgetEmptyState
              icon={CalendarRange}
              tone="positive"
              title={t('cockpit.widgets.dueDateLoad.empty')}
              hint={t('cockpit.widgets.dueDateLoad.emptyHint')}
            />
          )
        // Two high cards and one low card give the two names with their counts, joined by a dot,
        // and priorities at zero are left out. A day without cards joins to an empty string, which
        // is falsy, so the free text takes over.
        const subOf = (day: Day) =>
          DUE_PRIORITIES.filter((priority) => day[priority] > 0)
            .map((priority) => `${nameOf(priority)} ${formatNumber(day[priority])}`)
            .join(' · ') || t('cockpit.widgets.dueFree')
        // The axis takes its ends from the first and last entry of days, so these have to come in
        // date order; without days both ends stay blank.
        return (
          <>
            <WidgetEyebrow
              icon={CalendarRange}
              hue="amber"
              label={t('cockpit.widgets.dueDateLoad')}
              meta={formatNumber(totalDue)}
              trailing={
                overdue > 0 && <HuePill hue="rose">{t('cockpit.widgets.overduePill', { count: overdue })}</HuePill>
              }
            />
            <Legend
              entries={DUE_PRIORITIES.map((priority) => ({
                key: priority,
                hue: DUE_PRIORITY_HUES[priority],
                label: nameOf(priority),
              }))}
            />
            <div className="mt-2 flex min-h-0 flex-1 flex-col">
              <ColumnChart
                label={t('cockpit.widgets.dueDateLoad')}
                mean={avgPerDay}
                hasGuide
                columns={days.map((day) => ({
                  key: day.date,
                  parts: DUE_PRIORITIES.map((priority) => ({
                    key: priority,
                    hue: DUE_PRIORITY_HUES[priority],
                    value: day[priority],
                  })),
                  tip: {
                    title: formatShortDate(day.date),
                    value: t('cockpit.widgets.dueCount', { count: totalOf(day) }),
                    sub: subOf(day),
                  },
                }))}
              />
              <Axis
                from={days[0] ? formatShortDate(days[0].date) : ''}
                label={t('cockpit.widgets.dueDateLoad.axis', { count: horizonDays })}
                until={days.length ? formatShortDate(days.at(-1)!.date) : ''}
              />
            </div>
          </>
        )
      }}
    </ReportBody>
  )
}
