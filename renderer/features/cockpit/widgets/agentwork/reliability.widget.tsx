/*
 * Shows how dependable workflow runs are: an overall success rate with counts by result, and a row
 * for each pipeline. The report arrives through useReport, and ReportBody hands it to the render
 * function, which picks the empty state, the big number or the full view in that order. One hue
 * derived from the success rate colours the heading and the ring and selects the tone of the big
 * number. Rows derive their own hue from their own rate, so a weak pipeline stands out under a
 * good overall figure.
 */
import { CircleCheck, CircleX, LoaderCircle, Workflow, type LucideIcon } from 'lucide-react'
import { fetchReliability, type PipelineReliability } from '../../../../api/cockpit-data.ts'
import { useText } from '../../../../core/i18n.ts'
import { hueStyle, type Hue } from '../../../../ui/format/hues.ts'
import { formatNumber, formatPercent } from '../../../../ui/format/number-format.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { scoreHue, WidgetPercentRing } from '../../../../ui/figures/rings.tsx'
import { HueDot, ScrollList } from '../../kit/ScrollList.tsx'
import { WidgetBigNumber, WidgetEmptyState, WidgetSectionLabel } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'

/**
 * Translates the hue of a score into the tone WidgetBigNumber takes. A hue without an entry here
 * would give undefined.
 */
const TONES = { emerald: 'positive', amber: 'warning', rose: 'danger' } as const

/**
 * What one line beside the ring needs; the label comes in already translated.
 */
interface CountProps {
  icon: LucideIcon
  count: number
  label: string
  hue: Hue
}
/**
 * The hue is set once on the list item as a style, and icon and number pick it up through the
 * --hue variable. The label stays muted so that the number leads.
 */
const ReliabilityCountLine = ({ icon: Icon, count, label, hue }: CountProps) => (
  <li style={hueStyle(hue)} className="flex items-center gap-2">
    <Icon size={14} aria-hidden className="shrink-0 text-(--hue)" />
    <span className="font-semibold text-(--hue) tabular-nums">{formatNumber(count)}</span>
    <span className="truncate text-muted">{label}</span>
  </li>
)

/**
 * The success rate serves three times: for the hue, as text and directly as the width of the bar
 * in percent. It therefore has to be on a scale of 0 to 100; 85 fills 85% of the track, whereas a
 * fraction such as 0.85 would leave it almost empty. The bar is hidden from screen readers because
 * the text above says the same. Failures are mentioned when there are some, otherwise the number
 * of runs stands alone.
 */
function PipelineReliabilityRow({ pipe: { name, runs, failed, successRate } }: { pipe: PipelineReliability }) {
  const t = useText()
  return (
    <li style={hueStyle(scoreHue(successRate))} className="grid gap-1 px-1 py-1.5">
      <span className="flex items-center gap-2">
        <HueDot />
        <span className="min-w-0 flex-1 truncate">{name}</span>
        <span className="text-(--hue) tabular-nums">{formatPercent(successRate)}</span>
      </span>
      <span className="flex items-center gap-2 text-2xs text-muted tabular-nums">
        <span aria-hidden className="h-1 flex-1 rounded-full bg-press">
          <i className="block h-full rounded-full bg-(--hue)" style={{ width: `${successRate}%` }} />
        </span>
        {failed > 0
          ? t('cockpit.widgets.reliability.failedOf', { failed: formatNumber(failed), runs: formatNumber(runs) })
          : formatNumber(runs)}
      </span>
    </li>
  )
}

/** How often workflows reach their end, and which ones don't. */
export default function ReliabilityWidget({ data }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const query = useReport(data, 'reliability', fetchReliability)
  return (
    <ReportBody query={query}>
      {({ totalRuns, succeeded, failed, running, successRate, pipelines }) => {
        // The cast tells the type checker that the hue is one of the keys of TONES. If scoreHue
        // gains another hue, TONES needs an entry too, as the checker won't point it out.
        const hue = scoreHue(successRate) as keyof typeof TONES
        // Checked before the size, so that a widget without runs shows the empty state at the
        // smallest density as well, not a percentage based on nothing.
        if (!totalRuns)
          return (
            <WidgetEmptyState
              icon={Workflow}
              title={t('cockpit.widgets.reliability.empty')}
              hint={t('cockpit.widgets.reliability.emptyHint')}
            />
          )
        if (isXs)
          return (
            <WidgetBigNumber
              icon={Workflow}
              value={formatPercent(successRate)}
              label={t('cockpit.widgets.reliability.glance')}
              tone={TONES[hue]}
            />
          )
        // The heading counts all runs, but the section of pipelines counts finished ones: with 12
        // succeeded, 3 failed and 2 running it says 15. Rows keep the order in which the report
        // lists them, and the section is dropped when there are none.
        return (
          <>
            <WidgetEyebrow
              icon={Workflow}
              hue={hue}
              label={t('cockpit.widgets.reliability')}
              meta={formatNumber(totalRuns)}
            />
            <div className="flex shrink-0 items-center gap-4">
              <WidgetPercentRing
                pct={successRate}
                hue={hue}
                size={84}
                center={formatPercent(successRate)}
                sub={t('cockpit.widgets.reliability.success')}
              />
              <ul className="grid min-w-0 gap-1">
                <ReliabilityCountLine
                  icon={CircleCheck}
                  hue="emerald"
                  count={succeeded}
                  label={t('cockpit.widgets.reliability.succeeded')}
                />
                <ReliabilityCountLine
                  icon={CircleX}
                  hue="rose"
                  count={failed}
                  label={t('cockpit.widgets.reliability.failed')}
                />
                <ReliabilityCountLine
                  icon={LoaderCircle}
                  hue="slate"
                  count={running}
                  label={t('cockpit.widgets.reliability.running')}
                />
              </ul>
            </div>
            {pipelines.length > 0 && (
              <div className="mt-3 flex min-h-0 flex-1 flex-col gap-1">
                <WidgetSectionLabel
                  icon={Workflow}
                  label={t('cockpit.widgets.reliability.byPipeline')}
                  count={formatNumber(succeeded + failed)}
                />
                <ScrollList label={t('cockpit.widgets.reliability.byPipeline')}>
                  {pipelines.map((pipe) => (
                    <PipelineReliabilityRow key={pipe.id} pipe={pipe} />
                  ))}
                </ScrollList>
              </div>
            )}
          </>
        )
      }}
    </ReportBody>
  )
}
