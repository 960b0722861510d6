import type { LucideIcon } from 'lucide-react'
import { use, type ReactNode } from 'react'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { AnimatedNumber } from '../../../ui/figures/AnimatedNumber.tsx'
import { isCompactDensity, IsWidgetNamedContext, isXsDensity, useWidgetDensity } from './density.tsx'
import { WidgetSparkline } from '../../../ui/figures/sparkline.tsx'

export type WidgetTone = 'neutral' | 'positive' | 'warning' | 'danger' | 'info'
export const WIDGET_TONE_HUES: Record<WidgetTone, Hue> = {
  neutral: 'slate',
  positive: 'emerald',
  warning: 'amber',
  danger: 'rose',
  info: 'blue',
}

const Medallion = ({ icon: Icon }: { icon: LucideIcon }) => (
  <span aria-hidden className="grid size-6 shrink-0 place-items-center rounded-sm bg-(--hue)/12 text-(--hue)">
    <Icon size={14} />
  </span>
)

interface EyebrowProps {
  icon: LucideIcon
  label: ReactNode
  hue?: Hue
  /** In small letters below the label. */
  sub?: ReactNode
  /** A count, or a word on how things stand. */
  meta?: ReactNode
  /** Buttons. */
  trailing?: ReactNode
}

/** The first line of a widget: what it shows, and what can be done with it. */
export function WidgetEyebrow({ icon, label, sub, hue = 'blue', meta, trailing }: EyebrowProps) {
  const isNamed = use(IsWidgetNamedContext)
  if (isNamed && !meta && meta !== 0 && !trailing) return null
  return (
    <div style={hueStyle(hue)} className="mb-2 flex min-h-7 shrink-0 items-center gap-2">
      {!isNamed && (
        <>
          <Medallion icon={icon} />
          <div className="min-w-0">
            <h3 className="truncate font-semibold">{label}</h3>
            {sub && <p className="truncate text-2xs tracking-[0.04em] text-muted uppercase">{sub}</p>}
          </div>
        </>
      )}
      {meta !== null && meta !== undefined && <span className="truncate text-xs text-muted tabular-nums">{meta}</span>}
      {trailing && <span className="ml-auto flex shrink-0 items-center gap-1">{trailing}</span>}
    </div>
  )
}

const Value = ({
  value,
  prefix = '',
  suffix = '',
  pad,
  animate = true,
}: Pick<StatTileProps, 'value' | 'prefix' | 'suffix' | 'pad' | 'animate'>) =>
  typeof value === 'number' && animate ? (
    <AnimatedNumber value={value} prefix={prefix} suffix={suffix} {...(pad && { pad })} />
  ) : (
    `${prefix}${typeof value === 'number' ? formatNumber(value) : value}${suffix}`
  )

interface StatTileProps {
  icon: LucideIcon
  label: string
  value: number | string
  hue?: Hue
  /** Colours it by how good the figure is, unless there is a hue. */
  tone?: WidgetTone
  prefix?: string
  suffix?: string
  pad?: number
  animate?: boolean
  trend?: ReactNode
  caption?: ReactNode
  /** A picture of the figure. */
  viz?: ReactNode
  onClick?: (() => void) | undefined
  ariaLabel?: string
  /** It is all there is in its widget, which has a border already. */
  isAlone?: boolean
}

const BOX = 'flex min-w-0 flex-1 rounded-lg border border-line bg-elevated/50 text-left'
const PRESSED = 'transition hover:border-line-strong hover:bg-hover'

/** One figure with its name, and a picture of it where there is one. */
export function WidgetStatTile({
  icon,
  label,
  hue,
  tone = 'neutral',
  trend,
  caption,
  viz,
  onClick,
  ariaLabel,
  isAlone = false,
  ...value
}: StatTileProps) {
  const isNamed = use(IsWidgetNamedContext) && isAlone
  const hasRoom = !isXsDensity(useWidgetDensity()) && isAlone
  const content = (
    <>
      {!isNamed && (
        <span className={`flex items-center gap-2 ${isAlone ? 'min-h-7 font-semibold' : 'text-xs text-muted'}`}>
          <Medallion icon={icon} />
          <span className="min-w-0 flex-1 truncate">{label}</span>
          {trend}
        </span>
      )}
      <span
        className={`font-figure font-bold tabular-nums ${hasRoom ? 'text-2xl leading-tight' : 'text-xl leading-7'}`}
      >
        <Value {...value} />
      </span>
      {viz}
      {caption && <span className={`text-xs text-muted ${isAlone ? 'mt-auto' : ''}`}>{caption}</span>}
    </>
  )
  const look = {
    style: hueStyle(hue ?? WIDGET_TONE_HUES[tone]),
    className: `${isAlone ? 'flex min-w-0 flex-1 rounded-lg text-left' : `${BOX} p-3`} flex-col gap-1`,
  }
  if (!onClick) return <div {...look}>{content}</div>
  return (
    <button
      type="button"
      aria-label={ariaLabel}
      onClick={onClick}
      style={look.style}
      className={`${look.className} ${PRESSED}`}
    >
      {content}
    </button>
  )
}

interface SparkTileProps {
  icon: LucideIcon
  label: string
  value: number | string
  hue?: Hue
  detail?: ReactNode
  spark?: readonly number[]
  onClick?: (() => void) | undefined
}

/** A figure in little room, with the way that led to it. */
export function WidgetSparkTile({ icon, label, value, hue = 'blue', detail, spark = [], onClick }: SparkTileProps) {
  const density = useWidgetDensity()
  const isXs = isXsDensity(density)
  const content = (
    <>
      <span className="@container flex min-w-0 flex-1 flex-col gap-0.5">
        <span className="flex items-center gap-2 text-xs text-muted">
          {!isXs && (
            // Beside it a name needs room too.
            <span className="hidden @min-[7rem]:contents">
              <Medallion icon={icon} />
            </span>
          )}
          <span className="truncate">{label}</span>
        </span>
        <span className="flex flex-1 items-end justify-between gap-2">
          <span className={`flex min-w-0 gap-x-2 ${isCompactDensity(density) ? 'flex-col' : 'items-baseline'}`}>
            <span className={`shrink-0 font-figure font-bold ${isXs ? 'text-lg leading-6' : 'text-xl leading-7'}`}>
              <Value value={value} />
            </span>
            {!isXs && detail !== null && detail !== undefined && (
              <span className="truncate text-xs text-muted">{detail}</span>
            )}
          </span>
          {spark.length > 1 && (
            <span className="flex w-1/3 max-w-24 shrink-0">
              <WidgetSparkline data={spark} className="h-6" />
            </span>
          )}
        </span>
      </span>
    </>
  )
  const look = { style: hueStyle(hue), className: `${BOX} gap-3 ${isXs ? 'px-2 py-1' : 'p-3'}` }
  if (!onClick) return <div {...look}>{content}</div>
  return (
    <button type="button" onClick={onClick} style={look.style} className={`${look.className} ${PRESSED}`}>
      {content}
    </button>
  )
}

const LAYOUTS = { grid: 'grid grid-cols-2 auto-rows-fr', row: 'flex', stack: 'flex flex-col' }

export const WidgetTileGrid = ({
  layout = 'grid',
  children,
}: {
  layout?: keyof typeof LAYOUTS
  children: ReactNode
}) => <div className={`min-h-0 flex-1 gap-2 ${LAYOUTS[layout]}`}>{children}</div>

export const WidgetChipRow = ({ items }: { items: readonly { key: string; label: ReactNode }[] }) => (
  <ul className="flex flex-wrap gap-1.5">
    {items.map(({ key, label }) => (
      <li key={key} className="rounded-full border border-line px-2 py-0.5 text-xs text-muted">
        {label}
      </li>
    ))}
  </ul>
)

export interface BarRow {
  key: string
  label: ReactNode
  value: number
  hue: Hue
  /** What the figure reads, where it isn't the number alone. */
  text?: string
}

/** Values side by side, the largest of which fills the line. */
export function WidgetBarList({ rows, className = '' }: { rows: readonly BarRow[]; className?: string }) {
  const most = Math.max(1, ...rows.map(({ value }) => value))
  return (
    <ul className={`grid content-start gap-2 ${className}`}>
      {rows.map(({ key, label, value, hue, text }) => (
        <li
          key={key}
          style={hueStyle(hue)}
          className="grid grid-cols-[minmax(0,2fr)_minmax(0,3fr)_auto] items-center gap-3 text-xs"
        >
          <span className="truncate">{label}</span>
          <span className="h-1.5 overflow-hidden rounded-full bg-press">
            <span className="block h-full rounded-full bg-(--hue)" style={{ width: `${(value / most) * 100}%` }} />
          </span>
          <span className="min-w-6 text-right text-muted tabular-nums">{text ?? formatNumber(value)}</span>
        </li>
      ))}
    </ul>
  )
}
