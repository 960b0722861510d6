/*
 * Plots open cards by status and age against the p50 and p85 of finished ones. The widget fetches
 * the report and picks the form: one big number when tiny, an empty state without open cards, else
 * the full chart. The chart leaves all geometry to agingPlot and draws its percentages, so dots,
 * marks and lanes share one scale.
 */
import { Timer } from 'lucide-react'
import { fetchAgingWip, type AgingWipReport } from '../../../../api/cockpit-data.ts'
import { textFor, useText } from '../../../../core/i18n.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { DotPlot, PlotMark } from '../../../../ui/figures/DotPlot.tsx'
import { Axis, HuePill, Legend } from '../../../../ui/figures/legend.tsx'
import { formatDays } from '../../kit/options.ts'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { agingPlot } from './aging-plot.ts'

/**
 * The lane list, the label of the plot and the tips of the dots all take the name from here, so
 * they agree.
 */
const laneName = (status: string) => textFor(`cockpit.widgets.agingWip.lane.${status}`, status)

/**
 * Lane names stand in rows of equal height, matching the lines in the plot: with three lanes these
 * lie at a third and two thirds of its height.
 */
function AgingChart({ report }: { report: AgingWipReport }) {
  const t = useText()
  const { lanes, cards, p50, p85, totalOpen, breaching } = report
  // Positions are percentages of axisMax. With a maxAge of 20 and a p85 of 10 the axis ends at
  // 20.8 days, so p85x is about 48 and the oldest dot stands at about 96. Without bands there are
  // no marks, and a sentence takes the place of the legend. The laneCount is at least 1, so the
  // number of dividing lines cannot fall below 0.
  const { laneCount, hasBands, axisMax, p50x, p85x, dots } = agingPlot(report)
  // Relies on the report putting its oldest card first; nothing is sorted here. Without cards it
  // is undefined and the last line is left out.
  const [oldest] = cards
  return (
    <>
      <WidgetEyebrow
        icon={Timer}
        hue="amber"
        label={t('cockpit.widgets.agingWip')}
        meta={formatNumber(totalOpen)}
        trailing={
          breaching > 0 && <HuePill hue="rose">{t('cockpit.widgets.agingWip.breaching', { count: breaching })}</HuePill>
        }
      />
      {hasBands ? (
        <Legend
          entries={[
            { key: 'p50', hue: 'amber', label: t('cockpit.widgets.agingWip.p50', { value: formatDays(p50) }) },
            { key: 'p85', hue: 'rose', label: t('cockpit.widgets.agingWip.p85', { value: formatDays(p85) }) },
          ]}
        />
      ) : (
        <p className="shrink-0 text-xs text-muted">{t('cockpit.widgets.agingWip.noBaseline')}</p>
      )}
      <div className="mt-2 flex min-h-0 flex-1 gap-2">
        <ul className="flex w-16 shrink-0 flex-col text-right text-2xs text-muted">
          {lanes.map(({ status, count }) => (
            <li key={status} className="grid min-h-0 flex-1 content-center">
              <span className="truncate">{laneName(status)}</span>
              <span className="tabular-nums">{formatNumber(count)}</span>
            </li>
          ))}
        </ul>
        <DotPlot
          label={`${t('cockpit.widgets.agingWip')}: ${lanes.map(({ status, count }) => `${laneName(status)} ${formatNumber(count)}`).join(', ')}`}
          dots={dots}
          tipOf={({ card, isBreach }) => ({
            title: card.title,
            value: isBreach
              ? t('cockpit.widgets.agingWip.tipBreach', { value: formatDays(card.ageDays) })
              : formatDays(card.ageDays),
            sub: `${card.projectName} · ${laneName(card.status)}`,
          })}
        >
          {Array.from({ length: laneCount - 1 }, (_, at) => (
            <i
              key={at}
              className="absolute inset-x-0 border-t border-line"
              style={{ top: `${((at + 1) / laneCount) * 100}%` }}
            />
          ))}
          {hasBands && (
            <>
              <i className="absolute inset-y-0 right-0 bg-rose/6" style={{ left: `${p85x}%` }} />
              <PlotMark isVertical hue="amber" label="p50" at={p50x} />
              <PlotMark isVertical hue="rose" label="p85" at={p85x} />
            </>
          )}
        </DotPlot>
      </div>
      <div className="ml-18 shrink-0">
        <Axis from={formatDays(0)} label={t('cockpit.widgets.agingWip.axis')} until={formatDays(Math.round(axisMax))} />
      </div>
      {oldest && (
        <p className="mt-1 flex shrink-0 gap-2 text-xs">
          <span className="text-muted">{t('cockpit.widgets.agingWip.oldest')}</span>
          <span className="min-w-0 flex-1 truncate">{oldest.title}</span>
          <span className={`tabular-nums ${hasBands && oldest.ageDays > p85 ? 'text-rose' : 'text-muted'}`}>
            {formatDays(oldest.ageDays)}
          </span>
        </p>
      )}
    </>
  )
}

/** How old every open card is, beside how long finished ones took. */
export default function AgingWipWidget({ data }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const query = useReport(data, 'aging-wip', fetchAgingWip)
  return (
    <ReportBody query={query}>
      {(report) => {
        const { p85, sampleSize, breaching, totalOpen } = report
        // Comes before the check for open cards, so the tiny form shows a 0 and not the empty
        // state. Breaches are counted only with a baseline, under the same condition as hasBands
        // in agingPlot; the two should change together. Without one the number of open cards
        // stands in.
        if (isXs)
          return p85 > 0 && sampleSize > 0 ? (
            <WidgetBigNumber
              icon={Timer}
              value={formatNumber(breaching)}
              label={t('cockpit.widgets.agingWip.glanceBreaching')}
              tone={breaching > 0 ? 'danger' : 'positive'}
            />
          ) : (
            <WidgetBigNumber
              icon={Timer}
              value={formatNumber(totalOpen)}
              label={t('cockpit.widgets.agingWip.glanceOpen')}
            />
          )
        // Nothing open is good news here, hence the positive tone.
        if (!totalOpen)
          return (
            <WidgetEmptyState
              icon={Timer}
              tone="positive"
              title={t('cockpit.widgets.agingWip.empty')}
              hint={t('cockpit.widgets.agingWip.emptyHint')}
            />
          )
        // A component of its own, because its hook may not be called behind the returns above.
        return <AgingChart report={report} />
      }}
    </ReportBody>
  )
}
