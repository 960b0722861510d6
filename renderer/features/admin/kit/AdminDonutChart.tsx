/*
 * Draws slices as a ring, with a legend below and a tooltip at the pointer. arcsOf turns the
 * values into shares of one round, and each share becomes a dash on a full circle of the same
 * radius, shifted to where the slice begins. The state holds only the name and place of the
 * pointed slice; its value is looked up again on each render. Names therefore have to be unique,
 * as they are the list keys too.
 */
import { useState, type PointerEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { AdminChartTooltip } from './AdminChartTooltip.tsx'
import { chartColour } from './chart-colours.ts'
import { useChartWidth } from './chart-width.ts'
import { ChartFrame } from './ChartFrame.tsx'

export interface AdminDonutSlice {
  /** Null for what the cloud can't name. */
  name: string | null
  value: number
  /**
   * Without one, the slice takes the chart colour of its place in the list.
   */
  color?: string
}

interface Props {
  data: readonly AdminDonutSlice[]
  title?: string
  height?: number
}

/**
 * Pixels at the bottom kept for the legend; the ring gets the rest of the height.
 */
const LEGEND = 36
/** Of a ring from 55 % to 80 % of half the room. */
const RING = { middle: 0.675, width: 0.25 }
/**
 * Two degrees, as a share of the round.
 */
const GAP = 2 / 360

/** Each slice as a part of one round, with where it begins. */
function arcsOf(data: readonly AdminDonutSlice[]) {
  // Negative values count as 0 here and in the parts, so the parts can't add up to more than one
  // round.
  const total = data.reduce((sum, { value }) => sum + Math.max(0, value), 0)
  // A lone slice closes the ring, so a gap would only cut a notch into it.
  const isWhole = data.filter(({ value }) => value > 0).length < 2
  let from = 0
  return data.map((slice, at) => {
    // Values 3 and 1 give parts 0.75 and 0.25, drawn as about 0.744 and 0.244. A slice of two
    // degrees or less is drawn with no length but stays in the legend.
    const part = total ? Math.max(0, slice.value) / total : 0
    const arc = {
      ...slice,
      name: slice.name ?? '—',
      colour: slice.color ?? chartColour(at),
      from,
      drawn: isWhole ? part : Math.max(0, part - GAP),
    }
    // Moves on by the full part, not the drawn one, so the gaps don't add up and shift later
    // slices.
    from += part
    return arc
  })
}

/** Parts of a whole. */
export function AdminDonutChart({ data, title, height = 280 }: Props) {
  const t = useText()
  const [attach, w] = useChartWidth()
  const [tip, setTip] = useState<{ name: string; x: number; y: number } | null>(null)
  // Also true for an empty list.
  if (data.every(({ value }) => value === 0))
    return <ChartFrame title={title} empty={{ text: t('admin.common.noDataPeriod'), height }} />
  // The ring must fit both ways: 300 wide and 280 high gives min(300, 244) / 2 = 122.
  const half = Math.min(w, height - LEGEND) / 2
  const radius = half * RING.middle
  // Circumference in pixels, by which shares become dash lengths. The group is turned by -90
  // degrees because a circle's stroke begins at three o'clock and the ring should begin at the
  // top.
  const round = 2 * Math.PI * radius
  const arcs = arcsOf(data)
  const pointAt = (name: string) => (event: PointerEvent<SVGElement>) => {
    // Measured from the svg, not the circle, since the tooltip is placed in the box whose top left
    // corner the svg shares.
    const { left, top } = event.currentTarget.ownerSVGElement!.getBoundingClientRect()
    setTip({ name, x: event.clientX - left, y: event.clientY - top })
  }
  // Undefined once new data lacks the name, and then the tooltip goes even though tip is still
  // set.
  const pointed = arcs.find(({ name }) => name === tip?.name)
  return (
    <ChartFrame title={title}>
      <div
        ref={attach}
        role="img"
        aria-label={`${title ?? ''} ${arcs.map(({ name, value }) => `${name}: ${formatNumber(value)}`).join(', ')}`.trim()}
        className="relative flex flex-col select-none"
        style={{ height }}
      >
        <svg aria-hidden className="min-h-0 flex-1" onPointerLeave={() => setTip(null)}>
          {w > 0 && (
            <g transform={`translate(${w / 2} ${(height - LEGEND) / 2}) rotate(-90)`}>
              {arcs.map(({ name, colour, from, drawn }) => (
                <circle
                  key={name}
                  r={radius}
                  fill="none"
                  stroke={colour}
                  strokeWidth={half * RING.width}
                  strokeDasharray={`${drawn * round} ${round}`}
                  strokeDashoffset={-from * round}
                  pointerEvents="stroke"
                  onPointerMove={pointAt(name)}
                />
              ))}
            </g>
          )}
        </svg>
        <ul
          className="flex shrink-0 flex-wrap content-center justify-center gap-x-3 overflow-hidden text-xs text-muted"
          style={{ height: LEGEND }}
        >
          {arcs.map(({ name, colour }) => (
            <li key={name} className="flex items-center gap-1.5">
              <i aria-hidden className="size-2 rounded-full" style={{ background: colour }} />
              {name}
            </li>
          ))}
        </ul>
        {tip && pointed && (
          <AdminChartTooltip
            x={tip.x}
            y={tip.y}
            frameW={w}
            lines={[{ label: pointed.name, value: pointed.value, colour: pointed.colour }]}
          />
        )}
      </div>
    </ChartFrame>
  )
}
