/*
 * Gives the links and buttons of a row one look: an icon alone, with a tooltip to explain it. The
 * icon is hidden from assistive technology, so label is what names the element there.
 */
import type { LucideIcon } from 'lucide-react'
import type { ComponentProps } from 'react'
import { Link } from 'react-router'
import { Tooltip } from '../../ui/Tooltip.tsx'

const LOOK =
  'grid h-6 w-4.5 shrink-0 place-items-center rounded-sm text-faint -outline-offset-2 transition hover:bg-press hover:text-ink'

interface Named {
  icon: LucideIcon
  /** Names the project too, for those who don't see the row. */
  label: string
  tip: string
}

export const RowLink = ({ to, icon: Icon, label, tip }: Named & { to: string }) => (
  <Tooltip text={tip}>
    <Link to={to} aria-label={label} className={LOOK}>
      <Icon size={14} aria-hidden />
    </Link>
  </Tooltip>
)

interface ButtonProps extends Named, Omit<ComponentProps<'button'>, 'children'> {
  iconClassName?: string
}

/**
 * The caller's props are spread first, so aria attributes and a click handler get through, but
 * type, label and class can't be overridden.
 */
export const RowButton = ({ icon: Icon, label, tip, iconClassName, ...button }: ButtonProps) => (
  <Tooltip text={tip}>
    <button {...button} type="button" aria-label={label} className={LOOK}>
      <Icon size={14} aria-hidden className={iconClassName} />
    </button>
  </Tooltip>
)
