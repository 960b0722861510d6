import type { ReactNode } from 'react'
import { oneStopChip } from '../behaviour/roving.ts'
import { hueStyle, type HueOrColour } from '../format/hues.ts'

interface Props {
  isOn: boolean
  onChange(isOn: boolean): void
  /** Shows a dot of this colour. */
  hue?: HueOrColour
  icon?: ReactNode
  disabled?: boolean
  children: ReactNode
}

/** A filter that can be on together with others. What excludes one another stands in `Segments`. */
export const FilterChip = ({ isOn, onChange, hue, icon, disabled, children }: Props) => (
  <button
    type="button"
    data-chip
    {...oneStopChip}
    aria-pressed={isOn}
    disabled={disabled}
    onClick={() => onChange(!isOn)}
    className="inline-flex h-7 max-w-full shrink-0 items-center gap-1.5 rounded-md border border-line px-2.5 text-xs leading-4 font-medium text-muted transition enabled:hover:bg-hover enabled:hover:text-ink disabled:opacity-50 aria-pressed:border-line-strong aria-pressed:bg-press aria-pressed:text-ink [&>svg]:size-3 [&>svg]:shrink-0"
  >
    {hue && <i aria-hidden style={hueStyle(hue)} className="size-2 shrink-0 rounded-full bg-(--hue)" />}
    {icon}
    <span className="truncate">{children}</span>
  </button>
)
