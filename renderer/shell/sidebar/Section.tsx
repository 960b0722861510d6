import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { NavLink } from 'react-router'

interface HeaderProps {
  icon?: LucideIcon
  children: ReactNode
  /** At the end of the line. */
  action?: ReactNode
}

export const SidebarSectionHeader = ({ icon: Icon, children, action }: HeaderProps) => (
  <div className="flex h-7 items-center gap-1.5 pr-1 pl-2 text-2xs font-semibold tracking-wide text-faint uppercase">
    {Icon && <Icon size={12} aria-hidden />}
    <h2 className="min-w-0 flex-1 truncate">{children}</h2>
    {action}
  </div>
)

/** Its mark and name stand below those of the projects. */
export const SidebarLink = ({ to, mark, children }: { to: string; mark: ReactNode; children: ReactNode }) => (
  <NavLink
    to={to}
    className="flex h-8 items-center gap-1 rounded-md pr-2 pl-4.5 text-muted transition hover:bg-hover hover:text-ink aria-[current]:text-ink"
  >
    <span className="grid size-4 shrink-0 place-items-center text-faint">{mark}</span>
    <span className="truncate">{children}</span>
  </NavLink>
)
