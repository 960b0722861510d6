/*
 * Draws the current sprint as two bars on one track, time in blue and delivery in green over it,
 * with the exact figures below. All values arrive computed from `sprintFigures`, so nothing is
 * worked out here but the width of the green bar.
 */
import { useText } from '../../../../core/i18n.ts'
import { formatPercent } from '../../../../ui/format/number-format.ts'
import { Property, PropertyList } from '../../../../ui/layout/PropertyList.tsx'
import type { sprintFigures } from './facts.ts'

/** The running sprint: what is delivered, beside the time that has gone. */
export function InsightRelatedSprint({ figures }: { figures: NonNullable<ReturnType<typeof sprintFigures>> }) {
  const t = useText()
  // The green bar is cut off at the time that has gone. At 60% time and 40% delivered, blue shows
  // from 40 to 60 as the gap; at 80% delivered, green ends at 60 and covers the blue, and only the
  // number below tells of the lead.
  const { sprint, time, delivered, isOnTime, blocked, daysLeft } = figures
  return (
    <>
      <p className="flex flex-wrap justify-between gap-2">
        <span className="font-medium">{sprint.name}</span>
        <span className="text-muted">
          {t('cockpit.sprint.dayLabel')} {sprint.dayNumber}/{sprint.totalDays}
        </span>
      </p>
      <div aria-hidden className="relative h-1.5 rounded-full bg-press">
        <div className="absolute inset-y-0 left-0 rounded-full bg-blue/45" style={{ width: `${time}%` }} />
        <div
          className="absolute inset-y-0 left-0 rounded-full bg-emerald"
          style={{ width: `${Math.min(delivered, time)}%` }}
        />
      </div>
      <PropertyList>
        <Property label={t('cockpit.sprint.time')}>{formatPercent(time)}</Property>
        <Property label={t('cockpit.sprint.delivered')}>
          <span className={isOnTime ? 'text-success' : 'text-error'}>{formatPercent(delivered)}</span>
        </Property>
        <Property label={t('cockpit.insightDetail.blockedMissions')}>
          <span className={blocked ? 'text-error' : ''}>{blocked}</span>
        </Property>
        <Property label={t('cockpit.insightDetail.daysLeft')}>{String(daysLeft)}</Property>
      </PropertyList>
      {sprint.goal && <p className="text-muted italic">{sprint.goal}</p>}
    </>
  )
}
