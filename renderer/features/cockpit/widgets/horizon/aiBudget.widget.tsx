/*
 * Shows the AI credits used in the period, with a curve of the latest days, the purposes they went
 * to and a daily average. Missing usage is sorted out first into loading, failed or not
 * configured; after that the size decides between a single tile and the full view. Both open the
 * same panel if the dashboard offers one.
 */
import { ChevronRight, Coins } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { formatDollars, formatNumber } from '../../../../ui/format/number-format.ts'
import { AnimatedNumber } from '../../../../ui/figures/AnimatedNumber.tsx'
import { isXsDensity, useWidgetDensity, useWidgetHeight } from '../../kit/density.tsx'
import { WidgetSparkline } from '../../../../ui/figures/sparkline.tsx'
import { WidgetEmptyState, WidgetErrorState, WidgetLoadingState } from '../../kit/states.tsx'
import { WidgetChipRow, WidgetEyebrow, WidgetStatTile } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { aiPurposeLabel } from '../../../../ui/format/ai-purpose.ts'
import { Faint } from './parts.tsx'

/**
 * Days in the curve; the average is taken over the full list.
 */
const DAYS = 12
/**
 * Taken from the front of the list as it comes, without sorting here.
 */
const PURPOSES = 4
/** Below it the curve and the purposes need the room. */
const AVERAGE_HEIGHT = 260

/** The credits of the period, and what they went to. */
export default function AiBudgetWidget({ data, actions }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const height = useWidgetHeight()
  const { aiUsage, tier2Loading } = data
  const { openDashboardPanel, showAiCosts } = actions
  // Stays undefined without a panel, and that one value also switches off the hover style, the
  // chevron and the covering button.
  const open = openDashboardPanel && (() => openDashboardPanel('ai-budget'))
  // The order matters: while the second tier is loading, missing usage proves nothing, and a
  // failed request must not read as not configured. Usage that is already there is shown even
  // while loading goes on.
  if (!aiUsage)
    return tier2Loading ? (
      <WidgetLoadingState />
    ) : data.unknown?.includes('aiUsage') ? (
      <WidgetErrorState />
    ) : (
      <WidgetEmptyState
        icon={Coins}
        title={t('dashboard.hz.notConfigured')}
        action={
          open && (
            <Button size="sm" variant="secondary" onClick={open}>
              {t('dashboard.hz.viewAll')}
            </Button>
          )
        }
      />
    )
  const credits = Math.round(aiUsage.creditsUsed)
  const days = aiUsage.byDay.map((day) => day.credits)
  // The || 1 keeps an empty list from dividing 0 by 0, so it gives 0 rather than NaN. Days of 10,
  // 20 and 31 make 61 / 3, rounded to 20.
  const average = Math.round(days.reduce((sum, day) => sum + day, 0) / (days.length || 1))
  // A negative start counts from the end, which takes the latest days if the list runs oldest
  // first. A shorter list is taken whole.
  const latest = days.slice(-DAYS)
  if (isXs)
    return (
      <WidgetStatTile
        isAlone
        icon={Coins}
        hue="sky"
        label={t('dashboard.hz.aiBudget')}
        value={credits}
        caption={t('dashboard.hz.creditsUsed')}
        ariaLabel={t('dashboard.hz.openAiBudgetPanel')}
        onClick={open}
      />
    )
  // The covering button comes last and is stretched over the relative wrapper, so a click anywhere
  // lands on it; a control added beneath it couldn't be reached with the pointer. It carries a
  // label because it has no text. The curve needs at least two days to be a line. The average is
  // shown from a height of 260 on, and also at 0.
  return (
    <div
      className={`relative -m-1.5 flex min-h-0 flex-1 flex-col rounded-lg p-1.5 ${open ? 'transition hover:bg-hover' : ''}`}
    >
      <WidgetEyebrow
        icon={Coins}
        hue="sky"
        label={t('dashboard.hz.aiBudget')}
        trailing={open && <ChevronRight size={14} aria-hidden />}
      />
      <div style={hueStyle('sky')} className="@container flex min-h-0 flex-1 flex-col gap-3">
        <div className="flex min-h-0 flex-col gap-3 @min-[19rem]:shrink-0 @min-[19rem]:flex-row @min-[19rem]:items-center">
          <span className="grid shrink-0">
            <span className="font-figure text-2xl leading-tight font-bold">
              <AnimatedNumber value={credits} />
            </span>
            <Faint>{t('dashboard.hz.creditsUsed')}</Faint>
            {showAiCosts && aiUsage.estimatedCost > 0 && (
              <span className="text-xs text-(--hue) tabular-nums">{formatDollars(aiUsage.estimatedCost)}</span>
            )}
          </span>
          {latest.length > 1 && <WidgetSparkline data={latest} className="h-14 min-h-6 min-w-0 flex-1" />}
        </div>
        <WidgetChipRow
          items={aiUsage.byPurpose
            .slice(0, PURPOSES)
            .map(({ purpose }) => ({ key: purpose, label: aiPurposeLabel(purpose) }))}
        />
        {(height === 0 || height >= AVERAGE_HEIGHT) && (
          <p className="mt-auto text-xs text-muted">
            {t('dashboard.hz.tokensPerDay', { amount: formatNumber(average) })}
          </p>
        )}
      </div>
      {open && (
        <button
          type="button"
          aria-label={t('dashboard.hz.openAiBudgetPanel')}
          onClick={open}
          className="absolute inset-0 rounded-lg"
        />
      )}
    </div>
  )
}
