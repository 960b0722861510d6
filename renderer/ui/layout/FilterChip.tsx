import type { FocusEvent, KeyboardEvent, ReactNode } from 'react'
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

const CHIP = '[data-chip]:not(:disabled)'

/** Those of the same line, some of which may have a tool beside them. */
function chipsBeside(chip: HTMLElement) {
  const line = chip.closest('[role="group"], [role="toolbar"]') ?? chip.parentElement!
  return [...line.querySelectorAll<HTMLElement>(CHIP)]
}

/** Tab comes to a line of chips once, the arrow keys lead through it. */
const oneStop = {
  onFocus({ currentTarget }: FocusEvent<HTMLElement>) {
    for (const chip of chipsBeside(currentTarget)) chip.tabIndex = chip === currentTarget ? 0 : -1
  },
  onBlur({ currentTarget, relatedTarget }: FocusEvent<HTMLElement>) {
    const chips = chipsBeside(currentTarget)
    // Any of them may be gone when the keyboard comes back.
    if (!chips.some((chip) => chip === relatedTarget)) for (const chip of chips) chip.tabIndex = 0
  },
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const step = { ArrowRight: 1, ArrowLeft: -1 }[event.key]
    if (!step || event.altKey) return
    const chips = chipsBeside(event.currentTarget)
    event.preventDefault()
    chips.at((chips.indexOf(event.currentTarget) + step) % chips.length)?.focus()
  },
}

/** A filter that can be on together with others. What excludes one another stands in `Segments`. */
export const FilterChip = ({ isOn, onChange, hue, icon, disabled, children }: Props) => (
  <button
    type="button"
    data-chip
    {...oneStop}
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
