import { hueStyle, type Hue } from '../format/hues.ts'

export interface LegendEntry {
  key: string
  hue: Hue
  label: string
}

/** What the colours of a chart stand for. */
export const Legend = ({ entries }: { entries: readonly LegendEntry[] }) => (
  <ul className="flex shrink-0 flex-wrap gap-x-3 gap-y-0.5 text-xs text-muted">
    {entries.map(({ key, hue, label }) => (
      <li key={key} style={hueStyle(hue)} className="flex min-w-0 items-center gap-1.5">
        <i aria-hidden className="size-2 shrink-0 rounded-full bg-(--hue)" />
        <span className="max-w-40 truncate">{label}</span>
      </li>
    ))}
  </ul>
)

/** A warning beside the title of a widget, or that something goes on right now. */
export const HuePill = ({ hue, isLive = false, children }: { hue: Hue; isLive?: boolean; children: string }) => (
  <span
    style={hueStyle(hue)}
    className="inline-flex shrink-0 items-center gap-1.5 rounded-full bg-(--hue)/12 px-2 py-0.5 text-xs font-medium text-(--hue) tabular-nums"
  >
    {isLive && <i aria-hidden className="size-1.5 rounded-full bg-(--hue) motion-safe:animate-pulse-briefly" />}
    {children}
  </span>
)

/** The ends of an axis, and what it measures. */
export const Axis = ({ from, label, until }: { from: string; label: string; until: string }) => (
  <p className="mt-1 flex shrink-0 justify-between gap-2 text-2xs text-muted tabular-nums">
    <span className="shrink-0">{from}</span>
    <span className="truncate">{label}</span>
    <span className="shrink-0">{until}</span>
  </p>
)
