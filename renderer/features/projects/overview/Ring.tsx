/**
 * Draws a share as a ring: a full circle as the track and over it a dashed one, turned by -90
 * degrees so that it begins at the top.
 */
interface Props {
  /** In per cent. */
  share: number
  className: string
}

const RADIUS = 15.5
/**
 * About 97.4, so a share of 25 gives a dash of about 24.3. At 0 the arc is left out, as its round
 * cap would still paint a dot.
 */
const LENGTH = 2 * Math.PI * RADIUS

/** A share of a whole, from the top on. */
export const Ring = ({ share, className }: Props) => (
  <svg viewBox="0 0 36 36" aria-hidden className={`-rotate-90 text-success ${className}`}>
    <circle cx="18" cy="18" r={RADIUS} fill="none" strokeWidth="3.5" className="stroke-press" />
    {share > 0 && (
      <circle
        cx="18"
        cy="18"
        r={RADIUS}
        fill="none"
        stroke="currentColor"
        strokeWidth="3.5"
        strokeLinecap="round"
        strokeDasharray={`${(share / 100) * LENGTH} ${LENGTH}`}
      />
    )}
  </svg>
)
