/*
 * Groups missions by module and draws a row for each group, with its name, a segmented bar and the
 * share that is done. The counts behind a bar appear in a tooltip and again as hidden text, since
 * the bar itself is silent to screen readers.
 */
import type { CockpitMission } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { formatPercent } from '../../../../ui/format/number-format.ts'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { groupByModule, percentOf, type ModuleGroup } from './modules.ts'
import { SegmentedBar } from './SegmentedBar.tsx'

const FEW = 4
/**
 * Blocked missions count as begun, so a module with 1 blocked and 6 to launch stays in a long
 * list.
 */
const hasBegun = ({ done, inProgress, blocked }: ModuleGroup) => done + inProgress + blocked > 0

/** How far each module is. Of many, only those in which something has begun. */
export function ModuleProgressBars({ missions }: { missions: readonly CockpitMission[] }) {
  const t = useText()
  // Largest modules first; toSorted returns a new array.
  const groups = groupByModule(missions).toSorted((one, other) => other.total - one.total)
  // Four modules are all shown, untouched ones too. From five on, those without a begun mission
  // drop out.
  const shown = groups.length > FEW ? groups.filter(hasBegun) : groups
  // Reached with no missions, or with more than four modules and none begun; the heading goes too.
  if (!shown.length) return null
  const counts = ({ done, inProgress, blocked, toLaunch }: ModuleGroup) =>
    [
      `${done} ${t('cockpit.status.done')}`,
      `${inProgress} ${t('cockpit.status.in_progress')}`,
      `${blocked} ${t('cockpit.status.blocked')}`,
      `${toLaunch} ${t('cockpit.status.to_launch')}`,
    ].join(' · ')
  return (
    <section className="border-t border-line pt-3">
      <h4 className="mb-2 text-2xs font-semibold tracking-[0.04em] text-muted uppercase">
        {t('cockpit.moduleProgress.title')}
      </h4>
      <ul className="grid gap-2">
        {shown.map((group) => (
          <li
            key={group.module}
            className="grid grid-cols-[minmax(0,1fr)_minmax(0,2fr)_2.5rem] items-center gap-3 text-xs"
          >
            <span className="truncate text-right text-muted">{group.module || t('cockpit.widgets.noModule')}</span>
            <Tooltip text={counts(group)} className="flex w-full">
              <span className="sr-only">{counts(group)}</span>
              <SegmentedBar {...group} />
            </Tooltip>
            <span className={`tabular-nums ${group.done === group.total ? 'text-emerald' : 'text-muted'}`}>
              {formatPercent(percentOf(group.done, group.total))}
            </span>
          </li>
        ))}
      </ul>
    </section>
  )
}
