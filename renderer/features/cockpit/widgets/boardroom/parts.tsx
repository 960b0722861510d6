/*
 * Holds the building blocks the boardroom slides share: the frame and backdrop, panels, figures,
 * captions, bars, faces, and the colours and icons for signals. The components keep no state and
 * draw what they are given. Colour travels one way: a hue goes through hueStyle onto an element,
 * and the classes on it and inside it read --hue. Backdrop keys its thin line by the slide, so
 * React mounts it anew on a change and the sweep runs again.
 */
import {
  Bot,
  CircleGauge,
  HeartPulse,
  Lightbulb,
  Scale,
  Timer,
  TriangleAlert,
  Users,
  type LucideIcon,
} from 'lucide-react'
import type { ReactNode } from 'react'
import { ApiImage } from '../../../../ui/ApiImage.tsx'
import { fadeIn } from '../../../../ui/behaviour/fade-in.ts'
import { hueStyle, type Hue } from '../../../../ui/format/hues.ts'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'
import type { SignalKind, SignalTone } from './narrative.ts'

/**
 * Typed as a full Record, so a new tone does not compile until it has a hue here. The icons below
 * work the same way for kinds.
 */
export const BOARDROOM_TONE_STYLES: Record<SignalTone, Hue> = {
  positive: 'emerald',
  warning: 'amber',
  critical: 'rose',
  neutral: 'slate',
}
export const SIGNAL_ICONS: Record<SignalKind, LucideIcon> = {
  alert: TriangleAlert,
  insight: Lightbulb,
  decision: Scale,
  people: Users,
  sprint: Timer,
  progress: CircleGauge,
  health: HeartPulse,
  agent: Bot,
}

/**
 * No score is slate rather than rose, so that unknown does not look like bad. Limits are
 * inclusive: 75 is emerald, 74 and 50 are amber, 49 is rose.
 */
export const healthHue = (score: number | null): Hue =>
  score === null ? 'slate' : score >= 75 ? 'emerald' : score >= 50 ? 'amber' : 'rose'

/** Behind every slide: how healthy the workspace is, as a shade, and a line that runs through when the slide changes. */
export const Backdrop = ({ score, slide }: { score: number | null; slide: string }) => (
  <span
    aria-hidden
    style={hueStyle(healthHue(score))}
    className="absolute inset-0 overflow-hidden rounded-md bg-linear-to-b from-(--hue)/6 to-transparent"
  >
    <i className="absolute inset-0 bg-[radial-gradient(var(--quillon-border-strong)_1px,transparent_1px)] bg-size-[40px_40px]" />
    <i
      key={slide}
      className="absolute inset-x-0 top-0 h-px animate-sweep-once bg-linear-to-r from-transparent via-blue/60 to-transparent"
    />
  </span>
)

/** A slide with its title; what stands in it comes one after the other. */
export const Slide = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="flex h-full flex-col gap-3 px-8 py-6">
    <h3 className="shrink-0 text-xs font-semibold tracking-[0.12em] text-blue uppercase">{title}</h3>
    <div ref={fadeIn} data-words="" className="flex min-h-0 flex-1 flex-col gap-3">
      {children}
    </div>
  </section>
)

export const BoardroomPanel = ({
  hue,
  className = '',
  children,
}: {
  /**
   * Left out, the panel keeps a slate style and the plain line border; given, the border takes the
   * hue as well.
   */
  hue?: Hue
  className?: string
  children: ReactNode
}) => (
  <div
    style={hueStyle(hue ?? 'slate')}
    className={`min-w-0 rounded-lg border bg-elevated/40 px-3 py-2 ${hue ? 'border-(--hue)/35' : 'border-line'} ${className}`}
  >
    {children}
  </div>
)

/** Lit as long as there is something. */
export const BoardroomLed = ({ hue, isLit = true }: { hue: Hue; isLit?: boolean }) => (
  <i
    aria-hidden
    style={hueStyle(hue)}
    className={`size-1.5 shrink-0 rounded-full ${isLit ? 'bg-(--hue) ring-3 ring-(--hue)/20' : 'bg-press'}`}
  />
)

/**
 * The width is held between 0 and 100, so 130 fills the bar and -5 leaves it empty. It is hidden
 * from screen readers, so whoever uses it should put the value in words or figures nearby.
 */
export const BoardroomBar = ({ hue, percent, className = '' }: { hue: Hue; percent: number; className?: string }) => (
  <span aria-hidden style={hueStyle(hue)} className={`block h-1 overflow-hidden rounded-full bg-press ${className}`}>
    <i className="block h-full rounded-full bg-(--hue)" style={{ width: `${Math.min(100, Math.max(0, percent))}%` }} />
  </span>
)

interface FigureProps {
  label: string
  icon?: LucideIcon
  children: ReactNode
}
/**
 * The icon is renamed with a capital because JSX reads a lower-case tag as an HTML element.
 */
export const Figure = ({ label, icon: Icon, children }: FigureProps) => (
  <div className="grid min-w-0 justify-items-center gap-0.5 text-center">
    <span className="flex items-center gap-1.5 font-figure text-xl leading-7 font-bold tabular-nums">
      {Icon && <Icon size={16} aria-hidden className="text-muted" />}
      {children}
    </span>
    <span className="max-w-full truncate text-2xs text-muted">{label}</span>
  </div>
)

/**
 * With a hue a lit dot stands in front; without one the children may bring their own icon, as the
 * alerts on the risks slide do.
 */
export const Caption = ({ hue, children }: { hue?: Hue; children: ReactNode }) => (
  <h4 className="flex shrink-0 items-center gap-2 text-2xs font-semibold tracking-[0.06em] text-muted uppercase">
    {hue && <BoardroomLed hue={hue} />}
    {children}
  </h4>
)

/**
 * A picture wins whenever there is one, and an empty address counts as none. The seed falls back
 * to the name, so the same name without an id still gets the same seed. isAgent matters only where
 * no picture is shown.
 */
export const Face = ({
  name,
  seed,
  avatar,
  isAgent = false,
}: {
  name: string
  /** The person's id: it gives them the same colour everywhere. */
  seed?: string | null | undefined
  avatar?: string | null | undefined
  isAgent?: boolean
}) =>
  avatar ? (
    <ApiImage src={avatar} alt="" className="size-6 shrink-0 rounded-full object-cover" />
  ) : (
    <UserAvatar name={name} seed={seed ?? name} isAgent={isAgent} />
  )

/**
 * Takes the remaining height through flex-1, so it has to stand in a flex column such as the body
 * of Slide.
 */
export const Centred = ({ children }: { children: ReactNode }) => (
  <div className="grid min-h-0 flex-1 place-content-center justify-items-center gap-2 text-center text-base text-muted">
    {children}
  </div>
)
