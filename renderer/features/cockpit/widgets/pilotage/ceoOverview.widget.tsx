/*
 * Sums up delivery for the whole workspace: four figures on top and a card for each module below.
 * At the smallest density only the health score is drawn and the missions are not evaluated at
 * all. Otherwise the figures come straight from the mission list, apart from health, which arrives
 * ready in the stats, while the cards are built from the groups that groupByModule makes of the
 * same list. A click on a module's first blocked mission goes out through openMission.
 */
import { Crown, TriangleAlert, UserX } from 'lucide-react'
import type { CockpitMission } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { formatPercent } from '../../../../ui/format/number-format.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { FitToHeightList } from '../../kit/FitToHeightList.tsx'
import { WidgetBigNumber } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { groupByModule, percentOf, type ModuleGroup } from './modules.ts'
import { SegmentedBar } from './SegmentedBar.tsx'

type Tone = 'rose' | 'amber' | 'emerald' | 'neutral'
/**
 * Text and fill are kept as whole class names because Tailwind finds classes by scanning the
 * source and would miss names put together at run time.
 */
const TEXTS: Record<Tone, string> = { rose: 'text-rose', amber: 'text-amber', emerald: 'text-emerald', neutral: '' }
const FILLS: Record<Tone, string> = { rose: 'bg-rose', amber: 'bg-amber', emerald: 'bg-emerald', neutral: 'bg-slate' }

interface FigureProps {
  label: string
  value: string | number
  tone: Tone
  /**
   * Undefined means no bar at all, while 0 draws an empty one. That is why a null health score is
   * turned into undefined before it gets here.
   */
  pct?: number | undefined
}

/**
 * The width is held between 0 and 100, so 120 fills the bar and -5 leaves it empty. Only the bar
 * is limited; the value above it is printed as given.
 */
const CeoFigureTile = ({ label, value, tone, pct }: FigureProps) => (
  <div className="grid min-w-0 content-start gap-0.5 rounded-lg border border-line bg-elevated/40 px-2 py-1.5 @md:px-3 @md:py-2">
    <span className="truncate text-2xs font-semibold tracking-[0.04em] text-muted uppercase">{label}</span>
    <span className={`font-figure text-xl leading-7 font-bold tabular-nums ${TEXTS[tone]}`}>{value}</span>
    {pct !== undefined && (
      <span aria-hidden className="h-1 overflow-hidden rounded-full bg-press">
        <i
          className={`block h-full rounded-full transition-[width] duration-700 motion-reduce:transition-none ${FILLS[tone]}`}
          style={{ width: `${Math.min(100, Math.max(0, pct))}%` }}
        />
      </span>
    )}
  </div>
)

/**
 * Without onOpen the blocked mission is still named, but its button is disabled and loses its
 * hover look. The optional call in the handler satisfies the type for that same case.
 */
function ModuleCard({ group, onOpen }: { group: ModuleGroup; onOpen: ((missionId: string) => void) | undefined }) {
  const t = useText()
  // An empty module name is replaced by the text for no module. The warnings for blocked and
  // unassigned missions appear only above 0, and the share turns emerald only when done equals
  // total.
  const { module, done, total, inProgress, blocked, toLaunch, unassigned, firstBlocked } = group
  // Blocked is the one part left out at 0; the others are listed even then. With 3 done, 1 in
  // progress, 0 blocked and 2 to launch, the line has three parts.
  const legend = [
    t('cockpit.widgets.moduleSunburst.done', { count: done }),
    t('cockpit.widgets.moduleSunburst.inProgress', { count: inProgress }),
    ...(blocked > 0 ? [t('cockpit.widgets.moduleSunburst.blocked', { count: blocked })] : []),
    t('cockpit.ceo.toLaunch', { count: toLaunch }),
  ]
  return (
    <li className="grid gap-1.5 rounded-lg border border-line bg-elevated/40 px-3 py-2">
      <div className="flex items-center gap-2 text-xs">
        <span className="min-w-0 flex-1 truncate text-sm font-medium">{module || t('cockpit.widgets.noModule')}</span>
        {blocked > 0 && (
          <span className="flex items-center gap-1 text-rose">
            <TriangleAlert size={12} aria-hidden />
            {blocked}
          </span>
        )}
        {unassigned > 0 && (
          <span
            role="img"
            aria-label={`${unassigned} ${t('cockpit.ceo.unassigned')}`}
            className="flex items-center gap-1 text-amber"
          >
            <UserX size={12} aria-hidden />
            {unassigned}
          </span>
        )}
        <span className={`tabular-nums ${done === total ? 'text-emerald' : 'text-muted'}`}>
          {formatPercent(percentOf(done, total))}
        </span>
      </div>
      <SegmentedBar {...group} />
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1.5 text-xs">
        <p className="text-muted tabular-nums">{legend.join(' · ')}</p>
        {firstBlocked && (
          <button
            type="button"
            disabled={!onOpen}
            onClick={() => onOpen?.(firstBlocked.id)}
            className="flex min-w-0 grow basis-40 items-center gap-1.5 rounded-md bg-rose/10 px-2 py-0.5 text-left text-rose transition enabled:hover:bg-rose/20"
          >
            <TriangleAlert size={12} className="shrink-0" aria-hidden />
            <span className="truncate">{firstBlocked.objective}</span>
          </button>
        )}
      </div>
    </li>
  )
}

/**
 * Finished missions do not count, since nobody has to take them on any more.
 */
const isUnowned = ({ status, assignees }: CockpitMission) => status !== 'done' && assignees.length === 0

/** Delivery in four figures, and module by module. */
export default function CeoOverviewWidget({ data, actions }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const { missions, stats } = data.dashboard
  // The score may be null, which shows as a dash in a neutral tone rather than as 0 in the danger
  // colour. Both layouts split it at the same bounds: 75 and above is good, 50 to below 75 a
  // warning, anything lower is bad. Change them in both places.
  const { healthScore: health } = stats
  const shownHealth = health === null ? '—' : formatPercent(health)
  // All hooks have run by this point, so a change of density between renders does not alter their
  // order.
  if (isXs)
    return (
      <WidgetBigNumber
        icon={Crown}
        value={shownHealth}
        label={t('cockpit.widgets.ceoOverview')}
        tone={health === null ? 'neutral' : health >= 75 ? 'positive' : health >= 50 ? 'warning' : 'danger'}
      />
    )
  // The share is taken of all missions, including blocked and unassigned ones: 3 done of 12 gives
  // 25 percent.
  const delivered = percentOf(missions.filter(({ status }) => status === 'done').length, missions.length)
  const blocked = missions.filter(({ status }) => status === 'blocked').length
  // This overlaps with the blocked figure: a blocked mission without assignees counts in both, so
  // the figures do not add up to the total.
  const unassigned = missions.filter(isUnowned).length
  // Modules with the most blocked missions come first, and size only breaks ties, as a difference
  // of 0 falls through to the totals. A module with 2 blocked of 3 stands before one with 0
  // blocked of 20.
  const groups = groupByModule(missions).toSorted(
    (one, other) => other.blocked - one.blocked || other.total - one.total,
  )
  return (
    <>
      <WidgetEyebrow icon={Crown} label={t('cockpit.widgets.ceoOverview')} />
      <div className="@container mb-2 shrink-0">
        <div className="grid grid-cols-2 gap-2 @xs:grid-cols-4">
          <CeoFigureTile
            label={t('cockpit.ceo.delivered')}
            value={formatPercent(delivered)}
            tone="emerald"
            pct={delivered}
          />
          <CeoFigureTile label={t('cockpit.ceo.blocked')} value={blocked} tone={blocked ? 'rose' : 'neutral'} />
          <CeoFigureTile
            label={t('cockpit.ceo.unassigned')}
            value={unassigned}
            tone={unassigned ? 'amber' : 'neutral'}
          />
          <CeoFigureTile
            label={t('cockpit.ceo.health')}
            value={shownHealth}
            tone={health === null ? 'neutral' : health < 50 ? 'rose' : health < 75 ? 'amber' : 'emerald'}
            pct={health ?? undefined}
          />
        </div>
      </div>
      <FitToHeightList as="ul" className="grid gap-2">
        {groups.map((group) => (
          <ModuleCard key={group.module} group={group} onOpen={actions.openMission} />
        ))}
      </FitToHeightList>
    </>
  )
}
