/*
 * Shows the modules as segments of a ring, sized by cards or, if no mission has cards, by
 * missions. moduleSizes decides the unit and merges the smallest modules, and this code adds hues,
 * names and tooltips. The legend takes its entries from the same segments, so its colours match
 * the ring.
 */
import { ChartPie } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import type { Hue } from '../../../../ui/format/hues.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { HuePill, Legend } from '../../../../ui/figures/legend.tsx'
import { SegmentRing, type RingSegment } from '../../../../ui/figures/SegmentRing.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { moduleSizes, NO_MODULE, OTHER_MODULES } from './mission-modules.ts'

/**
 * Indexed by position in the list, so there must be at least as many hues as moduleSizes returns
 * modules, at most 8. A hue belongs to a rank and not to a module, and changes when the order
 * does.
 */
const HUES: readonly Hue[] = ['blue', 'violet', 'cyan', 'emerald', 'amber', 'rose', 'pink', 'slate']
/**
 * The legend lists only the first four, which are the largest modules unless the merged rest is
 * among them; the others are named in their tooltips.
 */
const NAMED = 4

/** The modules by how much there is to do in them. */
export default function ModuleSunburstWidget({ data, actions }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const { modules, total, blocked, useCards } = moduleSizes(data.dashboard.missions)
  const { onConfigureAgents } = actions
  // The merged rest and the missing module are markers and not names, so they are translated
  // before they are shown.
  const moduleName = (name: string) => {
    if (name === OTHER_MODULES) return t('cockpit.widgets.other')
    return name === NO_MODULE ? t('cockpit.widgets.noModule') : name
  }
  // Blocked missions take the place of the total: with 3 blocked out of 40 cards the number is 3.
  // The label has to follow the same choice, or the number would get the wrong unit.
  if (isXs)
    return (
      <WidgetBigNumber
        icon={ChartPie}
        value={formatNumber(blocked || total)}
        label={t(
          blocked
            ? 'cockpit.widgets.moduleSunburst.glanceBlocked'
            : useCards || !total
              ? 'cockpit.widgets.moduleSunburst.glance'
              : 'cockpit.widgets.moduleSunburst.missionsUnit',
        )}
        tone={blocked ? 'danger' : 'neutral'}
      />
    )
  if (!modules.length)
    return (
      <WidgetEmptyState
        icon={ChartPie}
        title={t('cockpit.widgets.moduleSunburst.empty')}
        hint={t('cockpit.widgets.moduleSunburst.emptyHint')}
      />
    )
  // The raw name is the key, as translated names could coincide with a module that someone wrote.
  // The counts in the tooltip's last line are missions even when the size is in cards, and those
  // at zero are left out.
  const segments = modules.map(({ name, size, blocked: stuck, inProgress, done }, at): RingSegment => ({
    key: name,
    hue: HUES[at]!,
    size,
    tip: {
      title: moduleName(name),
      value: useCards
        ? t('cockpit.widgets.moduleSunburst.cards', { count: size })
        : t('cockpit.widgets.moduleSunburst.missions', { count: size }),
      sub: [
        inProgress > 0 && t('cockpit.widgets.moduleSunburst.inProgress', { count: inProgress }),
        stuck > 0 && t('cockpit.widgets.moduleSunburst.blocked', { count: stuck }),
        done > 0 && t('cockpit.widgets.moduleSunburst.done', { count: done }),
      ]
        .filter(Boolean)
        .join(' · '),
    },
  }))
  // Built once because it is used in two places, inside the clickable area or on its own.
  const legend = (
    <Legend entries={segments.slice(0, NAMED).map(({ key, hue, tip }) => ({ key, hue, label: tip.title }))} />
  )
  // The total covers the merged modules as well, so it equals the sum of the segments.
  return (
    <>
      <WidgetEyebrow
        icon={ChartPie}
        hue="violet"
        label={t('cockpit.widgets.moduleSunburst')}
        meta={formatNumber(modules.length)}
        trailing={
          blocked > 0 && (
            <HuePill hue="rose">{t('cockpit.widgets.moduleSunburst.blockedPill', { count: blocked })}</HuePill>
          )
        }
      />
      <SegmentRing
        label={t('cockpit.widgets.moduleSunburst')}
        segments={segments}
        total={total}
        unit={
          useCards ? t('cockpit.widgets.moduleSunburst.cardsUnit') : t('cockpit.widgets.moduleSunburst.missionsUnit')
        }
      />
      {onConfigureAgents ? (
        <div className="relative -mx-1.5 mt-1 rounded-md px-1.5 py-1 transition hover:bg-hover">
          {legend}
          <button
            type="button"
            aria-label={t('cockpit.widgets.moduleSunburst.configure')}
            onClick={onConfigureAgents}
            className="absolute inset-0 rounded-md"
          />
        </div>
      ) : (
        legend
      )}
    </>
  )
}
