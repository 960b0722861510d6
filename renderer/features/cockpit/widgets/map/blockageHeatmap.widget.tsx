/*
 * Draws the blockages of the last seven days as a grid, a row for a module and a column for a day.
 * The counts come from buildBlockageGrid, and the highest single cell sets the scale by which the
 * cells are coloured. While there are more events than the held ones, days before the oldest held
 * event are drawn as unknown instead of as zero. Below the grid, a button leads to a mission that
 * is still blocked.
 */
import { ArrowRight, Flame } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { formatDate } from '../../../../ui/format/date-format.ts'
import { toIsoDate } from '../../../../ui/dates/iso-date.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { ScrollList } from '../../kit/ScrollList.tsx'
import { WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { buildBlockageGrid, stillBlocked } from './blockages.ts'
import { NO_MODULE } from './mission-modules.ts'

/** By how much of the busiest day it is. */
function lookOf(count: number, most: number) {
  if (!count) return 'bg-press'
  // The scale is relative: with 5 as the most, 4 gives 0.8 and is rose, 3 gives 0.6 and is amber,
  // 1 gives 0.2 and is pale amber. In a week with a single blockage, that one cell is rose.
  const part = count / Math.max(1, most)
  return part > 0.6 ? 'bg-rose' : part > 0.3 ? 'bg-amber' : 'bg-amber/50'
}

/**
 * The header and the rows are separate grids, so they line up only by sharing this template. Its 7
 * day columns have to match DAYS in blockages.ts.
 */
const COLUMNS = 'grid grid-cols-[minmax(3.5rem,6rem)_repeat(7,minmax(0,1fr))] items-center gap-1'

/** When and where missions got stuck during the last week. */
export default function BlockageHeatmapWidget({ data, actions }: CockpitWidgetProps) {
  const t = useText()
  const today = toIsoDate(new Date(useNow('day')))
  const { events, dashboard } = data
  const { openMission, hasMoreEvents = false } = actions
  const { days, rows, most, total, knownFrom } = buildBlockageGrid(events, today, hasMoreEvents)
  // Stays undefined without openMission or without a blocked mission, and either way the button is
  // left out.
  const blocked = openMission && stillBlocked(events, dashboard.missions)
  // Without a blockage, the tone is positive only if all seven days are known; otherwise the hint
  // says since when they are.
  const isWhole = days.every(({ isKnown }) => isKnown)
  if (!rows.length)
    return (
      <WidgetEmptyState
        icon={Flame}
        tone={isWhole ? 'positive' : 'neutral'}
        title={t('cockpit.widgets.blockageHeatmap.empty')}
        hint={
          isWhole
            ? t('cockpit.widgets.blockageHeatmap.emptyHint')
            : t('cockpit.heatmap.knownSince', { date: formatDate(knownFrom, { day: 'numeric', month: 'long' }) })
        }
      />
    )
  const dayName = (day: string) => formatDate(day, { weekday: 'long', day: 'numeric', month: 'short' })
  const describe = (name: string, day: string, isKnown: boolean, count: number) =>
    `${name} · ${dayName(day)} · ${isKnown ? t('cockpit.heatmap.blockages', { count }) : t('cockpit.heatmap.unknown')}`
  return (
    <>
      <WidgetEyebrow
        icon={Flame}
        hue="rose"
        label={t('cockpit.heatmap.title')}
        meta={t('cockpit.heatmap.last7d', { count: total })}
      />
      <div aria-hidden className={`${COLUMNS} shrink-0 text-center text-2xs text-muted`}>
        <span />
        {days.map(({ day }) => (
          <span key={day} className={day === today ? 'font-semibold text-blue' : ''}>
            {formatDate(day, { weekday: 'narrow' })}
          </span>
        ))}
      </div>
      <ScrollList label={t('cockpit.heatmap.title')} className="mt-1 grid content-start gap-1">
        {rows.map(([module, counts]) => {
          // Only the shown name is translated; the key of the row stays the raw module.
          const name = module === NO_MODULE ? t('cockpit.widgets.noModule') : module
          return (
            <li key={module} className={COLUMNS}>
              <span className="truncate text-right text-xs text-muted">{name}</span>
              {days.map(({ day, isKnown }) => {
                // The rows hold just the days with a blockage, so a missing day counts as 0.
                const count = counts.get(day) ?? 0
                const label = describe(name, day, isKnown, count)
                return (
                  <span
                    key={day}
                    role="img"
                    aria-label={label}
                    title={label}
                    className={`grid h-6 place-items-center rounded-xs text-2xs font-semibold text-floor ${isKnown ? lookOf(count, most) : 'border border-dashed border-line'}`}
                  >
                    {count > 0 && formatNumber(count)}
                  </span>
                )
              })}
            </li>
          )
        })}
      </ScrollList>
      {blocked && (
        <button
          type="button"
          onClick={() => openMission(blocked.id)}
          className="mt-2 flex shrink-0 items-center gap-1.5 self-start rounded-sm text-xs text-rose hover:underline"
        >
          {t('cockpit.heatmap.viewBlocked')}
          <ArrowRight size={12} aria-hidden />
        </button>
      )}
    </>
  )
}
