/*
 * Shows the found rows as a list box, but draws only the lines near the visible part. Headings and
 * rows become lines of known height, `startsOf` adds these up to offsets, and each drawn line is
 * placed at its offset in a box as high as the whole list. The scroll position picks the slice to
 * draw. The chosen index belongs to the parent: rows report back through callbacks, and an effect
 * scrolls the chosen one into sight.
 */
import { ChevronRight } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useText } from '../../core/i18n.ts'
import { SECTION_TITLES, type PaletteEntry, type PaletteSection } from './entries.ts'
import { fuzzyMatch } from './fuzzy.ts'
import { Highlighted } from './Highlighted.tsx'
import type { PaletteGroup } from './rank.ts'

/**
 * Line heights in pixels. They are set and not measured, so a change of style that needs more room
 * has to change them too, or the content outgrows its place.
 */
const HEADING = 30
const ROW = 36
const TWO_LINES = 48

/**
 * `PaletteDialog` uses it for `aria-activedescendant`, so both have to number the rows alike.
 */
export const rowId = (index: number) => `palette-row-${index}`

type Line = { heading: PaletteSection } | { entry: PaletteEntry; index: number }

function toLines(groups: readonly PaletteGroup[]): Line[] {
  // Counts rows across the groups and passes over headings: groups of 2 and 3 rows become heading,
  // 0, 1, heading, 2, 3, 4.
  let index = 0
  return groups.flatMap(({ section, entries }) => [
    { heading: section },
    ...entries.map((entry) => ({ entry, index: index++ })),
  ])
}

/**
 * The greatest height of the scroller, which is `max-h-100` at a root font size of 16 pixels. A
 * higher scroller needs a larger number, or its lower part could stay blank.
 */
const VISIBLE = 400
/** Drawn beyond the edges, so that a scroll meets no gap. */
const MARGIN = 200
/**
 * `top` is rounded down to a multiple of this, so the true position can be almost a step further.
 * `end` adds one step to make up for it.
 */
const STEP = 100
/**
 * The `py-1` of the scroller at either end, which the offsets do not include.
 */
const PADDING = 4

const heightOf = (line: Line) => ('heading' in line ? HEADING : line.entry.breadcrumb ? TWO_LINES : ROW)

interface RowProps {
  entry: PaletteEntry
  index: number
  search: string
  isChosen: boolean
  onChoose(): void
  onRun(): void
}

/**
 * Chosen as the pointer moves and not as it enters, so a row that scrolls under a resting mouse
 * leaves the choice to the arrow keys. It is no stop for the Tab key.
 */
function Row({ entry, index, search, isChosen, onChoose, onRun }: RowProps) {
  const { icon: Icon, label, breadcrumb } = entry
  return (
    <button
      id={rowId(index)}
      type="button"
      role="option"
      tabIndex={-1}
      aria-selected={isChosen}
      className={`flex size-full items-center gap-3 rounded-md px-3 text-left ${isChosen ? 'bg-press' : ''}`}
      onPointerMove={onChoose}
      onClick={onRun}
    >
      <Icon size={16} aria-hidden className="shrink-0 text-muted" />
      <span className="min-w-0 flex-1">
        <span className="block truncate">
          <Highlighted text={label} indices={fuzzyMatch(search, label)?.indices ?? []} />
        </span>
        {breadcrumb && <span className="block truncate text-xs text-faint">{breadcrumb}</span>}
      </span>
      {isChosen && <ChevronRight size={14} aria-hidden className="shrink-0 text-faint" />}
    </button>
  )
}

interface Props {
  id: string
  groups: readonly PaletteGroup[]
  /** What the rows were found by. */
  search: string
  chosen: number
  onChoose(index: number): void
  onRun(entry: PaletteEntry): void
}

/** Where each line starts, and where the last one ends. */
const startsOf = (lines: readonly Line[]) => {
  // Holds one number more than there are lines: a heading, a plain row and a row with a breadcrumb
  // give 0, 30, 66, 114.
  const starts = [0]
  for (const line of lines) starts.push(starts.at(-1)! + heightOf(line))
  return starts
}

/** The rows under their headings. A workspace can have thousands: only those in sight are drawn. */
export function PaletteList({ id, groups, search, chosen, onChoose, onRun }: Props) {
  const t = useText()
  const scroller = useRef<HTMLDivElement>(null)
  const [top, setTop] = useState(0)
  const lines = toLines(groups)
  const starts = startsOf(lines)
  // One before the first line that starts below the limit, as that one may reach across it. With
  // `top` at 300 the limit is 100, and of the starts 0, 30, 66, 114 the line at 66 comes first. At
  // the very top the result would be -1, hence the 0.
  const first = Math.max(0, starts.findIndex((start) => start > top - MARGIN) - 1)
  const end = starts.findIndex((start) => start > top + VISIBLE + STEP + MARGIN)
  // Nothing starts that far down when the list ends sooner, so it is drawn to its end.
  const last = end < 0 ? lines.length : end
  const at = lines.findIndex((line) => 'index' in line && line.index === chosen)
  // The heading of the first row comes into sight with it.
  const upper = at === 1 ? 0 : (starts[at] ?? 0)
  // The chosen line ends where the next one starts.
  const lower = starts[at + 1] ?? 0
  // Depends on the two edges alone, so scrolling by hand is not undone until the chosen row
  // changes or moves.
  useEffect(() => {
    const list = scroller.current
    if (!list) return
    // Scrolls no further than needed. With a height of 400 and a lower edge at 500, the list goes
    // to 500 - 400 + 8 = 108.
    if (upper < list.scrollTop) list.scrollTop = upper
    else if (lower > list.scrollTop + list.clientHeight - 2 * PADDING)
      list.scrollTop = lower - list.clientHeight + 2 * PADDING
  }, [upper, lower])

  return (
    <div
      ref={scroller}
      className="max-h-100 overflow-y-auto px-2 py-1"
      // In steps: a list that scrolls a little shows the same rows.
      onScroll={({ currentTarget }) => setTop(Math.floor(currentTarget.scrollTop / STEP) * STEP)}
    >
      <div
        id={id}
        role="listbox"
        aria-label={t('cmdPalette.title')}
        className="relative"
        style={{ height: starts.at(-1) }}
      >
        {lines.slice(first, last).map((line, at) => {
          // `at` counts within the slice here, while `starts` covers all lines.
          const index = first + at
          const start = starts[index]!
          const height = heightOf(line)
          return (
            <div
              key={'heading' in line ? line.heading : line.entry.id}
              role="presentation"
              className="absolute inset-x-0"
              style={{ top: start, height }}
            >
              {'heading' in line ? (
                <div
                  role="presentation"
                  className="px-3 pt-2.5 text-2xs font-semibold tracking-wide text-faint uppercase"
                >
                  {t(SECTION_TITLES[line.heading])}
                </div>
              ) : (
                <Row
                  entry={line.entry}
                  index={line.index}
                  search={search}
                  isChosen={line.index === chosen}
                  onChoose={() => onChoose(line.index)}
                  onRun={() => onRun(line.entry)}
                />
              )}
            </div>
          )
        })}
      </div>
    </div>
  )
}
