/*
 * Shows the workspace's missions as cards under four filters, or as a single count at the xs
 * density. The dashboard's missions are first cut to the configured limit; the tab counts, cards,
 * recently done section and module bars all come from that cut list. The current filter picks the
 * cards, then `sortMissions` puts them in the configured order. The filter is the only state held
 * here, while opening, creating and status changes go out through `actions`.
 */
import { CircleCheck, Plus, Target, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { CockpitMission } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { fadeIn } from '../../../../ui/behaviour/fade-in.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { Segments } from '../../../../ui/layout/Segments.tsx'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { readConfigOption, readWidgetLimit } from '../../kit/options.ts'
import { WidgetBigNumber, WidgetEmptyState, WidgetSectionLabel } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { MISSION_SORTS, sortMissions } from './mission-order.ts'
import { MissionCard } from './MissionCard.tsx'
import { ModuleProgressBars } from './ModuleProgressBars.tsx'
import { StatusDot } from './StatusDot.tsx'

type Filter = 'active' | 'in_progress' | 'blocked' | 'done'
/**
 * Serves two thresholds: at most this many active cards leave room for the recently done section,
 * and the module bars need more missions than this in total.
 */
const FEW = 2

/**
 * `active` overlaps with two other filters, so the tab counts don't add up to the total. With 1
 * mission to launch, 2 in progress, 1 blocked and 3 done, the tabs show 4, 2, 1 and 3. A mission
 * to launch has no tab of its own and appears under `active`.
 */
const passes = ({ status }: CockpitMission, filter: Filter) =>
  filter === 'active' ? status !== 'done' : status === filter

/** The last things that were finished, where little else is left. */
function RecentlyDone({
  missions,
  onOpen,
}: {
  /**
   * Expected to hold done missions only, as nothing is filtered here. The first three are taken as
   * they come, so the caller's order decides which ones appear.
   */
  missions: readonly CockpitMission[]
  /**
   * Without it the rows are disabled buttons, and the `enabled:` styles drop the hover effect.
   */
  onOpen?: ((id: string) => void) | undefined
}) {
  const t = useText()
  return (
    <section className="grid gap-1">
      <WidgetSectionLabel icon={CircleCheck} label={t('cockpit.missions.recentlyCompleted')} />
      {missions.slice(0, 3).map(({ id, objective, module }) => (
        <button
          key={id}
          type="button"
          disabled={!onOpen}
          onClick={() => onOpen?.(id)}
          className="flex items-center gap-2 rounded-md px-2 py-1 text-left text-muted transition enabled:hover:bg-hover enabled:hover:text-ink"
        >
          <i aria-hidden className="size-1.5 shrink-0 rounded-full bg-emerald" />
          <span className="min-w-0 flex-1 truncate">{objective}</span>
          {module && <span className="text-2xs uppercase">{module}</span>}
        </button>
      ))}
    </section>
  )
}

/** The missions of the workspace, by how they stand. */
export default function MissionsWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const [filter, setFilter] = useState<Filter>('active')
  const isXs = isXsDensity(useWidgetDensity())
  const all = data.dashboard.missions
  // All numbers in this widget refer to this list, so missions beyond the limit are missing from
  // the tab counts too.
  const missions = all.slice(0, readWidgetLimit(config, all.length))
  const countOf = (one: Filter) => missions.filter((mission) => passes(mission, one)).length
  // A missing flag counts as permission; just `false` removes the create buttons and the status
  // change.
  const canManage = actions.canManagePilotage !== false
  const onCreate = canManage ? actions.onCreateMission : undefined
  const { onOpenMissionTrash, openMission } = actions
  // Comes after the hooks, so that a change of density doesn't alter their order. Spreading
  // `false` adds no props, so `tone` and `sub` are set only while something is blocked.
  if (isXs)
    return (
      <WidgetBigNumber
        icon={Target}
        value={missions.length}
        label={t('cockpit.widgets.missions')}
        {...(countOf('blocked') > 0 && {
          tone: 'danger',
          sub: `${formatNumber(countOf('blocked'))} ${t('cockpit.missions.filterBlocked')}`,
        })}
      />
    )

  const sort = readConfigOption(config, 'sortMode', MISSION_SORTS, 'position')
  // Sorting works on the filtered copy and returns a new array, so the dashboard's own list keeps
  // its order.
  const shown = sortMissions(
    missions.filter((mission) => passes(mission, filter)),
    sort,
  )
  // Taken from the whole list and not from `shown`, because it is needed under the `active`
  // filter, which leaves out the done ones.
  const done = missions.filter((mission) => passes(mission, 'done'))
  // The ids are exactly the values of `Filter`, so `setFilter` can take the selected tab as it is.
  // A tab without missions gets no `count` at all rather than a zero.
  const tabs = (['active', 'in_progress', 'blocked', 'done'] as const).map((id) => ({
    id,
    label: t(
      id === 'active'
        ? 'cockpit.missions.filterActive'
        : id === 'in_progress'
          ? 'cockpit.missions.filterInProgress'
          : id === 'blocked'
            ? 'cockpit.missions.filterBlocked'
            : 'cockpit.missions.filterDone',
    ),
    icon: id !== 'active' && <StatusDot status={id} />,
    ...(countOf(id) > 0 && { count: countOf(id) }),
  }))
  // The scrolling region is keyed by the filter: a switch makes React build a new element, which
  // starts at the top and runs the `fadeIn` ref again. Inside it, an empty `active` view means
  // that all missions are done, because an empty workspace was handled before. Then the recently
  // done section and the positive message both appear. The module bars use all missions of the cut
  // list, whatever the filter.
  return (
    <>
      <WidgetEyebrow
        icon={Target}
        label={t('cockpit.widgets.missions')}
        meta={missions.length || null}
        trailing={
          <>
            {onOpenMissionTrash && (
              <IconButton size="sm" icon={<Trash2 />} label={t('cockpit.trash.title')} onClick={onOpenMissionTrash} />
            )}
            {onCreate && (
              <IconButton size="sm" icon={<Plus />} label={t('cockpit.missions.create')} onClick={onCreate} />
            )}
          </>
        }
      />
      {missions.length === 0 ? (
        <WidgetEmptyState
          icon={Target}
          title={t('cockpit.missions.empty')}
          action={
            onCreate && (
              <Button size="sm" onClick={onCreate}>
                {t('cockpit.missions.create')}
              </Button>
            )
          }
        />
      ) : (
        <>
          <Segments
            label={t('cockpit.missions.filterLabel')}
            size="sm"
            tabs={tabs}
            current={filter}
            onChange={setFilter}
          />
          <div
            key={filter}
            ref={fadeIn}
            role="region"
            aria-label={t('cockpit.widgets.missions')}
            // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard scrolls what has the focus
            tabIndex={0}
            className="relative mt-2 flex min-h-0 flex-1 flex-col gap-2 overflow-y-auto pr-1"
          >
            {shown.map((mission) => (
              <MissionCard
                key={mission.id}
                mission={mission}
                onStatusChange={canManage ? actions.onMissionStatusChange : undefined}
                onClick={openMission && (() => openMission(mission.id))}
              />
            ))}
            {filter === 'active' && shown.length <= FEW && done.length > 0 && (
              <RecentlyDone missions={done} onOpen={openMission} />
            )}
            {shown.length === 0 && filter === 'active' && (
              <WidgetEmptyState
                icon={CircleCheck}
                tone="positive"
                title={t('cockpit.missions.allCompleted')}
                hint={t('cockpit.missions.completedCount', { count: done.length })}
              />
            )}
            {shown.length === 0 && filter !== 'active' && (
              <p className="py-6 text-center text-muted">{t('cockpit.missions.empty')}</p>
            )}
            {missions.length > FEW && missions.some(({ module }) => module) && (
              <ModuleProgressBars missions={missions} />
            )}
          </div>
        </>
      )}
    </>
  )
}
