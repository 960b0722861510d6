/*
 * Lists cards that have gone untouched for longer than a configurable number of days, with their
 * age and a way to open them. The setting is read first and goes into the request, and the answer
 * then decides between a single figure, an empty state and the list. Finding nothing is good news
 * here, so both the figure and the empty state turn positive.
 */
import { Snail } from 'lucide-react'
import { fetchStaleCards } from '../../../../api/cockpit-data.ts'
import { useText } from '../../../../core/i18n.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { formatDays, readConfigOption } from '../../kit/options.ts'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { HueChip, HueDot, OpenRow } from '../../kit/ScrollList.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { makeCardOpener } from './card-opener.ts'

/** From then on a card is forgotten rather than resting. */
const OLD_DAYS = 30

/** The cards that nobody has touched for a while. */
export default function StaleCardsWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  // The options are strings, so the choice becomes a number here, before it is used for the
  // request.
  const days = Number(readConfigOption(config, 'staleDays', ['14', '30', '60'], '14'))
  // The threshold is passed twice: the fetcher closes over it, and useReport, which can't look
  // into a closure, gets it as a value of its own.
  const query = useReport(data, 'stale', (org, ws) => fetchStaleCards(org, ws, days), days, { isLive: true })
  // Without an opener the rows get no click handler at all, rather than one that does nothing.
  const open = makeCardOpener(actions)
  return (
    <ReportBody query={query}>
      {({ total, cards, thresholdDays }) => {
        // Asked before the empty check, so the smallest size shows a plain 0 in a positive tone.
        if (isXs)
          return (
            <WidgetBigNumber
              icon={Snail}
              value={formatNumber(total)}
              label={t('cockpit.widgets.stale.glance')}
              tone={total > 0 ? 'warning' : 'positive'}
            />
          )
        // The hint names the threshold that came with the report, so it fits the result even if
        // that differs from the setting.
        if (!cards.length)
          return (
            <WidgetEmptyState
              icon={Snail}
              tone="positive"
              title={t('cockpit.widgets.stale.empty')}
              hint={t('cockpit.widgets.stale.emptyHint', { count: thresholdDays })}
            />
          )
        // The hue has its own fixed limit, whatever the setting: 29 days is amber, 30 is rose. The
        // report may carry fewer cards than it counts; with a total of 25 and 20 cards, a last
        // line tells of 5 more.
        return (
          <>
            <WidgetEyebrow icon={Snail} hue="amber" label={t('cockpit.widgets.stale')} meta={formatNumber(total)} />
            <ul className="min-h-0 flex-1 overflow-y-auto">
              {cards.map((card) => (
                <OpenRow
                  key={card.id}
                  hue={card.daysStale >= OLD_DAYS ? 'rose' : 'amber'}
                  title={card.title}
                  sub={card.projectName}
                  lead={<HueDot />}
                  chip={<HueChip>{formatDays(card.daysStale)}</HueChip>}
                  onClick={open && (() => open(card))}
                />
              ))}
              {total > cards.length && (
                <li className="px-2 py-1.5 text-xs text-muted">
                  {t('cockpit.widgets.stale.more', { count: total - cards.length })}
                </li>
              )}
            </ul>
          </>
        )
      }}
    </ReportBody>
  )
}
