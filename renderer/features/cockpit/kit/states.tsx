import { CloudOff, RefreshCw, type LucideIcon } from 'lucide-react'
import { use, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { focusHeirOf } from '../../../ui/behaviour/focus-heir.ts'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { isXsDensity, useWidgetDensity, WidgetNameContext } from './density.tsx'
import { WIDGET_TONE_HUES, type WidgetTone } from './tiles.tsx'

interface EmptyProps {
  icon: LucideIcon
  title: string
  hint?: string | undefined
  tone?: 'neutral' | 'positive' | 'danger'
  action?: ReactNode
}

/** Nothing to show, in the middle of a widget of any size. */
export function WidgetEmptyState({ icon: Icon, title, hint, tone = 'neutral', action }: EmptyProps) {
  const isXs = isXsDensity(useWidgetDensity())
  return (
    <div
      style={hueStyle(WIDGET_TONE_HUES[tone])}
      className="grid min-h-0 flex-1 place-content-center justify-items-center gap-1 text-center"
    >
      <Icon size={isXs ? 16 : 20} aria-hidden className="mb-1 text-(--hue)" />
      <p className="font-semibold">{title}</p>
      {hint && !isXs && <p className="max-w-58 text-xs text-balance text-muted">{hint}</p>}
      {action && <div className="mt-2">{action}</div>}
    </div>
  )
}

interface ErrorProps {
  title?: string
  hint?: string
  /** Missing where the page offers it for everything at once. */
  onRetry?: () => void
}

/** Says of which widget it speaks: there may be twenty others beside it. */
export function WidgetErrorState({ title, hint, onRetry }: ErrorProps) {
  const t = useText()
  const name = use(WidgetNameContext)
  const retry = () => {
    focusHeirOf(document.activeElement).watch()
    onRetry?.()
  }
  return (
    <div role="alert" className="flex min-h-0 flex-1 flex-col">
      <WidgetEmptyState
        icon={CloudOff}
        tone="danger"
        title={title ?? (name || t('common.loadingError'))}
        hint={hint ?? (title || !name ? undefined : t('common.loadingError'))}
        action={
          onRetry && (
            <Button variant="secondary" size="sm" onClick={retry}>
              <RefreshCw size={14} aria-hidden />
              {t('common.retry')}
            </Button>
          )
        }
      />
    </div>
  )
}

export function WidgetLoadingState({ label }: { label?: string }) {
  const t = useText()
  const name = use(WidgetNameContext)
  return (
    // A home has thirty of them: each would be read out.
    <div
      role="status"
      aria-live="off"
      aria-label={label ?? t('common.loading')}
      className="flex min-h-0 flex-1 flex-col gap-2"
    >
      {name ? <p className="truncate font-semibold text-faint">{name}</p> : <Skeleton className="h-4 w-2/5" />}
      <Skeleton className="min-h-8 w-full flex-1" />
    </div>
  )
}

interface BigNumberProps {
  icon: LucideIcon
  value: ReactNode
  label: string
  tone?: WidgetTone
  sub?: ReactNode
}

/** The one figure that a widget without room still shows. */
export const WidgetBigNumber = ({ icon: Icon, value, label, tone = 'neutral', sub }: BigNumberProps) => (
  <div
    style={hueStyle(WIDGET_TONE_HUES[tone])}
    className="@container grid min-h-0 flex-1 place-content-center justify-items-center text-center"
  >
    <p className="flex items-center gap-1.5 text-2xs font-semibold tracking-[0.04em] text-muted uppercase">
      <Icon size={12} aria-hidden />
      {label}
    </p>
    <p
      className={`font-figure text-[clamp(22px,18cqw,40px)] leading-tight font-bold tabular-nums ${tone === 'neutral' ? '' : 'text-(--hue)'}`}
    >
      {value}
    </p>
    {sub && <p className="text-xs text-muted">{sub}</p>}
  </div>
)

interface SectionLabelProps {
  icon: LucideIcon
  label: string
  /** Where the section has a colour of its own. */
  hue?: Hue
  count?: ReactNode
}

export const WidgetSectionLabel = ({ icon: Icon, label, hue, count }: SectionLabelProps) => (
  <p
    style={hue && hueStyle(hue)}
    className={`flex shrink-0 items-center gap-1.5 text-2xs font-semibold tracking-[0.04em] uppercase ${hue ? 'text-(--hue)' : 'text-muted'}`}
  >
    <Icon size={12} aria-hidden className="shrink-0" />
    <span className="min-w-0 flex-1 truncate">{label}</span>
    {count !== null && count !== undefined && <span className="tabular-nums">{count}</span>}
  </p>
)
