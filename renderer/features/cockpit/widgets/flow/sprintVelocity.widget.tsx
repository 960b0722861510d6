/*
 * Shows the cards completed per sprint as columns against their average, with a card on top for
 * the sprint that is running. One report feeds each view: the smallest size gets a single figure,
 * a report without sprints an empty state, and the rest the full chart. The lag of the running
 * sprint is judged in one function, which gives both the hue of the card and the tone of the small
 * figure, so the two can't disagree.
 */
import { Rocket } from 'lucide-react'
import { fetchSprintVelocity, type CurrentSprint } from '../../../../api/cockpit-data.ts'
import { useText, type Translate } from '../../../../core/i18n.ts'
import { hueStyle, type Hue } from '../../../../ui/format/hues.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { ColumnChart } from '../../../../ui/figures/ColumnChart.tsx'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow, type WidgetTone } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'

/**
 * In percentage points between time elapsed and work done. The gap must exceed it: 60 elapsed and
 * 40 done is a gap of 20 and stays amber, 39 done makes 21 and turns rose.
 */
const LATE_POINTS = 20

/** A sprint behind its time is late only from some distance on. */
export function sprintLag({ onTrack, elapsedPct, progressPct }: CurrentSprint): { hue: Hue; tone: WidgetTone } {
  // The report's own verdict comes first; the gap is looked at only for a sprint that is not on
  // track.
  if (onTrack) return { hue: 'emerald', tone: 'positive' }
  return elapsedPct - progressPct > LATE_POINTS ? { hue: 'rose', tone: 'danger' } : { hue: 'amber', tone: 'warning' }
}

/**
 * The short form for the smallest size, such as 7/12.
 */
const doneOf = ({ completed, total }: CurrentSprint) => `${formatNumber(completed)}/${formatNumber(total)}`
/** The same in words. A figure that isn't known is a dash. */
const tellDone = (t: Translate, { completed, total }: Pick<CurrentSprint, 'completed' | 'total'>) =>
  t('cockpit.widgets.velocity.tipDone', { completed: formatNumber(completed), total: formatNumber(total) })

/**
 * Lays the work done as a bar over the track and marks the elapsed time with a thin line, so a
 * line to the right of the bar's end means work lags behind time. The line stops at 99 percent, or
 * at the sprint's end it would fall outside the track. The wrapper sets the hue that the bar and
 * the verdict read as --hue. Amber and rose share the word for being behind; only the colour tells
 * how far.
 */
function CurrentSprintCard({ current }: { current: CurrentSprint }) {
  const t = useText()
  const { name, progressPct, elapsedPct, onTrack, daysLeft } = current
  return (
    <div style={hueStyle(sprintLag(current).hue)} className="mb-3 grid shrink-0 gap-1.5 text-xs">
      <p className="flex gap-2">
        <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
        <span className="text-muted">{t('cockpit.widgets.velocity.daysLeft', { count: daysLeft })}</span>
      </p>
      <span aria-hidden className="relative h-1.5 rounded-full bg-press">
        <i className="absolute inset-y-0 left-0 rounded-full bg-(--hue)" style={{ width: `${progressPct}%` }} />
        <i className="absolute -inset-y-0.5 w-px bg-ink" style={{ left: `${Math.min(99, elapsedPct)}%` }} />
      </span>
      <p className="flex justify-between text-muted tabular-nums">
        {tellDone(t, current)}
        <span className="text-(--hue)">
          {onTrack ? t('cockpit.widgets.velocity.onTrack') : t('cockpit.widgets.velocity.behind')}
        </span>
      </p>
    </div>
  )
}

/** The cards finished in each sprint, and whether the current one keeps up. */
export default function SprintVelocityWidget({ data }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const query = useReport(data, 'sprint-velocity', fetchSprintVelocity)
  return (
    <ReportBody query={query}>
      {({ sprints, avgVelocity, current }) => {
        // Comes before the check for sprints, so the smallest size shows a figure even without
        // any: the running sprint's count if there is one, else the average in a neutral tone.
        if (isXs)
          return (
            <WidgetBigNumber
              icon={Rocket}
              value={current ? doneOf(current) : formatNumber(avgVelocity)}
              label={current ? t('cockpit.widgets.velocity.glanceCurrent') : t('cockpit.widgets.velocity.glance')}
              tone={current ? sprintLag(current).tone : 'neutral'}
            />
          )
        if (!sprints.length)
          return (
            <WidgetEmptyState
              icon={Rocket}
              title={t('cockpit.widgets.velocity.empty')}
              hint={t('cockpit.widgets.velocity.emptyHint')}
            />
          )
        // Stands below the chart in words, and gives the value that the chart gets as its mean.
        const mean = t('cockpit.widgets.velocity.avgPerSprint', { value: formatNumber(avgVelocity) })
        // The chart gets the raw average and counts, since it has to measure with them; formatted
        // text goes only into labels and tips. Inside the columns the sprint's own current flag is
        // renamed to isStrong, as it would otherwise hide the running sprint of the same name.
        return (
          <>
            <WidgetEyebrow
              icon={Rocket}
              label={t('cockpit.widgets.velocity')}
              meta={t('cockpit.widgets.velocity.avgMeta', { value: formatNumber(avgVelocity) })}
            />
            {current && <CurrentSprintCard current={current} />}
            <ColumnChart
              label={t('cockpit.widgets.velocity')}
              mean={avgVelocity}
              stub={3}
              columns={sprints.map(({ id, name, completed, total, current: isStrong }) => ({
                key: id,
                parts: [{ key: 'completed', hue: 'blue', value: completed }],
                isStrong,
                figure: formatNumber(completed),
                tip: { title: name, value: tellDone(t, { completed, total }) },
              }))}
            />
            <p className="mt-1 shrink-0 truncate text-center text-2xs text-muted tabular-nums">{mean}</p>
          </>
        )
      }}
    </ReportBody>
  )
}
