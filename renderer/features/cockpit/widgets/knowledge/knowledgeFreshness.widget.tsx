/*
 * Reports what share of the documents is fresh, how many are fresh, aging or stale, and which ones
 * to renew. The figures come from a report query, and ReportBody calls the render function with
 * its result. That function picks one of three views: an empty state, a single big number at the
 * smallest density, or a ring with counts and a list. One colour band, taken from the fresh
 * percentage, is used for the number, the ring and the header alike.
 */
import { FileText, Leaf, RefreshCw } from 'lucide-react'
import { fetchKnowledgeFreshness } from '../../../../api/cockpit-data.ts'
import { text, useText } from '../../../../core/i18n.ts'
import { hueStyle, type Hue } from '../../../../ui/format/hues.ts'
import { formatNumber, formatPercent } from '../../../../ui/format/number-format.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { formatDays } from '../../kit/options.ts'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { WidgetPercentRing } from '../../../../ui/figures/rings.tsx'
import { HueChip, HueDot, ScrollList } from '../../kit/ScrollList.tsx'
import { WidgetBigNumber, WidgetEmptyState, WidgetSectionLabel } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'

/**
 * In days, and inclusive: 59 days are still told as days, 60 become 2 months.
 */
const MONTHS_FROM = 60

/** Months say more than days once there are many of them. */
const documentAge = (days: number) =>
  days >= MONTHS_FROM ? text('cockpit.widgets.freshness.months', { count: Math.round(days / 30) }) : formatDays(days)

/**
 * Both limits belong to the better band: 70 is emerald, 69 amber, 40 amber and 39 rose. The hue
 * colours the ring and the header, the tone the big number, and returning them as a pair keeps the
 * views in agreement.
 */
const bandOf = (percent: number) =>
  percent >= 70
    ? ({ hue: 'emerald', tone: 'positive' } as const)
    : percent >= 40
      ? ({ hue: 'amber', tone: 'warning' } as const)
      : ({ hue: 'rose', tone: 'danger' } as const)

/** How current the documents are, and which to renew first. */
export default function KnowledgeFreshnessWidget({ data }: CockpitWidgetProps) {
  const t = useText()
  // Read here and not in the render function below, because hooks have to run in the component
  // itself.
  const isXs = isXsDensity(useWidgetDensity())
  // The string names this report among those that useReport handles; the function beside it does
  // the fetching.
  const query = useReport(data, 'knowledge-freshness', fetchKnowledgeFreshness)
  return (
    <ReportBody query={query}>
      {({ total, fresh, aging, stale, freshPct, stalest }) => {
        // Worked out ahead of the check for an empty library, which does not use it.
        const { hue, tone } = bandOf(freshPct)
        // Without documents a percentage would say nothing, so the empty state takes the place of
        // a 0% in rose.
        if (!total)
          return (
            <WidgetEmptyState
              icon={Leaf}
              title={t('cockpit.widgets.freshness.empty')}
              hint={t('cockpit.widgets.freshness.emptyHint')}
            />
          )
        // At the smallest density only the percentage fits; the counts and the list of documents
        // are left out.
        if (isXs)
          return (
            <WidgetBigNumber
              icon={Leaf}
              value={formatPercent(freshPct)}
              label={t('cockpit.widgets.freshness.glance')}
              tone={tone}
            />
          )
        // The first item is also the end of a text key, so each needs a matching entry under
        // freshness.bucket. The colours are fixed for each row, unlike the band, which moves with
        // the percentage.
        const counts: [key: 'fresh' | 'aging' | 'stale', hue: Hue, count: number][] = [
          ['fresh', 'emerald', fresh],
          ['aging', 'amber', aging],
          ['stale', 'rose', stale],
        ]
        // The heading over the list counts all stale documents, while the rows are those the
        // report names, so the heading can show more than the list holds. The ages go through
        // documentAge, where 75 days are rounded to 3 months. Without named documents the whole
        // section is left out, even if the stale count is above zero.
        return (
          <>
            <WidgetEyebrow icon={Leaf} hue={hue} label={t('cockpit.widgets.freshness')} meta={formatNumber(total)} />
            <div className="flex shrink-0 items-center gap-4">
              <WidgetPercentRing
                pct={freshPct}
                hue={hue}
                size={84}
                center={formatPercent(freshPct)}
                sub={t('cockpit.widgets.freshness.fresh')}
              />
              <ul className="grid min-w-0 gap-1">
                {counts.map(([key, own, count]) => (
                  <li key={key} style={hueStyle(own)} className="flex items-center gap-2">
                    <HueDot />
                    <span className="font-semibold tabular-nums">{formatNumber(count)}</span>
                    <span className="truncate text-muted">{t(`cockpit.widgets.freshness.bucket.${key}`)}</span>
                  </li>
                ))}
              </ul>
            </div>
            {stalest.length > 0 && (
              <div className="mt-3 flex min-h-0 flex-1 flex-col gap-1">
                <WidgetSectionLabel
                  icon={RefreshCw}
                  label={t('cockpit.widgets.freshness.toRefresh')}
                  count={formatNumber(stale)}
                />
                <ScrollList label={t('cockpit.widgets.freshness.toRefresh')}>
                  {stalest.map(({ id, title, daysStale }) => (
                    <li key={id} style={hueStyle('rose')} className="flex items-center gap-2 px-1 py-1">
                      <FileText size={14} aria-hidden className="shrink-0 text-muted" />
                      <span className="min-w-0 flex-1 truncate">{title}</span>
                      <HueChip>{documentAge(daysStale)}</HueChip>
                    </li>
                  ))}
                </ScrollList>
              </div>
            )}
          </>
        )
      }}
    </ReportBody>
  )
}
