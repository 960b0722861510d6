import { useId } from 'react'
import { hueStyle, type Hue } from '../format/hues.ts'

interface Frame {
  width: number
  left: number
  bottom: number
  height: number
  floor: number
}
const SMALL: Frame = { width: 68, left: 2, bottom: 26, height: 24, floor: 28 }
const WIDE: Frame = { width: 100, left: 0, bottom: 34, height: 32, floor: 36 }

/** The line through some values, and the area below it; nothing for an empty series. */
export function sparklinePath(data: readonly number[], { width, left, bottom, height, floor }: Frame) {
  const values = data.length === 1 ? [data[0]!, data[0]!] : data
  if (values.length < 2) return null
  const least = Math.min(...values)
  const range = Math.max(...values) - least || 1
  const points = values.map((value, n) => ({
    x: (n / (values.length - 1)) * width + left,
    y: bottom - ((value - least) / range) * height,
  }))
  const [first, ...others] = points as [{ x: number; y: number }, ...{ x: number; y: number }[]]
  let before = first
  let line = `M${first.x} ${first.y}`
  for (const point of others) {
    const middle = (before.x + point.x) / 2
    line += ` C${middle} ${before.y} ${middle} ${point.y} ${point.x} ${point.y}`
    before = point
  }
  return { line, area: `${line} L${before.x} ${floor} L${first.x} ${floor} Z`, end: before }
}

const Fading = ({ id, from }: { id: string; from: number }) => (
  <defs>
    <linearGradient id={id} x1="0" y1="0" x2="0" y2="1">
      <stop offset="0" stopColor="var(--hue)" stopOpacity={from} />
      <stop offset="1" stopColor="var(--hue)" stopOpacity={0} />
    </linearGradient>
  </defs>
)

/** A small line of 72 × 28 pixels, with its last value marked. */
export function Sparkline({ data, hue }: { data: readonly number[]; hue: Hue }) {
  const id = useId()
  const path = sparklinePath(data, SMALL)
  if (!path) return null
  return (
    <svg width={72} height={28} aria-hidden style={hueStyle(hue)} className="shrink-0 overflow-visible">
      <Fading id={id} from={0.22} />
      <path d={path.area} fill={`url(#${id})`} />
      <path d={path.line} fill="none" stroke="var(--hue)" strokeWidth={1.5} strokeLinecap="round" opacity={0.75} />
      <circle cx={path.end.x} cy={path.end.y} r={5} fill="var(--hue)" opacity={0.12} />
      <circle cx={path.end.x} cy={path.end.y} r={2.5} fill="var(--hue)" />
    </svg>
  )
}

/** Fills whatever box it is given, in the colour of what it stands in. */
export function WidgetSparkline({ data, className = '' }: { data: readonly number[]; className?: string }) {
  const id = useId()
  const path = sparklinePath(data, WIDE)
  if (!path) return null
  return (
    <svg viewBox="0 0 100 36" preserveAspectRatio="none" aria-hidden className={`w-full ${className}`}>
      <Fading id={id} from={0.28} />
      <path d={path.area} fill={`url(#${id})`} />
      <path
        d={path.line}
        fill="none"
        stroke="var(--hue)"
        strokeWidth={1.75}
        strokeLinecap="round"
        strokeLinejoin="round"
        vectorEffect="non-scaling-stroke"
        opacity={0.9}
      />
    </svg>
  )
}
