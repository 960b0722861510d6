export interface ChartTip {
  /** In the coordinates of the chart's frame. */
  x: number
  y: number
  title?: string
  value: string
  sub?: string | undefined
}

interface Props {
  tip: ChartTip
  frameW: number
  /** A width that never leaves the frame. */
  clampWidth?: number
}

const NEAR_TOP = 52

/** Beside the point that it speaks of, and inside the chart. */
export function ChartTooltip({ tip: { x, y, title, value, sub }, frameW, clampWidth = 160 }: Props) {
  const width = frameW > 0 ? Math.min(clampWidth, frameW - 8) : clampWidth
  const left = frameW > 0 ? Math.min(frameW - width / 2 - 4, Math.max(width / 2 + 4, x)) : x
  const isBelow = y < NEAR_TOP
  return (
    <div
      aria-hidden
      style={{ left, top: isBelow ? y + 14 : y - 10, maxWidth: width }}
      className={`pointer-events-none absolute z-10 grid w-max -translate-x-1/2 rounded-lg border border-line-strong bg-overlay px-2.5 py-1.5 text-xs leading-4.5 shadow-float ${isBelow ? '' : '-translate-y-full'}`}
    >
      {title && <span className="truncate font-semibold">{title}</span>}
      <span className="truncate tabular-nums">{value}</span>
      {sub && <span className="truncate text-2xs text-muted">{sub}</span>}
    </div>
  )
}
