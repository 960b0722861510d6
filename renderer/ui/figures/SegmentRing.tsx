import { useState, type PointerEvent } from 'react'
import { hueStyle, type Hue } from '../format/hues.ts'
import { formatNumber } from '../format/number-format.ts'
import { ChartTooltip } from './ChartTooltip.tsx'
import { ringSegmentPath } from './ring-path.ts'
import { useElementSize } from './element-size.ts'

export interface RingSegment {
  key: string
  hue: Hue
  size: number
  tip: { title: string; value: string; sub?: string | undefined }
}

const GAP = 0.8
const LEAST = 1.5

/** Segments that part a ring by their sizes, each wide enough to be seen. */
export function segmentAngles(sizes: readonly number[]) {
  const total = sizes.reduce((sum, size) => sum + size, 0)
  let before = 0
  return sizes.map((size) => {
    const start = (before / total) * 360 + GAP
    before += size
    return { start, end: Math.max(start + LEAST, (before / total) * 360 - GAP) }
  })
}

interface Props {
  label: string
  segments: readonly RingSegment[]
  total: number
  unit: string
}

export function SegmentRing({ label, segments, total, unit }: Props) {
  const [attach, { w }] = useElementSize()
  const [pointed, setPointed] = useState<{ key: string; x: number; y: number } | null>(null)
  const angles = segmentAngles(segments.map(({ size }) => size))
  const point = (key: string) => (event: PointerEvent<SVGElement>) => {
    const frame = event.currentTarget.closest('[role=img]')!.getBoundingClientRect()
    setPointed({ key, x: event.clientX - frame.left, y: event.clientY - frame.top })
  }
  const shown = segments.find(({ key }) => key === pointed?.key)
  return (
    <div
      ref={attach}
      role="img"
      aria-label={`${label}: ${segments.map(({ tip }) => `${tip.title} ${tip.value}`).join(', ')}`}
      onPointerLeave={() => setPointed(null)}
      className="relative grid min-h-24 flex-1 animate-fade-in place-items-center"
    >
      <svg viewBox="0 0 200 200" className="absolute inset-0 size-full">
        {segments.map(({ key, hue }, at) => (
          <path
            key={key}
            d={ringSegmentPath(100, 100, 62, 92, angles[at]!.start, angles[at]!.end)}
            style={hueStyle(hue)}
            onPointerMove={point(key)}
            className={`fill-(--hue) transition-opacity ${shown && shown.key !== key ? 'opacity-25' : ''}`}
          />
        ))}
        <text x="100" y="102" textAnchor="middle" className="fill-ink font-figure text-[30px] font-bold">
          {formatNumber(total)}
        </text>
        <text x="100" y="120" textAnchor="middle" className="fill-muted text-[11px]">
          {unit}
        </text>
      </svg>
      {shown && pointed && w > 0 && (
        <ChartTooltip tip={{ x: pointed.x, y: pointed.y, ...shown.tip }} frameW={w} clampWidth={180} />
      )}
    </div>
  )
}
