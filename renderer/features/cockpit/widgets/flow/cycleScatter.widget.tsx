/*
 * Plots finished cards by when they ended and how many days they took, against the p50 and p85 of
 * the same report. The widget turns its configured window into a number of days, fetches the
 * report and picks an empty state, a single p85 figure or the full chart. ScatterChart leaves the
 * geometry to cyclePlot and passes the resulting percentages on to the plot, its marks and the
 * shaded band.
 */
import { ChartScatter } from 'lucide-react'
import { fetchCycleScatter, type CycleScatterReport } from '../../../../api/cockpit-data.ts'
import { useText } from '../../../../core/i18n.ts'
import { formatShortDate } from '../../../../ui/format/date-format.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { DotPlot, PlotMark } from '../../../../ui/figures/DotPlot.tsx'
import { Axis, HuePill, Legend } from '../../../../ui/figures/legend.tsx'
import { formatDays, readConfigOption } from '../../kit/options.ts'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { cyclePlot } from './cycle-plot.ts'

/**
 * The time axis ends at readAt, in milliseconds, and starts one window earlier.
 */
function ScatterChart({ report, readAt }: { report: CycleScatterReport; readAt: number }) {
  const t = useText()
  const { p50, p85, total, breaching } = report
  // Vertical positions are percentages from the top, so zero days lies at 100. With a longest
  // cycle of 20 and a p85 of 10, yMax is 21.6 and p85y about 53.7, and a band of that height from
  // the top covers just the area slower than p85. When p85 is 0, hasBands is false: the pill, band
  // and marks disappear and no dot counts as an outlier.
  const { start, hasBands, yMax, p50y, p85y, dots } = cyclePlot(report, readAt)
  // The number comes from the report and not from the dots, because cyclePlot drops points whose
  // time can't be read. The same text serves the legend row and the plot's label.
  const outliers = t('cockpit.widgets.cycleScatter.outliers', { count: breaching })
  // The upper axis figure is rounded for display only: a yMax of 21.6 reads as 22 days while the
  // dots keep the exact scale.
  return (
    <>
      <WidgetEyebrow
        icon={ChartScatter}
        hue="sky"
        label={t('cockpit.widgets.cycleScatter')}
        meta={formatNumber(total)}
        trailing={
          hasBands && <HuePill hue="sky">{t('cockpit.widgets.cycleScatter.sle', { value: formatDays(p85) })}</HuePill>
        }
      />
      <div className="flex shrink-0 justify-between gap-3 text-xs">
        <Legend
          entries={[
            { key: 'p50', hue: 'amber', label: t('cockpit.widgets.agingWip.p50', { value: formatDays(p50) }) },
            { key: 'p85', hue: 'rose', label: t('cockpit.widgets.agingWip.p85', { value: formatDays(p85) }) },
          ]}
        />
        {breaching > 0 && <span className="text-rose">{outliers}</span>}
      </div>
      <div className="mt-2 flex min-h-0 flex-1 gap-1.5">
        <p className="flex w-9 shrink-0 flex-col justify-between text-right text-2xs text-muted tabular-nums">
          <span>{formatDays(Math.round(yMax))}</span>
          <span>{formatDays(0)}</span>
        </p>
        <DotPlot
          label={`${t('cockpit.widgets.cycleScatter')}: ${formatNumber(total)}, ${outliers}`}
          dots={dots}
          tipOf={({ point, isOutlier }) => ({
            title: point.title,
            value: isOutlier
              ? t('cockpit.widgets.agingWip.tipBreach', { value: formatDays(point.cycleDays) })
              : formatDays(point.cycleDays),
            sub: `${point.projectName} · ${formatShortDate(point.completedAt)}`,
          })}
        >
          {hasBands && (
            <>
              <i className="absolute inset-x-0 top-0 bg-rose/6" style={{ height: `${p85y}%` }} />
              <PlotMark hue="rose" label="p85" at={p85y} />
              <PlotMark hue="amber" label="p50" at={p50y} />
            </>
          )}
        </DotPlot>
      </div>
      <div className="ml-10.5 shrink-0">
        <Axis
          from={formatShortDate(new Date(start))}
          label={t('cockpit.widgets.cycleScatter.axis')}
          until={t('cockpit.widgets.cycleScatter.now')}
        />
      </div>
    </>
  )
}

/** How long each of the last finished cards took. */
export default function CycleScatterWidget({ data, config }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  // Options are strings, so the chosen one has to become a number before it goes into the request.
  const days = Number(readConfigOption(config, 'windowDays', ['90', '30', '60'], '90'))
  const query = useReport(data, 'cycle-scatter', (org, ws) => fetchCycleScatter(org, ws, days), days)
  return (
    <ReportBody query={query}>
      {(report) => {
        // This comes before the density check, so a small widget without finished cards shows the
        // empty state and not a p85 of zero days.
        if (!report.total)
          return (
            <WidgetEmptyState
              icon={ChartScatter}
              title={t('cockpit.widgets.cycleScatter.empty')}
              hint={t('cockpit.widgets.cycleScatter.emptyHint')}
            />
          )
        if (isXs)
          return (
            <WidgetBigNumber
              icon={ChartScatter}
              value={formatDays(report.p85)}
              label={t('cockpit.widgets.cycleScatter.glance')}
              tone="positive"
            />
          )
        // Using the time of the last successful read keeps the dots in place when the widget
        // renders again; the current time would shift them left on each render.
        return <ScatterChart report={report} readAt={query.dataUpdatedAt} />
      }}
    </ReportBody>
  )
}
