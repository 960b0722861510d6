/*
 * Compares the open cards of each member with a limit per person, as one bar per member and a mark
 * at the limit. The chosen limit goes out with the request and comes back in the report, and the
 * report's value is the one drawn. The rows share one scale, worked out from the whole list, so
 * their bars can be compared by length. Cards without an owner get a row of their own at the end,
 * without a bar.
 */
import { Users } from 'lucide-react'
import { fetchWorkload, type WorkloadMember } from '../../../../api/cockpit-data.ts'
import { useText } from '../../../../core/i18n.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { readConfigOption } from '../../kit/options.ts'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { ScrollList } from '../../kit/ScrollList.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'

/**
 * What a row needs to draw itself without knowing the others. Its hue has three steps: rose if the
 * report calls the member over, amber from the limit on, emerald below it.
 */
interface RowProps {
  member: WorkloadMember
  /**
   * Puts the mark at limit / scale of the width, and is written beside the count only for a member
   * who is over.
   */
  limit: number
  /**
   * The count that fills the whole width. It has to be the same for each row and larger than zero,
   * since both the bar and the mark are divided by it.
   */
  scale: number
}

/** What somebody carries, with a mark where it becomes too much. */
const WorkloadMemberRow = ({ member: { userId, name, wip, over }, limit, scale }: RowProps) => (
  <li
    style={hueStyle(over ? 'rose' : wip >= limit ? 'amber' : 'emerald')}
    className="grid gap-1.5 rounded-md px-1 py-1.5"
  >
    <span className="flex items-center gap-2">
      <UserAvatar name={name} seed={userId} size="sm" />
      <span className="min-w-0 flex-1 truncate">{name}</span>
      <span className={`tabular-nums ${over ? 'font-semibold text-(--hue)' : 'text-muted'}`}>
        {over ? `${formatNumber(wip)} / ${formatNumber(limit)}` : formatNumber(wip)}
      </span>
    </span>
    <span aria-hidden className="relative h-1.5 rounded-full bg-press">
      <i
        className="absolute inset-y-0 left-0 rounded-full bg-(--hue)"
        style={{ width: `${Math.min(100, (wip / scale) * 100)}%` }}
      />
      <i className="absolute -inset-y-0.5 w-px bg-ink" style={{ left: `${(limit / scale) * 100}%` }} />
    </span>
  </li>
)

/** The open work of each member beside what one person can carry. */
export default function WorkloadWidget({ data, config }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  // The options are strings, hence the conversion; 5 is the fallback.
  const wipLimit = Number(readConfigOption(config, 'wipLimit', ['5', '8', '10'], '5'))
  // The limit goes in twice, once inside the fetcher and once as a value that useReport can see.
  const query = useReport(data, 'workload', (org, ws) => fetchWorkload(org, ws, wipLimit), wipLimit)
  return (
    <ReportBody query={query}>
      {({ limit, totalOpen, unassigned, members }) => {
        // Counts the flags from the report instead of comparing again, so the headline agrees with
        // the red rows.
        const over = members.filter((member) => member.over).length
        // The number of overloaded members goes first; when it is 0, the || falls through to the
        // open total, and the label and tone switch with it.
        if (isXs)
          return (
            <WidgetBigNumber
              icon={Users}
              value={formatNumber(over || totalOpen)}
              label={over ? t('cockpit.widgets.workload.glanceOver') : t('cockpit.widgets.workload.glance')}
              tone={over ? 'danger' : 'neutral'}
            />
          )
        // Unassigned cards alone are reason enough to show the list, even when no member has any.
        if (!members.length && !unassigned)
          return (
            <WidgetEmptyState
              icon={Users}
              tone="positive"
              title={t('cockpit.widgets.workload.empty')}
              hint={t('cockpit.widgets.workload.emptyHint')}
            />
          )
        // The 2 on top keeps the limit's mark off the right edge while nobody carries much. With a
        // limit of 5 and counts of 3 and 4 the scale is 7 and the mark stands at about 71 percent;
        // somebody with 12 stretches it to 12, and the mark moves to about 42. Without members
        // limit + 2 remains.
        const scale = Math.max(limit + 2, ...members.map(({ wip }) => wip))
        // The list appears from the first member or unassigned card on, and the eyebrow shows the
        // overloaded count in red or, without one, the open total.
        return (
          <>
            <WidgetEyebrow
              icon={Users}
              label={t('cockpit.widgets.workload')}
              meta={
                over ? (
                  <span className="text-rose">{t('cockpit.widgets.workload.overMeta', { count: over })}</span>
                ) : (
                  formatNumber(totalOpen)
                )
              }
            />
            <ScrollList label={t('cockpit.widgets.workload')}>
              {members.map((member) => (
                <WorkloadMemberRow key={member.userId} member={member} limit={limit} scale={scale} />
              ))}
              {unassigned > 0 && (
                <li className="mt-1 flex items-center gap-2 rounded-md border border-dashed border-line px-2 py-1.5 text-muted">
                  <span
                    aria-hidden
                    className="grid size-6 shrink-0 place-items-center rounded-full border border-dashed border-line-strong text-xs"
                  >
                    ?
                  </span>
                  <span className="min-w-0 flex-1 truncate">{t('cockpit.widgets.workload.unassigned')}</span>
                  <span className="tabular-nums">{formatNumber(unassigned)}</span>
                </li>
              )}
            </ScrollList>
          </>
        )
      }}
    </ReportBody>
  )
}
