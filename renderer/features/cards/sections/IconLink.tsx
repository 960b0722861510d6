import type { ReactElement } from 'react'
import { Link } from 'react-router'
import { Tooltip } from '../../../ui/Tooltip.tsx'

interface Props {
  to: string
  icon: ReactElement
  label: string
  /** What the link leads to, where several stand below each other. */
  name?: string
}

/** A link that looks like a small icon button. */
export const IconLink = ({ to, icon, label, name }: Props) => (
  <Tooltip text={label}>
    <Link
      to={to}
      aria-label={name ? `${label}: ${name}` : label}
      className="grid size-7 shrink-0 place-items-center rounded-md text-muted transition hover:bg-hover hover:text-ink [&_svg]:size-3.5"
    >
      {icon}
    </Link>
  </Tooltip>
)
