/*
 * Draws a labelled progress bar of equal segments, coloured by comparing the number of each with
 * the current step.
 */
import { Badge } from '../../../ui/Badge.tsx'

interface Props {
  /** From 1. */
  current: number
  total: number
  label: string
  advancedLabel?: string | undefined
}

/**
 * With `current` at 3, segments 1 and 2 get the dimmed accent, 3 the full accent, and 4 onwards
 * the neutral tone.
 */
const lookOf = (segment: number, current: number) =>
  segment === current ? 'bg-accent' : segment < current ? 'bg-accent/45' : 'bg-press'

export function OnboardingProgress({ current, total, label, advancedLabel }: Props) {
  // A total of 0 still gives one segment, which keeps aria-valuemax from falling below
  // aria-valuemin.
  const count = Math.max(total, 1)
  return (
    <div>
      <p className="flex min-h-5.5 items-center gap-2 text-xs text-muted">
        {label}
        {advancedLabel && <Badge variant="accent">{advancedLabel}</Badge>}
      </p>
      <div
        role="progressbar"
        aria-label={label}
        aria-valuemin={1}
        aria-valuemax={count}
        aria-valuenow={current}
        className="mt-1.5 flex gap-1"
      >
        {Array.from({ length: count }, (_, index) => (
          <span
            key={index}
            className={`h-1 flex-1 rounded-full transition-colors duration-500 ${lookOf(index + 1, current)}`}
          />
        ))}
      </div>
    </div>
  )
}
