/*
 * Shows the missions that hold up others, or those that wait for others, depending on the
 * configured view. That view is read once and passed on: it picks the counts in listDependencies,
 * the colours and icon in LOOKS, and the hint of the empty state. listDependencies sorts by count,
 * so the first entry serves both as the test for an empty list and as the number at the smallest
 * density. The larger layout draws a row per mission, with the linked missions it can name below.
 */
import { CircleCheck, Hourglass, Link2 } from 'lucide-react'
import type { CockpitMission } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { FitToHeightList } from '../../kit/FitToHeightList.tsx'
import { readConfigOption, readWidgetLimit } from '../../kit/options.ts'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { cockpitStatusLabel } from '../../activity/summary.ts'
import { StatusDot } from '../pilotage/StatusDot.tsx'
import { DEPENDENCY_VIEWS, listDependencies, type Dependency, type DependencyView } from './dependencies.ts'
import { RailRow } from './RailRow.tsx'

/**
 * Keyed by the view, so a further view needs an entry here as well as in the tables of
 * listDependencies. Waiting is coloured more strongly than holding up.
 */
const LOOKS = {
  blocking: { hue: 'amber', Icon: Link2, badge: 'warning', short: 'cockpit.widgets.deps.blocksShort' },
  blocked: { hue: 'rose', Icon: Hourglass, badge: 'error', short: 'cockpit.widgets.deps.blockedByShort' },
} as const

/**
 * Used for the mission of a row and for those linked to it, so the same status looks the same in
 * both places.
 */
const Status = ({ status }: Pick<CockpitMission, 'status'>) => (
  <span className="flex shrink-0 items-center gap-1.5 text-xs text-muted">
    <StatusDot status={status} />
    {cockpitStatusLabel(status)}
  </span>
)

/**
 * Extends Dependency so that an entry can be spread straight into the row.
 */
interface RowProps extends Dependency {
  view: DependencyView
  onOpen: (() => void) | undefined
}

function DependencyRow({ mission, count, linked, more, view, onOpen }: RowProps) {
  const t = useText()
  const { hue, Icon, badge, short } = LOOKS[view]
  // The badge carries the full count, while the list names at most five and sums up the rest. With
  // a count of 7 and five names, the last line speaks of 2 more. The reason for a block is shown
  // only in the view of blocked missions.
  return (
    <RailRow
      hue={hue}
      icon={<Icon size={14} aria-hidden />}
      title={mission.objective}
      onOpen={onOpen}
      end={<Badge variant={badge}>{`${t(short)} ${count}`}</Badge>}
    >
      <p className="flex min-w-0 gap-2 text-xs text-muted">
        <Status status={mission.status} />
        {view === 'blocked' && mission.blockedReason && <span className="truncate">{mission.blockedReason}</span>}
      </p>
      {(linked.length > 0 || more > 0) && (
        <ul className="ml-1.5 grid gap-1 border-l border-line-strong pl-3 text-xs">
          {linked.map(({ id, objective, status }) => (
            <li key={id} className="flex items-center gap-2">
              <span className="min-w-0 flex-1 truncate">{objective}</span>
              <Status status={status} />
            </li>
          ))}
          {more > 0 && <li className="text-muted">{t('cockpit.widgets.deps.more', { count: more })}</li>}
        </ul>
      )}
    </RailRow>
  )
}

/** Which missions hold up the most others, or wait for the most others. */
export default function MissionDependenciesWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const view = readConfigOption(config, 'depView', DEPENDENCY_VIEWS, 'blocking')
  const entries = listDependencies(data.dashboard.missions, view)
  const { hue, Icon } = LOOKS[view]
  // Undefined when no open mission has a count above zero. The check below also narrows the type,
  // so first.count can be read without a further test.
  const [first] = entries
  if (!first)
    return (
      <WidgetEmptyState
        icon={CircleCheck}
        tone="positive"
        title={t('cockpit.widgets.deps.empty')}
        hint={t(
          view === 'blocking' ? 'cockpit.widgets.deps.emptyBlockingHint' : 'cockpit.widgets.deps.emptyBlockedHint',
        )}
      />
    )
  // The number is the largest count of a single mission, not how many missions are listed: with
  // counts of 7 and 2 it shows 7.
  if (isXs)
    return (
      <WidgetBigNumber
        icon={Icon}
        value={first.count}
        label={t('cockpit.widgets.deps.glance')}
        tone={view === 'blocking' ? 'warning' : 'danger'}
      />
    )
  const { openMission } = actions
  // Here the number at the top is how many missions there are, before the configured limit. The
  // slice keeps those with the highest counts, as the entries are already sorted.
  return (
    <>
      <WidgetEyebrow icon={Icon} hue={hue} label={t('cockpit.widgets.missionDependencies')} meta={entries.length} />
      <FitToHeightList as="ul" className="grid gap-2">
        {entries.slice(0, readWidgetLimit(config, entries.length)).map((entry) => (
          <DependencyRow
            key={entry.mission.id}
            {...entry}
            view={view}
            onOpen={openMission && (() => openMission(entry.mission.id))}
          />
        ))}
      </FitToHeightList>
    </>
  )
}
