/*
 * Draws a group of buttons, one for each status, with the current one marked as pressed. It holds
 * no state: a press reports the status, and the mark moves when the owner passes a new current
 * value. The type parameter ties what onChoose receives to the statuses in the options.
 */
import type { ReactNode } from 'react'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'

interface Option<Status extends string> {
  status: Status
  label: string
  hue: Hue
  /**
   * Without one, a dot in the hue of the status takes its place.
   */
  icon?: ReactNode
}

interface Props<Status extends string> {
  label: string
  options: readonly Option<Status>[]
  /**
   * A plain string, so it may hold a status outside the options; then no button is pressed.
   */
  current: string
  /** None for whoever may only look. */
  onChoose?: ((status: Status) => void) | undefined
}

/** The statuses that something can have, side by side. */
export const StatusChoice = <Status extends string>({ label, options, current, onChoose }: Props<Status>) => (
  <div role="group" aria-label={label} className="grid grid-cols-2 gap-1.5 sm:grid-cols-4">
    {options.map(({ status, label: name, hue, icon }) => (
      <button
        key={status}
        type="button"
        aria-pressed={status === current}
        disabled={!onChoose}
        style={hueStyle(hue)}
        onClick={() => onChoose?.(status)}
        className="flex min-h-9 min-w-0 items-center gap-2 rounded-md border border-line px-2.5 text-left text-muted transition enabled:hover:bg-hover aria-pressed:border-(--hue)/45 aria-pressed:bg-(--hue)/12 aria-pressed:text-ink [&_svg]:size-3.5 [&_svg]:shrink-0 [&_svg]:text-(--hue)"
      >
        {icon ?? <i aria-hidden className="size-2 shrink-0 rounded-full bg-(--hue)" />}
        <span className="truncate">{name}</span>
      </button>
    ))}
  </div>
)
