/*
 * Draws a ranked list in which each row carries a bar behind its text, as long as its value is in
 * proportion to the highest. The order is taken as it comes: the rank is the place in `entries`,
 * and nothing is sorted here. A row becomes a button only if it has an id and the caller passes
 * `onClickEntry`; otherwise the same content stands in a plain block.
 */
import type { AdminLeaderboardEntry } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import { fadeIn } from '../../../ui/behaviour/fade-in.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { ChartFrame } from './ChartFrame.tsx'

interface Props {
  title: string
  /** In the order of their ranks. Only one with an id can be opened. */
  entries: readonly AdminLeaderboardEntry[]
  valueLabel?: string
  /**
   * Gets the id of the entry, not its rank; without this handler no row can be pressed.
   */
  onClickEntry?(id: string): void
}

/** The first three stand out. */
const LEADERBOARD_RANK_STYLES = [
  { text: 'text-amber', bar: 'bg-amber/10' },
  { text: 'text-ink', bar: 'bg-slate/10' },
  { text: 'text-orange', bar: 'bg-orange/8' },
] as const
/**
 * For the fourth place and below.
 */
const OTHERS = { text: 'text-muted', bar: 'bg-hover' }

/** Who or what has most, each with a bar that shows how much less than the first. */
export function AdminLeaderboard({ title, entries, valueLabel, onClickEntry }: Props) {
  const t = useText()
  // The 1 keeps the division below from being by zero when all values are 0, and gives `Math.max`
  // an answer for an empty list. With values of 40 and 10 the bars are 100% and 25% wide.
  const most = Math.max(1, ...entries.map(({ value }) => value))
  return (
    <ChartFrame
      title={title}
      aside={
        <span className="shrink-0 text-2xs font-semibold tracking-[0.04em] text-faint uppercase">
          {valueLabel ?? t('admin.common.value')}
        </span>
      }
      empty={entries.length === 0 && { text: t('admin.common.noData') }}
    >
      <ol ref={fadeIn} className="grid gap-0.5">
        {entries.map(({ id, label, sublabel, value }, at) => {
          // `at` counts from 0, so place 3, shown as rank 4, finds no style of its own and falls
          // back.
          const look = LEADERBOARD_RANK_STYLES[at] ?? OTHERS
          // Built once for both kinds of row. The bar is positioned absolutely, so the texts are
          // `relative` to be painted over it.
          const row = (
            <>
              <i
                aria-hidden
                className={`absolute inset-y-0 left-0 origin-left rounded-sm transition-transform delay-200 duration-700 motion-reduce:transition-none starting:scale-x-0 ${look.bar}`}
                style={{ width: `${(value / most) * 100}%` }}
              />
              <span className={`relative w-5 shrink-0 text-right text-xs font-semibold tabular-nums ${look.text}`}>
                {at + 1}
              </span>
              <span className="relative min-w-0 flex-1">
                <span className="block truncate">{label}</span>
                {sublabel && <span className="block truncate text-xs text-muted">{sublabel}</span>}
              </span>
              <span className={`relative shrink-0 font-semibold tabular-nums ${look.text}`}>{formatNumber(value)}</span>
            </>
          )
          // Shared by button and block, so that rows which open and rows which do not line up.
          const shape = 'relative flex min-h-8 w-full items-center gap-3 rounded-sm px-2 py-1.5 text-left leading-4.5'
          return (
            // oxlint-disable-next-line react/no-array-index-key -- ranks without an id can be alike: "/" in two languages
            <li key={id ?? `rank ${at}`}>
              {id && onClickEntry ? (
                <button type="button" className={`${shape} transition hover:bg-hover`} onClick={() => onClickEntry(id)}>
                  {row}
                </button>
              ) : (
                <div className={shape}>{row}</div>
              )}
            </li>
          )
        })}
      </ol>
    </ChartFrame>
  )
}
