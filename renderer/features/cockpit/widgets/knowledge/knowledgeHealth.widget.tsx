/*
 * Shows what share of the documents is indexed and how many need attention, by reason. The
 * report's raw counts are turned into one percentage and one sum of open work, and both views are
 * drawn from these. The smallest density gets a single number with a line below it; the others get
 * a ring, a sentence and four count tiles. The ring's colour follows the percentage alone, and the
 * sum decides whether the library is called healthy.
 */
import { CircleCheck, CircleX, Database, Eye, HeartPulse, Hourglass, type LucideIcon } from 'lucide-react'
import { getDocumentsHealth } from '../../../../api/documents.ts'
import { useText } from '../../../../core/i18n.ts'
import { hueStyle, type Hue } from '../../../../ui/format/hues.ts'
import { formatNumber, formatPercent } from '../../../../ui/format/number-format.ts'
import { isCompactDensity, isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { WidgetPercentRing } from '../../../../ui/figures/rings.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'

/**
 * What one count tile needs. The icon is passed as a component, not as an element, so that the
 * tile sets its size.
 */
interface TileProps {
  icon: LucideIcon
  label: string
  value: number
  /**
   * Used for a value above zero; at zero the tile turns slate and loses its coloured edge.
   */
  hue: Hue
}

/** Coloured only when there is something to do. */
const HealthCountTile = ({ icon: Icon, label, value, hue }: TileProps) => (
  <div
    style={hueStyle(value > 0 ? hue : 'slate')}
    className={`grid gap-0.5 rounded-md border border-l-2 border-line px-2.5 py-1 ${value > 0 ? 'border-l-(--hue)' : ''}`}
  >
    <span className="flex items-center gap-1.5 text-xs text-muted">
      <Icon size={12} aria-hidden className="shrink-0" />
      <span className="truncate">{label}</span>
    </span>
    <span
      className={`font-figure text-lg leading-6 font-bold tabular-nums ${value > 0 ? 'text-(--hue)' : 'text-faint'}`}
    >
      {formatNumber(value)}
    </span>
  </div>
)

/** How much of the library can be found, and what needs somebody. */
export default function KnowledgeHealthWidget({ data }: CockpitWidgetProps) {
  const t = useText()
  const density = useWidgetDensity()
  // Two separate questions about the same density: this one switches to the single number, the
  // next one only tightens the full view with a smaller ring and no footnote.
  const isXs = isXsDensity(density)
  const isCompact = isCompactDensity(density)
  // The hook sits in the component and not in the render function below, which gets the finished
  // result and must not call hooks.
  const query = useReport(data, 'knowledge-health', getDocumentsHealth)
  return (
    <ReportBody query={query}>
      {({ total, indexed, pending, indexing, failed, inReview, stale }) => {
        // Returning here for an empty library also keeps the division below from running with a
        // total of zero.
        if (!total)
          return (
            <WidgetEmptyState
              icon={HeartPulse}
              title={t('cockpit.widgets.knowHealth.noDocs')}
              hint={t('cockpit.widgets.knowHealth.noDocsHint')}
            />
          )
        // Documents waiting for the index and those being indexed right now share one tile, as
        // neither is indexed yet.
        const unindexed = pending + indexing
        // The sum of the four tiles. Documents in review or stale count as open work too, so a
        // fully indexed library can still need attention.
        const toFix = failed + unindexed + inReview + stale
        // Rounded to a whole number: 45 of 60 gives 75, and 2 of 3 gives 67. Rounding can reach
        // 100 early, as 399 of 400 does, so the healthy text depends on toFix and not on this
        // figure.
        const percent = Math.round((indexed / total) * 100)
        // Built once because both views show it when nothing is left to fix.
        const healthy = (
          <span className="flex items-center gap-1 text-emerald">
            <CircleCheck size={12} aria-hidden />
            {t('cockpit.widgets.knowHealth.healthy')}
          </span>
        )
        // One failed document is enough for the danger tone, whatever the percentage. With no
        // failures but 2 stale documents the tone is a warning and the line below counts 2 to fix.
        if (isXs)
          return (
            <WidgetBigNumber
              icon={HeartPulse}
              value={formatPercent(percent)}
              label={t('cockpit.widgets.knowHealth.glance')}
              tone={failed > 0 ? 'danger' : toFix ? 'warning' : 'positive'}
              sub={toFix ? t('cockpit.widgets.knowHealth.toFix', { count: toFix }) : healthy}
            />
          )
        // The ring turns amber below 80 and rose below 50, so 75 is amber. It can be emerald while
        // a tile is coloured: at 90 percent indexed with one failure, the ring is emerald and the
        // failed tile rose. The tiles stay in place at zero, so the grid keeps its shape as the
        // counts change.
        return (
          <>
            <WidgetEyebrow icon={HeartPulse} hue="cyan" label={t('cockpit.widgets.knowledgeHealth')} />
            <div className="grid min-h-0 flex-1 content-start gap-2 overflow-hidden">
              <div className="flex items-center gap-3">
                <WidgetPercentRing
                  pct={percent}
                  size={isCompact ? 48 : 68}
                  hue={percent >= 80 ? 'emerald' : percent >= 50 ? 'amber' : 'rose'}
                  center={formatPercent(percent)}
                />
                <p className="grid min-w-0 gap-0.5">
                  <span>{t('cockpit.widgets.knowHealth.indexedOf', { indexed, total })}</span>
                  <span className="text-xs text-muted">
                    {toFix ? t('cockpit.widgets.knowHealth.attentionHint') : healthy}
                  </span>
                </p>
              </div>
              <div className="grid grid-cols-2 gap-2">
                <HealthCountTile
                  icon={CircleX}
                  hue="rose"
                  value={failed}
                  label={t('cockpit.widgets.knowHealth.failed')}
                />
                <HealthCountTile
                  icon={Database}
                  hue="amber"
                  value={unindexed}
                  label={t('cockpit.widgets.knowHealth.unindexed')}
                />
                <HealthCountTile
                  icon={Eye}
                  hue="amber"
                  value={inReview}
                  label={t('cockpit.widgets.knowHealth.inReview')}
                />
                <HealthCountTile
                  icon={Hourglass}
                  hue="amber"
                  value={stale}
                  label={t('cockpit.widgets.knowHealth.stale')}
                />
              </div>
              {!isCompact && (
                <p className="truncate text-2xs text-muted">{t('cockpit.widgets.knowHealth.staleNote')}</p>
              )}
            </div>
          </>
        )
      }}
    </ReportBody>
  )
}
