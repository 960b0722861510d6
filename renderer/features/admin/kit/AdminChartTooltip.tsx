/*
 * Draws the small box that charts show at the pointer, with an optional heading and a line per
 * value. The chart passes a point in its own pixels; the box is centred on it and sits above it,
 * held within the sides of the frame. It ignores the pointer, so it can't interrupt the moves that
 * place it.
 */
import { formatNumber } from '../../../ui/format/number-format.ts'

export interface TipLine {
  label: string
  value: number
  colour: string
}

interface Props {
  /** In the chart, whose width is `frameW`. */
  x: number
  y: number
  frameW: number
  heading?: string
  lines: readonly TipLine[]
}

/**
 * Pixels kept free on either side of the centre. In a frame of 300, x is held between 90 and 210;
 * below 180 wide it stays at 90.
 */
const HALF = 90

/** What the pointer is at, in words. It follows at once, without any motion. */
export const AdminChartTooltip = ({ x, y, frameW, heading, lines }: Props) => (
  <div
    aria-hidden
    style={{ left: Math.min(Math.max(x, HALF), Math.max(HALF, frameW - HALF)), top: Math.max(0, y - 12) }}
    className="pointer-events-none absolute z-10 grid w-max max-w-45 -translate-x-1/2 -translate-y-full gap-0.5 rounded-lg border border-line-strong bg-overlay px-2.5 py-1.5 text-xs leading-4.5 shadow-float"
  >
    {heading && <span className="text-muted tabular-nums">{heading}</span>}
    {lines.map(({ label, value, colour }) => (
      <span key={label} className="flex items-center gap-1.5">
        <i className="size-2 shrink-0 rounded-full" style={{ background: colour }} />
        <span className="truncate">{label}:</span>
        <span className="font-semibold tabular-nums">{formatNumber(value)}</span>
      </span>
    ))}
  </div>
)
