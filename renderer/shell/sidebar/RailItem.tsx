import type { LucideIcon } from 'lucide-react'
import type { ComponentProps } from 'react'
import { NavLink } from 'react-router'
import { Tooltip } from '../../ui/Tooltip.tsx'

/** Its outline stays inside: the rail scrolls, and would cut it off. */
const LOOK = 'relative grid size-10 shrink-0 place-items-center rounded-lg -outline-offset-2 pointer-coarse:size-11'

export const railItemClass = (isActive: boolean) =>
  `${LOOK} transition ${isActive ? 'bg-press text-ink' : 'text-muted hover:bg-hover hover:text-ink'}`

interface LinkProps {
  to: string
  icon: LucideIcon
  label: string
  /** Decides instead of the address. */
  isActive?: boolean
  tipDisabled: boolean
}

export const RailNavLink = ({ to, icon: Icon, label, isActive, tipDisabled }: LinkProps) => (
  <Tooltip text={label} position="right" disabled={tipDisabled}>
    <NavLink
      to={to}
      aria-label={label}
      // The address of the home begins that of every other screen.
      aria-current={isActive === false ? 'false' : 'page'}
      className={(link) => railItemClass(isActive ?? link.isActive)}
    >
      <Icon size={18} aria-hidden />
    </NavLink>
  </Tooltip>
)

interface ButtonProps extends ComponentProps<'button'> {
  label: string
  /** What the tooltip says beyond the name. */
  tip?: string
  isActive?: boolean
  tipDisabled: boolean
}

export const RailButton = ({ label, tip = label, isActive = false, tipDisabled, ...button }: ButtonProps) => (
  <Tooltip text={tip} position="right" disabled={tipDisabled}>
    <button {...button} type="button" aria-label={label} className={railItemClass(isActive)} />
  </Tooltip>
)
