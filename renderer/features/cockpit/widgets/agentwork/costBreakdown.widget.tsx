/*
 * Shows what share of the AI credits each purpose took, as a ring with a legend or, at the
 * smallest density, as the share of the first purpose. Usage is grouped by purposesOf, and total,
 * shares, ring and legend all derive from that one list.
 */
import { CircleDollarSign } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { aiPurposeLabel } from '../../../../ui/format/ai-purpose.ts'
import type { Hue } from '../../../../ui/format/hues.ts'
import { formatNumber, formatPercent } from '../../../../ui/format/number-format.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { Legend } from '../../../../ui/figures/legend.tsx'
import { SegmentRing, type RingSegment } from '../../../../ui/figures/SegmentRing.tsx'
import { WidgetBigNumber, WidgetEmptyState, WidgetErrorState, WidgetLoadingState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { OTHERS, purposesOf } from './usage.ts'

/**
 * Its length is also the limit handed to purposesOf, and HUES[at]! counts on getting no more
 * purposes than that.
 */
const HUES: readonly Hue[] = ['amber', 'cyan', 'violet', 'emerald', 'blue', 'rose', 'pink', 'slate']
/**
 * The legend names this many from the front; the other segments have their names in their tips.
 */
const NAMED = 4
/** Credits may come with many decimals, and a little is not nothing. */
const rounded = (credits: number) => (credits < 1 ? Math.round(credits * 100) / 100 : Math.round(credits))

/** What AI credits went to. */
export default function CostBreakdownWidget({ data }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const { aiUsage, tier2Loading } = data
  // Usage already at hand stays visible during loading. Loading is checked before the unknown
  // mark, so an error shows only once loading has ended.
  if (!aiUsage && tier2Loading) return <WidgetLoadingState />
  if (!aiUsage && data.unknown?.includes('aiUsage')) return <WidgetErrorState />
  const purposes = purposesOf(aiUsage?.byPurpose ?? [], HUES.length)
  const [most] = purposes
  // Also covers missing usage that is neither loading nor marked as unknown, since the list is
  // built from an empty one then.
  if (!most)
    return (
      <WidgetEmptyState
        icon={CircleDollarSign}
        title={t('cockpit.widgets.aiUsage.empty')}
        hint={t('cockpit.widgets.aiUsage.emptyHint')}
      />
    )
  const total = purposes.reduce((sum, { credits }) => sum + credits, 0)
  // Each share is rounded by itself, so three equal purposes show 33 percent each and add up to
  // 99.
  const shareOf = (credits: number) => formatPercent(Math.round((credits / total) * 100))
  const nameOf = (purpose: string) => (purpose === OTHERS ? t('cockpit.widgets.other') : aiPurposeLabel(purpose))
  if (isXs)
    return (
      <WidgetBigNumber
        icon={CircleDollarSign}
        value={shareOf(most.credits)}
        label={t('cockpit.widgets.costBreakdown.glance')}
        sub={nameOf(most.purpose)}
      />
    )
  // The ring gets the exact credits as sizes, while the tips show rounded ones: 0.456 becomes 0.46
  // and 12.6 becomes 13.
  const segments = purposes.map(({ purpose, credits }, at): RingSegment => ({
    key: purpose,
    hue: HUES[at]!,
    size: credits,
    tip: {
      title: nameOf(purpose),
      value: t('cockpit.widgets.credits', { value: formatNumber(rounded(credits)) }),
      sub: t('cockpit.widgets.share', { value: shareOf(credits) }),
    },
  }))
  return (
    <>
      <WidgetEyebrow
        icon={CircleDollarSign}
        hue="amber"
        label={t('cockpit.widgets.costBreakdown')}
        meta={t('cockpit.widgets.credits', { value: formatNumber(rounded(total)) })}
      />
      <SegmentRing
        label={t('cockpit.widgets.costBreakdown')}
        segments={segments}
        total={rounded(total)}
        unit={t('cockpit.widgets.costBreakdown.creditsUnit')}
      />
      <Legend entries={segments.slice(0, NAMED).map(({ key, hue, tip }) => ({ key, hue, label: tip.title }))} />
    </>
  )
}
