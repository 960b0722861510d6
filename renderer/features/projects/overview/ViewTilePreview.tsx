/*
 * Picks a small picture for a view by its type and fills it from the scope summary. Boards, lists,
 * calendars and statistics are drawn from the real columns and cards, while a pipeline gets a
 * fixed drawing and types without an entry get the tree. The result is hidden from screen readers
 * and cut off at a fixed height, so a picture may hold more than fits.
 */
import type { ReactNode } from 'react'
import type { ViewType } from '../../../api/scopes.ts'
import { statusColorWithAlpha } from '../../../api/progress-status-rules.ts'
import { PRIORITY_DOT_CLASSES } from '../../../ui/cards/priority.ts'
import { buildMonthGrid, toIsoDate } from '../../../ui/dates/iso-date.ts'
import { formatPercent } from '../../../ui/format/number-format.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { blocksOf, priorityBars, type ScopeSummary } from '../logic/scope-summary.ts'
import { PipelinePicture, TreePicture } from './pictures.tsx'
import { Ring } from './Ring.tsx'

/**
 * Further columns are not drawn, yet they still count when the fullest one is sought.
 */
const MOST_COLUMNS = 5
const MOST_LINES = 3

function Board({ columns }: ScopeSummary) {
  // The fullest column sets the scale for the others: counts of 2, 8 and 4 give 8. The 1 keeps the
  // scale above zero when all columns are empty.
  const most = Math.max(1, ...columns.map(({ count }) => count))
  return (
    <div className="flex h-full gap-1.5">
      {columns.slice(0, MOST_COLUMNS).map(({ id, count, color }) => (
        <div
          key={id}
          className="flex min-w-0 flex-1 flex-col gap-1 overflow-hidden rounded-sm p-1"
          style={{
            background: `linear-gradient(${statusColorWithAlpha(color, 0.12)}, ${statusColorWithAlpha(color, 0.03)})`,
            boxShadow: `inset 0 0 0 1px ${statusColorWithAlpha(color, 0.16)}`,
          }}
        >
          <i
            className="mb-0.5 h-0.5 shrink-0 rounded-full"
            style={{ background: statusColorWithAlpha(color, count ? 0.85 : 0.3) }}
          />
          {Array.from({ length: blocksOf(count, most) }, (_, at) => (
            <i
              // oxlint-disable-next-line react/no-array-index-key -- they are all alike
              key={at}
              className="h-2.5 shrink-0 rounded-xs"
              style={{
                background: `linear-gradient(${statusColorWithAlpha(color, 0.5)}, ${statusColorWithAlpha(color, 0.22)})`,
              }}
            />
          ))}
        </div>
      ))}
    </div>
  )
}

/**
 * Shows the first three cards as they come, without sorting. With no cards, three grey bars of
 * different widths stand in for the lines.
 */
const List = ({ cards }: ScopeSummary) => (
  <div className="flex h-full flex-col justify-center gap-1.5 mask-b-from-40%">
    {cards.length > 0
      ? cards.slice(0, MOST_LINES).map(({ id, title, priority }) => (
          <p key={id} className="flex items-center gap-2 text-xs leading-4.5 text-muted">
            <i
              className={`size-1.5 shrink-0 rounded-full ${priority ? PRIORITY_DOT_CLASSES[priority] : 'bg-line-strong'}`}
            />
            <span className="truncate">{title}</span>
          </p>
        ))
      : ['w-full', 'w-[88%]', 'w-[72%]'].map((width) => (
          <i key={width} className={`my-1 h-2 rounded-full bg-press ${width}`} />
        ))}
  </div>
)

function Calendar({ cards }: ScopeSummary) {
  const now = new Date(useNow('day'))
  const today = toIsoDate(now)
  // Cuts a due date to its first ten characters, the YYYY-MM-DD part, so that one with a time
  // still matches a day of the grid. Cards without a date add undefined, which does no harm as
  // blank cells are sorted out before the lookup.
  const due = new Set(cards.map(({ dueDate }) => dueDate?.trim().slice(0, 10)))
  return (
    <div className="grid h-full auto-rows-fr grid-cols-7 gap-1 mask-x-from-85% mask-b-from-60%">
      {buildMonthGrid(now.getFullYear(), now.getMonth()).map((day, at) => {
        // The order decides: a day on which something is due looks so even if it is today, and
        // today wins over the shade of the last two columns. Cell 12, for example, has 12 % 7 = 5
        // and is in the sixth column.
        const look = !day
          ? ''
          : due.has(day)
            ? 'bg-amber shadow-[0_0_6px_var(--color-amber)]'
            : day === today
              ? 'bg-muted'
              : at % 7 > 4
                ? 'bg-hover'
                : 'bg-press'
        // Blank cells have no date to serve as a key, so they take their position.
        return <i key={day ?? `before ${at}`} className={`rounded-xs ${look}`} />
      })}
    </div>
  )
}

/**
 * Needs an entry for each priority that `priorityBars` returns; the widths that come with them are
 * in per cent.
 */
const PRIORITY_BAR_CLASSES = {
  high: 'from-amber to-amber/45',
  medium: 'from-blue to-blue/45',
  low: 'from-slate to-slate/45',
}

/**
 * The ring lies behind the figure, and both take the same `progress`, so they cannot disagree.
 */
const Stats = ({ cards, progress }: ScopeSummary) => (
  <div className="flex h-full items-center gap-5">
    <div className="relative grid size-16 shrink-0 place-items-center">
      <Ring share={progress} className="absolute inset-0" />
      <span className="font-figure text-sm font-semibold text-ink">{formatPercent(progress)}</span>
    </div>
    <div className="grid flex-1 gap-2.5">
      {priorityBars(cards).map(([priority, width]) => (
        <div key={priority} className="h-1.5 overflow-hidden rounded-full bg-press">
          <div
            className={`h-full rounded-full bg-linear-to-r ${PRIORITY_BAR_CLASSES[priority]}`}
            style={{ width: `${width}%` }}
          />
        </div>
      ))}
    </div>
  </div>
)

/**
 * Functions, so that just the wanted picture is made. They return elements and do not call the
 * components, which lets `Calendar` use its hook as a component of its own. A board without
 * columns has nothing to draw and gets the tree.
 */
const PICTURES: Partial<Record<ViewType, (summary: ScopeSummary) => ReactNode>> = {
  board: (summary) => (summary.columns.length ? <Board {...summary} /> : <TreePicture />),
  list: (summary) => <List {...summary} />,
  calendar: (summary) => <Calendar {...summary} />,
  stats: (summary) => <Stats {...summary} />,
  pipeline: () => <PipelinePicture />,
}

/** What a view looks like at the moment, in small. */
export const ViewTilePreview = ({ type, summary }: { type: ViewType; summary: ScopeSummary }) => (
  <div aria-hidden className="h-20 overflow-hidden">
    {PICTURES[type]?.(summary) ?? <TreePicture />}
  </div>
)
