/*
 * Draws one counted figure as a tile: its label and icon, the value with an optional small line of
 * the numbers leading up to it, and a last line for change and meaning. The caller hands over
 * finished words and values; the only arithmetic here turns the trend's numbers into points of an
 * SVG path.
 */
import { TrendingDown, TrendingUp } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import { hueStyle, type Hue } from '../format/hues.ts'
import { Surface } from '../Surface.tsx'

interface Change {
  /** "12.0 %", in the reader's language. */
  by: string
  /**
   * Picks the arrow and the spoken word only; the colour hangs on `isGood`, so a fall can be
   * green.
   */
  isUp: boolean
  /** Green when it is, rose when it isn't; without it neither. */
  isGood?: boolean
}

interface Props {
  /** What is counted. */
  label: string
  value: ReactNode
  /** 14 px. */
  icon?: ReactNode
  hue?: Hue
  change?: Change
  /** What the figure means, in one line: "since November". */
  detail?: ReactNode
  /** The values up to this one, drawn as a small line. */
  trend?: readonly number[]
}

const SIZE = { width: 80, height: 28 }

function Trend({ values }: { values: readonly number[] }) {
  const [least, most] = [Math.min(...values), Math.max(...values)]
  const points = values.map((value, index) => {
    // Spreads the points evenly from 0 to 80. Needs two values or more, as one would divide 0 by
    // 0; `FigureTile` sees to that.
    const x = (index / (values.length - 1)) * SIZE.width
    // The highest value lies at 2 and the lowest at 24, as y grows downwards: 10, 20, 15 give 24,
    // 2, 13. Equal values would divide by zero, so they run level at 14.
    const y = most === least ? SIZE.height / 2 : 2 + ((most - value) / (most - least)) * (SIZE.height - 6)
    return `${x.toFixed(1)} ${y.toFixed(1)}`
  })
  // Used twice: open as the stroke, and closed along the bottom edge as the fill under it.
  const line = `M${points.join(' L')}`
  return (
    <svg {...SIZE} aria-hidden className="shrink-0 overflow-visible text-blue">
      <path d={`${line} V${SIZE.height} H0 Z`} fill="currentColor" opacity={0.12} />
      <path d={line} fill="none" stroke="currentColor" strokeWidth={1.5} strokeLinejoin="round" />
    </svg>
  )
}

function ChangeMark({ by, isUp, isGood }: Change) {
  const t = useText()
  const Icon = isUp ? TrendingUp : TrendingDown
  // `false` is told apart from left out: the one is rose, the other keeps the colour of the line
  // around it.
  return (
    <span
      className={`relative inline-flex items-center gap-1 ${isGood ? 'text-success' : isGood === false ? 'text-error' : ''}`}
    >
      <Icon size={12} aria-hidden />
      <span className="sr-only">{t(isUp ? 'layout.up' : 'layout.down')} </span>
      {by}
    </span>
  )
}

/** What is counted, the figure, and in one line what it means. */
export function FigureTile({ label, value, icon, hue = 'slate', change, detail, trend }: Props) {
  return (
    <Surface className="flex min-w-0 flex-col gap-1 px-4 py-3">
      <div className="flex min-h-6 items-center gap-2">
        <p className="min-w-0 flex-1 text-2xs leading-4 font-semibold tracking-[0.04em] text-muted uppercase">
          {label}
        </p>
        {icon && (
          <span
            style={hueStyle(hue)}
            className="grid size-6 shrink-0 place-items-center max-[419.98px]:hidden rounded-sm bg-(--hue)/12 text-(--hue) [&_svg]:size-3.5"
          >
            {icon}
          </span>
        )}
      </div>
      <div className="flex items-end justify-between gap-3">
        <p className="truncate font-figure text-xl leading-7 font-bold">{value}</p>
        {trend && trend.length > 1 && <Trend values={trend} />}
      </div>
      {(change || detail) && (
        <p className="flex flex-wrap items-center gap-x-1 text-xs leading-4 text-muted">
          {change && <ChangeMark {...change} />}
          {detail}
        </p>
      )}
    </Surface>
  )
}
