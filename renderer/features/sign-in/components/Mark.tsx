import type { ReactNode } from 'react'

const HUES = {
  neutral: 'border-line bg-elevated text-accent-text',
  success: 'border-success/25 bg-success/10 text-success',
  failure: 'border-error/25 bg-error/10 text-error',
  warning: 'border-warning/25 bg-warning/10 text-warning',
}

/** The sign above a title that says at a glance how things stand. */
export const Mark = ({ icon, hue = 'neutral' }: { icon: ReactNode; hue?: keyof typeof HUES }) => (
  <span
    aria-hidden
    className={`grid size-11 place-items-center rounded-lg border shadow-card [&_svg]:size-5 ${HUES[hue]}`}
  >
    {icon}
  </span>
)
