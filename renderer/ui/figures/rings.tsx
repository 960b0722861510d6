import type { ReactNode } from 'react'
import { hueStyle, type Hue } from '../format/hues.ts'

const clamp = (part: number) => Math.min(1, Math.max(0, part))

interface ArcProps {
  size: number
  radius: number
  width: number
  /** From 0 to 1, beginning at twelve o'clock. */
  part: number
}

function Arc({ size, radius, width, part }: ArcProps) {
  const round = 2 * Math.PI * radius
  const circle = { cx: size / 2, cy: size / 2, r: radius, fill: 'none', strokeWidth: width }
  return (
    <>
      <circle {...circle} className="stroke-press" />
      <circle
        {...circle}
        stroke="var(--hue)"
        strokeLinecap="round"
        strokeDasharray={round}
        strokeDashoffset={round * (1 - clamp(part))}
        transform={`rotate(-90 ${size / 2} ${size / 2})`}
        className={`transition-[stroke-dashoffset] duration-700 ease-out motion-reduce:transition-none ${part > 0 ? '' : 'opacity-0'}`}
      />
    </>
  )
}

interface RingProps {
  size: number
  width: number
  part: number
  hue: Hue
  children?: ReactNode
}
const Ring = ({ size, width, part, hue, children }: RingProps) => (
  <span style={{ ...hueStyle(hue), width: size, height: size }} className="relative grid shrink-0 place-items-center">
    <svg width={size} height={size} aria-hidden className="absolute inset-0">
      <Arc size={size} radius={(size - width) / 2} width={width} part={part} />
    </svg>
    {children}
  </span>
)

export const scoreHue = (value: number): Hue => (value >= 90 ? 'emerald' : value >= 70 ? 'amber' : 'rose')

/** A score out of a hundred, coloured by how good it is. */
export const ScoreRing = ({ value, size = 42 }: { value: number; size?: number }) => (
  <span aria-hidden>
    <Ring size={size} width={3} part={value / 100} hue={scoreHue(value)}>
      <span className="text-xs font-semibold tabular-nums">{value}</span>
    </Ring>
  </span>
)

interface PercentRingProps {
  pct: number
  hue?: Hue
  center: ReactNode
  sub?: string | undefined
  size?: number
}

/** A percentage with something written in its middle. */
export const WidgetPercentRing = ({ pct, hue = 'sky', center, sub, size = 96 }: PercentRingProps) => (
  <Ring size={size} width={size < 60 ? 5 : 7} part={pct / 100} hue={hue}>
    <span className="grid justify-items-center">
      <span className={`font-figure leading-5 font-bold tabular-nums ${size < 60 ? 'text-xs' : 'text-lg'}`}>
        {center}
      </span>
      {sub && <span className="text-2xs text-muted">{sub}</span>}
    </span>
  </Ring>
)
