/*
 * Draws the icon strip: the logo, then the destinations or the administration's mark, then
 * feedback, the fold button and the account. DesktopSidebar passes in whether the column beside it
 * is shown, and the strip fills in for it: with the column folded, a workspace's projects are
 * reached through a menu here. The projects menu and the account menu each keep their open state
 * next to the button that anchors them. On narrow windows the tooltips are switched off.
 */
import { FolderKanban, LayoutDashboard, PanelLeftClose, PanelLeftOpen, ShieldCheck } from 'lucide-react'
import { useRef, useState } from 'react'
import { Link } from 'react-router'
import { useAuth } from '../../contexts/auth.tsx'
import { useText } from '../../core/i18n.ts'
import { Tooltip } from '../../ui/Tooltip.tsx'
import { useDestinations } from '../frame/destinations.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import type { ProjectKind } from '../frame/slots.ts'
import { isHomePath } from '../frame/section.ts'
import type { SidebarState } from '../frame/sidebar-state.ts'
import { Logo } from '../Logo.tsx'
import { Slot } from '../Slot.tsx'
import { AccountMenu } from '../switcher/AccountMenu.tsx'
import { Initials } from '../switcher/Initials.tsx'
import { OrgWorkspaceSwitcher } from '../switcher/OrgWorkspaceSwitcher.tsx'
import { FeedbackButton } from './FeedbackButton.tsx'
import { RailButton, RailNavLink } from './RailItem.tsx'
import { RailProjectsMenu } from './RailProjectsMenu.tsx'
import { sidebarShortcutLabel } from './shortcut-labels.ts'

interface NavigationProps {
  isExpanded: boolean
  tipDisabled: boolean
  /**
   * Called with 'project' from the projects menu; the caller decides what opens.
   */
  onCreateOpen(kind: ProjectKind): void
}

/**
 * Shows the links that suit the place: the cockpit link only without a workspace base, the
 * switcher only inside a workspace. The destination equal to wsBase gets its active mark from
 * isHomePath, since the other workspace links begin with the same path.
 */
function Navigation({ isExpanded, tipDisabled, onCreateOpen }: NavigationProps) {
  const t = useText()
  // With wsBase '/o/a/w/b', being inside keeps a destination such as '/o/a/w/b/team' and drops one
  // such as '/admin'.
  const { wsBase, isInside, pathname, projectId } = useFramePlace()
  // Inside a workspace the administration has its place in the account's menu.
  const destinations = useDestinations('rail').filter(({ to }) => !isInside || to.startsWith(wsBase))
  const projectsButton = useRef<HTMLButtonElement>(null)
  // Reset during rendering when the column unfolds, so React renders again before painting. The
  // button and its menu vanish then anyway, but a leftover true would bring the menu back as soon
  // as the column is folded.
  const [isMenuOpen, setMenuOpen] = useState(false)
  // The column shows the same projects.
  if (isExpanded && isMenuOpen) setMenuOpen(false)
  const tip = { tipDisabled }
  return (
    <>
      {isInside && (
        <>
          <OrgWorkspaceSwitcher {...tip} />
          <hr className="mx-auto my-1 w-6 border-line" />
        </>
      )}
      {!wsBase && (
        <RailNavLink {...tip} to="/" icon={LayoutDashboard} label={t('sidebar.cockpit')} isActive={pathname === '/'} />
      )}
      {destinations.map(({ id, to, icon, label }) => (
        <RailNavLink
          key={id}
          {...tip}
          to={to}
          icon={icon}
          label={t(label)}
          {...(to === wsBase && { isActive: isInside && isHomePath(pathname, wsBase) })}
        />
      ))}
      {wsBase && !isExpanded && (
        <>
          <RailButton
            ref={projectsButton}
            label={t('common.projects')}
            tipDisabled={tipDisabled || isMenuOpen}
            isActive={isMenuOpen || projectId !== undefined}
            aria-haspopup="menu"
            aria-expanded={isMenuOpen}
            onClick={() => setMenuOpen(!isMenuOpen)}
          >
            <FolderKanban size={18} aria-hidden />
          </RailButton>
          {isMenuOpen && (
            <RailProjectsMenu
              anchorRef={projectsButton}
              onClose={() => setMenuOpen(false)}
              onCreate={() => {
                // The open state lives here, so the menu is cleared in the same step that asks for
                // the new project and does not linger over what opens.
                setMenuOpen(false)
                onCreateOpen('project')
              }}
            />
          )}
        </>
      )}
    </>
  )
}

/**
 * Toggles the account's menu, which is mounted only while open. The tooltip shows the name, or the
 * email if the name is missing or empty, and is turned off while the menu is open so that the two
 * do not overlap.
 */
function AccountButton({ tipDisabled }: { tipDisabled: boolean }) {
  const t = useText()
  const { user } = useAuth()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <RailButton
        ref={button}
        label={t('sidebar.userMenu')}
        tip={user?.name || user?.email || ''}
        tipDisabled={tipDisabled || isOpen}
        isActive={isOpen}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        <span
          aria-hidden
          className="relative grid size-7 place-items-center rounded-full bg-accent/20 text-2xs font-semibold text-accent-text"
        >
          <Initials />
          <span className="absolute right-0 bottom-0 size-2 rounded-full border-2 border-floor bg-success" />
          <Slot name="accountMark" />
        </span>
      </RailButton>
      {isOpen && <AccountMenu anchorRef={button} onClose={() => setOpen(false)} />}
    </>
  )
}

interface Props {
  sidebar: SidebarState
  /**
   * Says whether the column is really shown, as worked out from the whole situation;
   * sidebar.isCollapsed alone does not tell.
   */
  isExpanded: boolean
  isAdmin: boolean
  onCreateOpen(kind: ProjectKind): void
}

/** The narrow strip at the window's edge: one icon for each part of the program. */
export function Rail({ sidebar, isExpanded, isAdmin, onCreateOpen }: Props) {
  const t = useText()
  const { wsBase } = useFramePlace()
  // isNarrow also removes the fold button, as a drawer is opened and closed instead. That button
  // can therefore leave its tooltip permanently enabled.
  const { isNarrow, toggleCollapsed } = sidebar
  // Names what a click will do, not the present state: an expanded sidebar offers to collapse. The
  // tooltip adds the keyboard shortcut, while the label goes without it.
  const collapse = t(isExpanded ? 'sidebar.collapse' : 'sidebar.expand')
  return (
    <nav
      aria-label={t('sidebar.railAria')}
      className="flex w-14 shrink-0 flex-col items-center gap-1 border-r border-line py-2"
    >
      <Tooltip text="Quillon" position="right" disabled={isNarrow}>
        <Link to="/" aria-label="Quillon" className="mb-1 grid size-10 place-items-center rounded-lg">
          <Logo size={36} />
        </Link>
      </Tooltip>
      <div className="flex min-h-0 flex-1 scrollbar-none flex-col items-center gap-1 overflow-y-auto">
        {isAdmin ? (
          <Tooltip text={t('admin.nav.administration')} position="right" disabled={isNarrow}>
            <span className="grid size-10 place-items-center rounded-lg bg-press text-ink">
              <ShieldCheck size={18} role="img" aria-label={t('admin.nav.administration')} />
            </span>
          </Tooltip>
        ) : (
          <Navigation isExpanded={isExpanded} tipDisabled={isNarrow} onCreateOpen={onCreateOpen} />
        )}
      </div>
      <FeedbackButton tipDisabled={isNarrow} />
      {!isNarrow && wsBase && !isAdmin && (
        <RailButton
          label={collapse}
          tip={`${collapse} (${sidebarShortcutLabel()})`}
          tipDisabled={false}
          aria-expanded={isExpanded}
          onClick={toggleCollapsed}
        >
          {isExpanded ? <PanelLeftClose size={18} aria-hidden /> : <PanelLeftOpen size={18} aria-hidden />}
        </RailButton>
      )}
      <AccountButton tipDisabled={isNarrow} />
    </nav>
  )
}
