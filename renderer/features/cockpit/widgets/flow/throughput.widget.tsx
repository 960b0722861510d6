/*
 * Shows how many cards get finished per week and how long they take, as two tiles with a column
 * chart below. The report is checked for finished cards first, then the size of the widget decides
 * how much is drawn: one figure, the tiles alone, or tiles and chart. The weekly counts feed both
 * the small curve in the tile and the columns, so the two tell the same story at different sizes.
 */
import { Activity, Gauge, Timer } from 'lucide-react'
import { fetchThroughput } from '../../../../api/cockpit-data.ts'
import { useText } from '../../../../core/i18n.ts'
import { formatShortDate } from '../../../../ui/format/date-format.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { ColumnChart } from '../../../../ui/figures/ColumnChart.tsx'
import { isXsDensity, useWidgetDensity, useWidgetHeight } from '../../kit/density.tsx'
import { Axis } from '../../../../ui/figures/legend.tsx'
import { formatDays } from '../../kit/options.ts'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow, WidgetSparkTile, WidgetTileGrid } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'

/** Below it the tiles alone find room. */
const CHART_HEIGHT = 210

/** How many cards are finished each week, and how long they take. */
export default function ThroughputWidget({ data }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  // Read apart from the density, because a widget that isn't of the smallest size can still be too
  // low for the chart.
  const height = useWidgetHeight()
  const query = useReport(data, 'throughput', fetchThroughput)
  return (
    <ReportBody query={query}>
      {({ weeks, totalCompleted, avgPerWeek, medianCycleDays, p75CycleDays }) => {
        // Worked out ahead of the empty check because two views share it, so formatDays also gets
        // the median of a report in which nothing was finished.
        const median = formatDays(medianCycleDays)
        // Comes before the smallest size, unlike a plain count: a median of no cards says nothing,
        // so even the small widget shows the empty state.
        if (!totalCompleted)
          return (
            <WidgetEmptyState
              icon={Activity}
              title={t('cockpit.widgets.throughput.empty')}
              hint={t('cockpit.widgets.throughput.emptyHint')}
            />
          )
        // The smallest size keeps the typical duration and leaves out the count.
        if (isXs)
          return (
            <WidgetBigNumber
              icon={Activity}
              value={median}
              label={t('cockpit.widgets.throughput.glanceCycle')}
              tone="positive"
            />
          )
        // The chart is drawn from a height of 210 on, and also at 0, so a widget without a height
        // yet isn't taken for a low one; 209 leaves the tiles alone. The weeks must come oldest
        // first with the running one last: the last column is the strong one, and the axis reads
        // from the first week's date to this week. Each weekStart is also a column's key, so it
        // may occur only once. The first week is looked up with a guard, as the total doesn't
        // prove that the list has entries.
        return (
          <>
            <WidgetEyebrow
              icon={Activity}
              hue="emerald"
              label={t('cockpit.widgets.throughput')}
              meta={formatNumber(totalCompleted)}
            />
            <div className="flex shrink-0">
              <WidgetTileGrid>
                <WidgetSparkTile
                  icon={Timer}
                  hue="emerald"
                  label={t('cockpit.widgets.throughput.cycle')}
                  value={median}
                  detail={t('cockpit.widgets.throughput.p75', { value: formatNumber(p75CycleDays) })}
                />
                <WidgetSparkTile
                  icon={Gauge}
                  hue="blue"
                  label={t('cockpit.widgets.throughput.rate')}
                  value={avgPerWeek}
                  detail={t('cockpit.widgets.throughput.completedTotal', { count: totalCompleted })}
                  spark={weeks.map(({ completed }) => completed)}
                />
              </WidgetTileGrid>
            </div>
            {(height === 0 || height >= CHART_HEIGHT) && (
              <div className="mt-3 flex min-h-0 flex-1 flex-col">
                <ColumnChart
                  label={t('cockpit.widgets.throughput.perWeek')}
                  stub={3}
                  columns={weeks.map(({ weekStart, completed }, at) => ({
                    key: weekStart,
                    parts: [{ key: 'completed', hue: 'emerald', value: completed }],
                    isStrong: at === weeks.length - 1,
                    tip: {
                      title: formatShortDate(weekStart),
                      value: t('cockpit.widgets.throughput.tipCompleted', { count: completed }),
                    },
                  }))}
                />
                <Axis
                  from={weeks[0] ? formatShortDate(weeks[0].weekStart) : ''}
                  label={t('cockpit.widgets.throughput.perWeek')}
                  until={t('cockpit.widgets.throughput.thisWeek')}
                />
              </div>
            )}
          </>
        )
      }}
    </ReportBody>
  )
}
