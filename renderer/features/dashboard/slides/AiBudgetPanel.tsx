/*
 * Shows how many AI credits were used, which purposes they went to and how they spread over the
 * latest days. All figures come from one usage record given by the parent; without it the panel
 * shows loading, failure or emptiness instead. Amounts of money appear in the tile and in the bars
 * when costs may be shown, while credits are always part of the view. The sections for purposes
 * and days are left out when they have no entries.
 */
import { Coins } from 'lucide-react'
import type { OrganizationAiUsage } from '../../../api/organizations.ts'
import { useText } from '../../../core/i18n.ts'
import { aiPurposeLabel } from '../../../ui/format/ai-purpose.ts'
import { formatShortDate } from '../../../ui/format/date-format.ts'
import { HUES, hueStyle, type Hue } from '../../../ui/format/hues.ts'
import { FigureTile } from '../../../ui/layout/FigureTile.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { formatDollars } from '../../../ui/format/number-format.ts'
import { AnimatedNumber } from '../../../ui/figures/AnimatedNumber.tsx'
import { WidgetSparkline } from '../../../ui/figures/sparkline.tsx'
import { WidgetBarList } from '../../cockpit/public.ts'

/**
 * The bars stop after this many purposes, in the order given. Nothing is sorted here, and the rest
 * isn't summed up in a further bar.
 */
const PURPOSES = 8
const DAYS = 14
/**
 * Keys are in lower case because a purpose is trimmed and lowercased before the lookup: " Planning
 * " finds indigo. One that isn't listed gets the first of the shared hues.
 */
const AI_PURPOSE_COLORS: Partial<Record<string, Hue>> = {
  planning: 'indigo',
  execution: 'blue',
  review: 'violet',
  analysis: 'emerald',
  generation: 'amber',
  research: 'orange',
}

interface Props {
  aiUsage: OrganizationAiUsage | null
  /**
   * When false, the cost tile is absent, the bars get no dollar text and the credits tile stands
   * outside the two-column grid.
   */
  showAiCosts: boolean
  isLoading: boolean
  error: string | undefined
  onRetry(): unknown
}

/** The credits of the period: what they went to, and when. */
export function AiBudgetPanel({ aiUsage, showAiCosts, isLoading, error, onRetry }: Props) {
  const t = useText()
  // Figures at hand win over loading and error, so they stay visible during a reload or after it
  // fails. Without them, loading is checked before the error.
  if (!aiUsage)
    return isLoading ? (
      <PaneLoading />
    ) : error ? (
      <PaneFailed description={error} onRetry={onRetry} />
    ) : (
      <PaneEmpty icon={<Coins aria-hidden />} title={t('dashboard.hz.notConfigured')} />
    )
  const { creditsUsed, estimatedCost, byPurpose, byDay } = aiUsage
  // Takes the end of the list: of 30 entries the last 14, of five all five. The entries must run
  // from oldest to newest, as the first and last dates label the two ends of the line.
  const days = byDay.slice(-DAYS)
  return (
    <div className="grid gap-5">
      <div className={showAiCosts ? 'grid grid-cols-2 gap-3' : ''}>
        <FigureTile
          label={t('dashboard.hz.creditsUsed')}
          value={<AnimatedNumber value={Math.round(creditsUsed)} />}
          icon={<Coins aria-hidden />}
          hue="sky"
        />
        {showAiCosts && (
          <FigureTile label={t('dashboard.hz.estimatedCostLabel')} value={formatDollars(estimatedCost)} />
        )}
      </div>
      {byPurpose.length > 0 && (
        <section>
          <SectionHeading level={3} title={t('dashboard.hz.byPurpose')} />
          <WidgetBarList
            rows={byPurpose.slice(0, PURPOSES).map(({ purpose, credits, cost }) => ({
              key: purpose,
              label: aiPurposeLabel(purpose),
              value: credits,
              hue: AI_PURPOSE_COLORS[purpose?.trim().toLowerCase()] ?? HUES[0],
              ...(showAiCosts && { text: formatDollars(cost) }),
            }))}
          />
        </section>
      )}
      {days.length > 0 && (
        <section style={hueStyle('sky')}>
          <SectionHeading level={3} title={t('dashboard.hz.dailyTrend')} />
          <WidgetSparkline data={days.map(({ credits }) => credits)} className="h-20" />
          <p className="flex justify-between text-xs text-muted">
            <span>{formatShortDate(days[0]!.date)}</span>
            <span>{formatShortDate(days.at(-1)!.date)}</span>
          </p>
        </section>
      )}
    </div>
  )
}
