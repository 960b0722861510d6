/**
 * Holds the look that the tiles share: the staggered entrance and the classes for each tone and
 * state.
 */
const LAST_DELAYED = 6
/**
 * Position 3 waits 96 ms. From position 6 on the delay stays at 192 ms, so the end of a long list
 * is not held up.
 */
const STEP_MS = 32

/** Tiles come in one after the other. */
export const enterAfter = (position: number) => ({ animationDelay: `${Math.min(position, LAST_DELAYED) * STEP_MS}ms` })

const TONES = {
  accent: {
    on: 'border-accent/45 bg-accent/8 hover:bg-accent/12',
    off: 'border-line-strong hover:border-accent/40 hover:bg-hover',
  },
  warning: {
    on: 'border-warning/45 bg-warning/8 hover:bg-warning/12',
    off: 'border-line-strong hover:border-warning/40 hover:bg-warning/8',
  },
}
export const tileClassName = (isSelected: boolean, tone: keyof typeof TONES = 'accent', extra = '') =>
  `onboarding-tile flex w-full items-start gap-3 rounded-lg border px-3.5 py-3 text-left transition ${TONES[tone][isSelected ? 'on' : 'off']} ${extra}`
