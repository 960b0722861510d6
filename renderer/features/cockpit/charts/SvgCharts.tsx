/*
 * Draws the three kinds that don't use the chart engine: a heatmap, a calendar and a treemap. Each
 * measures its own element, turns labels and values into placed shapes for that size, and shows a
 * tooltip for the shape under the pointer. The heatmap and the calendar share CellGrid, which does
 * the drawing and holds their tip, while the treemap places HTML elements and keeps its own.
 */
import { useState } from 'react'
import type { ChartResult } from '../../../api/cockpit-figures.ts'
import { fadeIn } from '../../../ui/behaviour/fade-in.ts'
import { formatDate } from '../../../ui/format/date-format.ts'
import { hueStyle } from '../../../ui/format/hues.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { useElementSize } from '../../../ui/figures/element-size.ts'
import { groupHue } from '../../../ui/figures/group-hues.ts'
import { truncateLabel } from '../logic/chart-spec.ts'
import { ChartTooltip, type ChartTip } from '../../../ui/figures/ChartTooltip.tsx'
import { layoutTreemap } from './treemap.ts'

/**
 * A cell is also its own tooltip: x, y, title and value come from ChartTip and say where the tip
 * stands and what it reads, while left and top place the square.
 */
interface Cell extends ChartTip {
  key: string
  left: number
  top: number
  /**
   * Opacity of the fill, where 0 means no value and gets the faint neutral colour instead.
   */
  strength: number
}
interface Name {
  key: string
  x: number
  y: number
  anchor: 'end' | 'middle'
  text: string
}
interface GridProps {
  hue: 'blue' | 'emerald'
  cells: readonly Cell[]
  names: readonly Name[]
  cellW: number
  cellH: number
  frameW: number
}

/**
 * Taken off the width and height of a cell, not off its step, so neighbours stay 3 px apart and
 * the grid keeps its size.
 */
const GAP = 3
const FAINT = 0.06
/** What is missing, or no number, counts as nothing. */
const valuesOf = (data: ChartResult['datasets'][number]['data'] = []) => data.map((value) => Number(value) || 0)

/** Squares whose colour says how much; the one under the pointer says it in words. */
function CellGrid({ hue, cells, names, cellW, cellH, frameW }: GridProps) {
  const [tip, setTip] = useState<ChartTip | null>(null)
  // Cells narrower than the gap would give a negative size, which a rect doesn't accept, hence the
  // floor of 0.
  const [width, height] = [Math.max(0, cellW - GAP), Math.max(0, cellH - GAP)]
  return (
    <>
      <svg aria-hidden style={hueStyle(hue)} className="absolute inset-0 size-full" onPointerLeave={() => setTip(null)}>
        <g ref={fadeIn} className="cursor-pointer">
          {cells.map((cell) => (
            <rect
              key={cell.key}
              x={cell.left}
              y={cell.top}
              width={width}
              height={height}
              rx={3}
              fill={cell.strength ? 'var(--hue)' : 'var(--quillon-slate)'}
              fillOpacity={cell.strength || FAINT}
              onPointerEnter={() => setTip(cell)}
            />
          ))}
        </g>
        {names.map(({ key, x, y, anchor, text }) => (
          <text key={key} x={x} y={y} textAnchor={anchor} dominantBaseline="middle" className="fill-muted text-3xs">
            {text}
          </text>
        ))}
      </svg>
      {tip && <ChartTooltip tip={tip} frameW={frameW} />}
    </>
  )
}

/**
 * Pixels kept free at the left for series names and, below that, at the bottom for category names.
 */
const ROW_NAMES = 60
const COLUMN_NAMES = 20

/** Series against categories. */
export function HeatmapChart({ result: { labels, datasets } }: { result: ChartResult }) {
  const [attach, { w, h }] = useElementSize()
  // At least 1, so a chart of zeros doesn't divide by zero.
  const most = Math.max(1, ...datasets.flatMap(({ data }) => valuesOf(data)))
  // Below zero while the element is narrower than the names, as with w = 0, which gives a negative
  // width; the check before CellGrid then draws nothing.
  const cellW = labels.length ? (w - ROW_NAMES) / labels.length : 0
  const cellH = datasets.length ? (h - COLUMN_NAMES) / datasets.length : 0
  const cells = datasets.flatMap((dataset, row) =>
    labels.map((label, column): Cell => {
      const value = Number(dataset.data[column]) || 0
      const [left, top] = [ROW_NAMES + column * cellW, row * cellH]
      // A value gets from just above 0.1 up to 0.92, so that small ones remain visible. With most
      // = 10, a 5 gets 0.1 + 0.41 = 0.51, while 0 stays 0 and is drawn faint.
      return {
        key: `${row} ${column}`,
        left,
        top,
        x: left + cellW / 2,
        y: top,
        title: `${dataset.label} · ${label}`,
        value: formatNumber(value),
        strength: value && 0.1 + (0.82 * value) / most,
      }
    }),
  )
  // Row names end 6 px before the grid. Column names are cut to about one character per 6 px but
  // keep at least 3, so a 48 px column asks for 8.
  const names = [
    ...datasets.map(({ label }, row): Name => ({
      key: `row ${row}`,
      x: ROW_NAMES - 6,
      y: row * cellH + cellH / 2,
      anchor: 'end',
      text: truncateLabel(label, 9),
    })),
    ...labels.map((label, column): Name => ({
      key: `column ${column}`,
      x: ROW_NAMES + column * cellW + cellW / 2,
      y: h - 8,
      anchor: 'middle',
      text: truncateLabel(label, Math.max(3, Math.floor(cellW / 6))),
    })),
  ]
  return (
    <div ref={attach} className="relative min-h-30 flex-1">
      {cellW > 0 && cellH > 0 && (
        <CellGrid hue="blue" cells={cells} names={names} cellW={cellW} cellH={cellH} frameW={w} />
      )}
    </div>
  )
}

const DAY_NAMES = 30
/** Monday is 0. */
const weekday = (day: string) => (new Date(`${day}T00:00:00`).getDay() + 6) % 7
/**
 * 1 January 2024 was a Monday; months count from 0. It merely supplies the weekday names below.
 */
const MONDAY = new Date(2024, 0, 1)

/** Days as a calendar: one column a week. */
export function CalendarHeatmapChart({ result: { labels, datasets } }: { result: ChartResult }) {
  const [attach, { w, h }] = useElementSize()
  const values = valuesOf(datasets[0]?.data)
  // Empty squares before the first day in its week: 2 if the chart begins on a Wednesday.
  const offset = labels[0] ? weekday(labels[0]) : 0
  // 30 days that begin on a Wednesday need ceil((30 + 2) / 7) = 5 columns.
  const weeks = Math.max(1, Math.ceil((labels.length + offset) / 7))
  const most = Math.max(1, ...values)
  const [cellW, cellH] = [(w - DAY_NAMES) / weeks, h / 7]
  const cells = labels.map((day, at): Cell => {
    const value = values[at] || 0
    // The column comes from the position and the row from the date, so the labels must be
    // consecutive days in order. From a Wednesday on, the day at 5 is a Monday: floor((5 + 2) / 7)
    // = 1 puts it at the top of the second column.
    const [left, top] = [DAY_NAMES + Math.floor((at + offset) / 7) * cellW, weekday(day) * cellH]
    return {
      key: day,
      left,
      top,
      x: left + cellW / 2,
      y: top,
      title: formatDate(day, { weekday: 'short', day: 'numeric', month: 'short' }),
      value: formatNumber(value),
      strength: value && 0.18 + (0.8 * value) / most,
    }
  })
  // Names every second row, Monday to Sunday, to leave space between them. Some languages end a
  // short weekday with a full stop, which is removed.
  const names = [0, 2, 4, 6].map((row): Name => {
    const day = new Date(MONDAY)
    day.setDate(day.getDate() + row)
    const text = formatDate(day, { weekday: 'short' }).replace(/\.$/, '')
    return { key: text, x: DAY_NAMES - 6, y: row * cellH + cellH / 2, anchor: 'end', text }
  })
  return (
    <div ref={attach} className="relative min-h-30 flex-1">
      {cellW > 0 && cellH > 0 && (
        <CellGrid hue="emerald" cells={cells} names={names} cellW={cellW} cellH={cellH} frameW={w} />
      )}
    </div>
  )
}

/** Parts of a whole, as large as their values. */
export function TreemapChart({ result: { labels, datasets } }: { result: ChartResult }) {
  const [attach, { w, h }] = useElementSize()
  const [tip, setTip] = useState<ChartTip | null>(null)
  // Hue and position are taken before sorting, so a colour belongs to the label's place in the
  // result and not to its rank. Values of zero or less have no area and are left out; the rest go
  // largest first into the layout.
  const items = labels
    .map((label, at) => ({ at, label, value: Number(datasets[0]?.data[at]) || 0, hue: groupHue(at) }))
    .filter(({ value }) => value > 0)
    .toSorted((one, other) => other.value - one.value)
  // A label appears only in a part wider than 44 px and higher than 24 px. Smaller parts still
  // name themselves in the tooltip.
  return (
    <div ref={attach} className="relative min-h-30 flex-1" onPointerLeave={() => setTip(null)}>
      {layoutTreemap(items, 0, 0, w, h).map(({ at, label, value, hue, ...place }) => (
        <div
          key={at}
          aria-hidden
          style={{ left: place.x, top: place.y, width: place.w, height: place.h }}
          className="absolute p-px"
          onPointerEnter={() =>
            setTip({ x: place.x + place.w / 2, y: place.y + 14, title: label, value: formatNumber(value) })
          }
        >
          <span
            style={hueStyle(hue)}
            className="block size-full overflow-hidden rounded-md bg-(--hue)/75 px-2 py-1 text-2xs font-semibold text-floor"
          >
            {place.w > 44 && place.h > 24 && label}
          </span>
        </div>
      ))}
      {tip && <ChartTooltip tip={tip} frameW={w} />}
    </div>
  )
}
