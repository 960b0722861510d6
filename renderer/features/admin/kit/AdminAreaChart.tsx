/*
 * Draws one or two series of daily values as lines with shaded areas, on a scale they share. The
 * measured width and the height give xOf and yOf, and grid, labels, curves, marker and tooltip all
 * place themselves through these two. Pointer moves are turned back into an index, the only thing
 * kept in state, from which marker and tooltip are derived. The drawing is hidden from screen
 * readers, which get the range of dates and the totals from the label instead.
 */
import { useId, useState, type PointerEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { AdminChartTooltip } from './AdminChartTooltip.tsx'
import { chartColour } from './chart-colours.ts'
import { labelledPlaces, monotonePath, ticksUpTo } from './chart-math.ts'
import { useChartWidth } from './chart-width.ts'
import { ChartFrame } from './ChartFrame.tsx'
import { formatAdminCompact, formatChartDay } from './format.ts'

export interface AdminChartPoint {
  date: string
  value: number
  /**
   * One point with this value is enough to bring up the second series; points without it then
   * count as 0.
   */
  value2?: number
}

interface Props {
  /** From left to right. */
  data: readonly AdminChartPoint[]
  title?: string
  labels?: { value?: string; value2?: string }
  height?: number
  colors?: { value?: string; value2?: string }
}

const EMPTY_HEIGHT = 200
/**
 * Pixels around the plot: the left holds the tick labels, the bottom the dates.
 */
const MARGIN = { left: 40, right: 8, top: 8, bottom: 24 }
/**
 * Pixels allowed per date: a plot 400 wide asks for at most 7 labels.
 */
const LABEL_WIDTH = 52

interface Series {
  label: string
  colour: string
  opacity: number
  values: readonly number[]
}

/** One or two series over time. */
export function AdminAreaChart({ data, title, labels, height = 280, colors }: Props) {
  const t = useText()
  // Keeps the gradient ids apart when several charts are on one page; fill refers to them by id.
  const id = useId()
  const [attach, w] = useChartWidth()
  // Index into data, or null while the pointer is elsewhere.
  const [pointed, setPointed] = useState<number | null>(null)
  // Has to stay below the hooks, which must run in the same order on every render. Past this line
  // data has at least one point, which the reads of data[0] and Math.max rely on.
  if (data.length === 0)
    return <ChartFrame title={title} empty={{ text: t('admin.common.noDataPeriod'), height: EMPTY_HEIGHT }} />

  const hasSecond = data.some(({ value2 }) => value2 !== undefined)
  // The area is fainter when a second one lies over it; the line keeps its full strength.
  const first: Series = {
    label: labels?.value ?? t('admin.common.value'),
    colour: colors?.value ?? chartColour(0),
    opacity: hasSecond ? 0.6 : 1,
    values: data.map(({ value }) => value),
  }
  const second: Series = {
    label: labels?.value2 ?? t('admin.common.value2'),
    colour: colors?.value2 ?? chartColour(1),
    opacity: 0.6,
    values: data.map(({ value2 = 0 }) => value2),
  }
  const series = hasSecond ? [first, second] : [first]
  // The maximum of both series, so that they can be compared on one axis.
  const ticks = ticksUpTo(Math.max(...series.flatMap(({ values }) => values)))
  const floor = height - MARGIN.bottom
  // Never negative, even before the width is known or when the frame is narrower than its margins.
  const room = Math.max(0, w - MARGIN.left - MARGIN.right)
  // Spreads points evenly by index, not by date. With room 400 and five points, index 2 lies at 40
  // + 2 / 4 × 400 = 240. A single point sits in the middle, which also avoids dividing by zero.
  const xOf = (at: number) => MARGIN.left + (data.length > 1 ? (at / (data.length - 1)) * room : room / 2)
  // The last tick is the top of the scale, and y grows downwards. At height 280 the floor is 256,
  // so 50 on a scale to 100 gives 256 - 0.5 × 248 = 132.
  const yOf = (value: number) => floor - (value / ticks.at(-1)!) * (floor - MARGIN.top)
  const point = (event: PointerEvent<HTMLElement>) => {
    // The reverse of xOf: where the pointer is as a share of the plot. With room 400, 250 px from
    // the left edge is 210 / 400 = 0.525.
    const at = (event.clientX - event.currentTarget.getBoundingClientRect().left - MARGIN.left) / (room || 1)
    // Takes the nearest point: 0.525 × 4 = 2.1 gives index 2 of five. Over the margins the share
    // leaves the range 0 to 1, so the index is held to the first or last point.
    setPointed(Math.min(data.length - 1, Math.max(0, Math.round(at * (data.length - 1)))))
  }
  // After a change of the period there may be fewer points.
  const at = pointed !== null && pointed < data.length ? pointed : null
  // Sums for the spoken label, one per series.
  const totals = series.map(
    ({ label, values }) => `${label} ${formatNumber(values.reduce((sum, one) => sum + one, 0))}`,
  )
  // With one series there is nothing to tell apart, so no legend.
  const legend = hasSecond && (
    <span aria-hidden className="flex shrink-0 gap-3 text-xs text-muted">
      {series.map(({ label, colour }) => (
        <span key={label} className="flex items-center gap-1.5">
          <i className="size-2 rounded-full" style={{ background: colour }} />
          {label}
        </span>
      ))}
    </span>
  )
  return (
    <ChartFrame title={title} aside={legend}>
      <div
        ref={attach}
        role="img"
        aria-label={`${title ?? ''} ${formatChartDay(data[0]!.date)} – ${formatChartDay(data.at(-1)!.date)}: ${totals.join(', ')}`.trim()}
        className="relative select-none"
        style={{ height }}
        onPointerMove={point}
        onPointerLeave={() => setPointed(null)}
      >
        {w > 0 && (
          <svg aria-hidden className="absolute inset-0 size-full overflow-visible text-2xs">
            <defs>
              {series.map(({ colour }, index) => (
                // oxlint-disable-next-line react/no-array-index-key -- a series is known by its place
                <linearGradient key={index} id={`${id}-${index}`} x1="0" y1="0" x2="0" y2="1">
                  <stop offset="0" stopColor={colour} stopOpacity={0.3} />
                  <stop offset="0.95" stopColor={colour} stopOpacity={0} />
                </linearGradient>
              ))}
            </defs>
            {ticks.map((tick) => (
              <g key={tick}>
                <line
                  x1={MARGIN.left}
                  x2={w - MARGIN.right}
                  y1={yOf(tick)}
                  y2={yOf(tick)}
                  strokeDasharray="3 3"
                  className="stroke-line"
                />
                <text x={MARGIN.left - 8} y={yOf(tick) + 4} textAnchor="end" className="fill-faint tabular-nums">
                  {formatAdminCompact(tick)}
                </text>
              </g>
            ))}
            {labelledPlaces(data.length, Math.floor(room / LABEL_WIDTH)).map((place) => (
              <text
                key={place}
                x={xOf(place)}
                y={height - 4}
                textAnchor={place > 0 && place === data.length - 1 ? 'end' : 'middle'}
                className="fill-faint tabular-nums"
              >
                {formatChartDay(data[place]!.date)}
              </text>
            ))}
            {series.map(({ colour, opacity, values }, index) => {
              // Used twice: as the stroke, and closed down to the floor and back to the first
              // point as the shaded area.
              const line = monotonePath(values.map((value, place) => ({ x: xOf(place), y: yOf(value) })))
              return (
                // oxlint-disable-next-line react/no-array-index-key -- a series is known by its place
                <g key={index}>
                  <path
                    d={`${line}L${xOf(data.length - 1)} ${floor}L${xOf(0)} ${floor}Z`}
                    fill={`url(#${id}-${index})`}
                    opacity={opacity}
                  />
                  <path d={line} fill="none" stroke={colour} strokeWidth={2} strokeLinejoin="round" />
                </g>
              )
            })}
            {at !== null && (
              <>
                <line x1={xOf(at)} x2={xOf(at)} y1={MARGIN.top} y2={floor} className="stroke-line-strong" />
                {series.map(({ colour, values }) => (
                  <circle
                    key={colour}
                    cx={xOf(at)}
                    cy={yOf(values[at]!)}
                    r={5}
                    fill={colour}
                    strokeWidth={2}
                    className="stroke-floor"
                  />
                ))}
              </>
            )}
          </svg>
        )}
        {at !== null && (
          <AdminChartTooltip
            x={xOf(at)}
            y={Math.max(72, Math.min(...series.map(({ values }) => yOf(values[at]!))))}
            frameW={w}
            heading={formatChartDay(data[at]!.date)}
            lines={series.map(({ label, colour, values }) => ({ label, colour, value: values[at]! }))}
          />
        )}
      </div>
    </ChartFrame>
  )
}
