/*
 * Draws a card that is one large button: the number of documents as squares and as a figure, the
 * time of the last update, and a small chart of freshness by day. The parent passes count and time
 * in; contextFreshness turns them, with the current minute, into the days and their average. Bars
 * and the average line share one height scale, so they can be compared by eye. While loading, a
 * skeleton takes the place of the whole card.
 */
import { ChevronRight, Library } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { formatDate, formatTimeAgo } from '../../../ui/format/date-format.ts'
import { formatNumber, formatPercent } from '../../../ui/format/number-format.ts'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { contextFreshness } from './freshness.ts'

/**
 * Three rows in the grid of four columns below.
 */
const DOTS = 12

/** One square a document, as many as there is room for. */
function DocumentDotGrid({ count }: { count: number }) {
  // With no documents an icon in a dashed frame stands in for a grid of nothing but pale squares.
  if (count <= 0)
    return (
      <span aria-hidden className="grid size-13 place-items-center rounded-md border border-dashed border-line-strong">
        <Library size={18} className="text-faint" />
      </span>
    )
  // All twelve squares are drawn each time, and the first count of them are coloured. Five
  // documents give five coloured and seven pale ones; fifteen give twelve coloured ones and +3
  // beneath.
  return (
    <span aria-hidden className="grid justify-items-center gap-1">
      <span className="grid grid-cols-4 gap-1">
        {Array.from({ length: DOTS }, (_, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- they are all alike
          <i key={at} className={`block size-2.5 rounded-xs ${at < count ? 'bg-emerald/70' : 'bg-press'}`} />
        ))}
      </span>
      {count > DOTS && <span className="text-2xs text-muted tabular-nums">{`+${formatNumber(count - DOTS)}`}</span>}
    </span>
  )
}

/**
 * The limits are tested from the top down, so each value gets the first colour it reaches: 85 is
 * emerald, 84 amber, 70 still amber, 69 orange. Only 0 and less get the neutral colour of a day
 * without data.
 */
const barColour = (value: number) =>
  value >= 85 ? 'bg-emerald' : value >= 70 ? 'bg-amber' : value > 0 ? 'bg-orange' : 'bg-press'
/**
 * Values above 0 are squeezed into the range from 25% to 100%, so that a low one still stands out
 * from the 12% stub of a day without data: 80 gives 25 + 60 = 85%, and 100 gives 100%.
 */
const heightOf = (value: number) => `${value > 0 ? 25 + 0.75 * value : 12}%`

interface Props {
  documentCount: number
  /**
   * Null if no time is known; the card then leaves that line empty, unless there are no documents
   * to begin with.
   */
  lastUpdate: string | null
  isLoading: boolean
  onClick(): void
}

/** What the workspace has written down, and how fresh it is. */
export function HorizonAiContextCard({ documentCount, lastUpdate, isLoading, onClick }: Props) {
  const t = useText()
  // One value for both the freshness and the relative time, so the two can't disagree within a
  // render.
  const now = useNow('minute')
  if (isLoading) return <Skeleton className="size-full rounded-lg" />
  // Hooks have to run in the same order on each render, so the return for loading comes after
  // them; this is a plain calculation and can wait until there is something to show.
  const { days, average } = contextFreshness(documentCount, lastUpdate, now)
  // The count decides first: with 0 documents the text says so, even if a time was passed in. With
  // documents but no time the result is null, which React draws as nothing.
  const line = documentCount
    ? lastUpdate && t('dashboard.hz.lastUpdate', { time: formatTimeAgo(lastUpdate, now) })
    : t('dashboard.hz.noDocs')
  // The parts inside are spans, since a button may not hold block elements such as div. The chart
  // is laid out in seven columns, one for each entry of days, with the letters of the weekdays in
  // a second grid of the same columns and gaps. The last entry stands out by full opacity and a
  // bold letter. The dashed line is placed with heightOf, so it lies level with the top of a bar
  // of the same value, and is left out when the average is 0.
  return (
    <button
      type="button"
      onClick={onClick}
      className="flex size-full flex-col gap-3 rounded-lg border border-line bg-surface p-4 text-left transition hover:border-line-strong"
    >
      <span className="flex min-h-7 w-full items-center gap-2">
        <span className="grid size-7 place-items-center rounded-md bg-emerald/12 text-emerald">
          <Library size={14} aria-hidden />
        </span>
        <span className="min-w-0 flex-1 truncate font-semibold">{t('dashboard.hz.aiContext')}</span>
        <ChevronRight size={14} aria-hidden className="text-muted" />
      </span>
      <span className="flex w-full items-center gap-4">
        <DocumentDotGrid count={documentCount} />
        <span className="grid min-w-0">
          <span className="truncate">
            <span className="font-figure text-2xl leading-tight font-bold tabular-nums">
              {formatNumber(documentCount)}
            </span>{' '}
            <span className="text-muted">{t('dashboard.hz.docCount')}</span>
          </span>
          <span className="truncate text-xs text-muted">{line}</span>
        </span>
      </span>
      <span className="mt-auto grid w-full gap-1.5">
        <span className="flex justify-between gap-2 text-xs text-muted">
          <span className="truncate">{t('dashboard.hz.freshness7d')}</span>
          {average > 0 && <span>{t('dashboard.hz.freshnessAvg', { value: formatPercent(average) })}</span>}
        </span>
        <span aria-hidden className="relative grid h-12 grid-cols-7 items-end gap-1.5">
          {average > 0 && (
            <i
              className="absolute inset-x-0 border-t border-dashed border-line-strong"
              style={{ bottom: heightOf(average) }}
            />
          )}
          {days.map(({ date, value }, at) => (
            <Tooltip
              key={date.toDateString()}
              text={value ? formatPercent(value) : t('dashboard.hz.freshnessNoData')}
              className="flex h-full items-end"
            >
              <i
                className={`block w-full rounded-xs ${barColour(value)} ${at === days.length - 1 ? '' : 'opacity-60'}`}
                style={{ height: heightOf(value) }}
              />
            </Tooltip>
          ))}
        </span>
        <span aria-hidden className="grid grid-cols-7 gap-1.5 text-center text-2xs text-muted">
          {days.map(({ date }, at) => (
            <span key={date.toDateString()} className={at === days.length - 1 ? 'font-semibold text-ink' : ''}>
              {formatDate(date, { weekday: 'narrow' })}
            </span>
          ))}
        </span>
      </span>
    </button>
  )
}
