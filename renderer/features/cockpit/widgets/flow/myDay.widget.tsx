/*
 * Gathers the cards and decisions that the my-day report returns into one list, with cards grouped
 * by how near their due date is. The small view relies on the report's counts alone, while the
 * full view counts and draws the rows themselves. Clicks go through the actions of the page, and
 * rows get no handler where the page offers none.
 */
import { Circle, Scale, Sun } from 'lucide-react'
import { fetchMyDay, type MyDayCard } from '../../../../api/cockpit-data.ts'
import { useText } from '../../../../core/i18n.ts'
import { formatShortDate } from '../../../../ui/format/date-format.ts'
import type { Hue } from '../../../../ui/format/hues.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { HueChip, HueDot, OpenRow } from '../../kit/ScrollList.tsx'
import { WidgetBigNumber, WidgetEmptyState, WidgetSectionLabel } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { makeCardOpener } from './card-opener.ts'

/**
 * The sections appear in this order. The satisfies check refuses unknown buckets but doesn't
 * notice a missing one, so a bucket added to the type has to be added here too, or its cards get
 * no section.
 */
const BUCKETS = ['overdue', 'today', 'soon'] as const satisfies readonly MyDayCard['bucket'][]
const HUES: Record<MyDayCard['bucket'], Hue> = { overdue: 'rose', today: 'amber', soon: 'blue' }

/** One's own cards that are due, and the decisions that wait. */
export default function MyDayWidget({ data, actions }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const query = useReport(data, 'my-day', fetchMyDay, '', { isLive: true })
  // Undefined when the page can open neither cards nor projects, which is why the rows test it
  // before they build a click handler.
  const open = makeCardOpener(actions)
  const { onDecisionClick } = actions
  return (
    <ReportBody query={query}>
      {({ counts, cards, decisions }) => {
        // Cards in "soon" are left out on purpose of the figure: 1 overdue and 2 for today give 3
        // in "danger", 2 for today alone give 2 in "warning", and four that are merely soon give 0
        // in "positive".
        const due = counts.overdue + counts.today
        if (isXs)
          return (
            <WidgetBigNumber
              icon={Sun}
              value={formatNumber(due)}
              label={t('cockpit.widgets.myDay.glance')}
              tone={counts.overdue > 0 ? 'danger' : due > 0 ? 'warning' : 'positive'}
            />
          )
        // Unlike the figure above, this counts all cards, including those due soon, plus the
        // decisions. The small view can therefore show 0 while the full one still has rows.
        const count = cards.length + decisions.length
        // Decisions alone keep the list from being empty, even without a single card.
        if (!count)
          return (
            <WidgetEmptyState
              icon={Sun}
              tone="positive"
              title={t('cockpit.widgets.myDay.empty')}
              hint={t('cockpit.widgets.myDay.emptyHint')}
            />
          )
        return (
          <>
            <WidgetEyebrow icon={Sun} hue="amber" label={t('cockpit.widgets.myDay')} meta={formatNumber(count)} />
            <div className="grid min-h-0 flex-1 content-start gap-3 overflow-y-auto pr-2">
              {BUCKETS.map((bucket) => {
                // Filtering keeps the order in which the report lists the cards, as nothing sorts
                // them here.
                const own = cards.filter((card) => card.bucket === bucket)
                // A bucket without cards gets no heading either.
                if (!own.length) return null
                // The heading and its rows take their hue from the bucket, not from the priority
                // of a card. The decisions further down form a section of their own without a hue,
                // and it appears only when there are some.
                return (
                  <section key={bucket}>
                    <WidgetSectionLabel
                      icon={Circle}
                      hue={HUES[bucket]}
                      label={t(`cockpit.widgets.myDay.bucket.${bucket}`)}
                      count={formatNumber(own.length)}
                    />
                    <ul>
                      {own.map((card) => (
                        <OpenRow
                          key={card.id}
                          hue={HUES[bucket]}
                          title={card.title}
                          sub={card.projectName}
                          lead={<HueDot />}
                          chip={<HueChip>{formatShortDate(card.dueDate)}</HueChip>}
                          onClick={open && (() => open(card))}
                        />
                      ))}
                    </ul>
                  </section>
                )
              })}
              {decisions.length > 0 && (
                <section>
                  <WidgetSectionLabel
                    icon={Scale}
                    label={t('cockpit.widgets.myDay.decisions')}
                    count={formatNumber(decisions.length)}
                  />
                  <ul>
                    {decisions.map(({ id, title }) => (
                      <OpenRow
                        key={id}
                        title={title}
                        lead={null}
                        chip={null}
                        onClick={onDecisionClick && (() => onDecisionClick(id))}
                      />
                    ))}
                  </ul>
                </section>
              )}
            </div>
          </>
        )
      }}
    </ReportBody>
  )
}
