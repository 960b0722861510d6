/*
 * Draws the bar at the bottom of the phone with tabs for home, projects, activity and, where
 * permitted, chat. Two kinds of tab share one look: links that lead to a page, and buttons that
 * open something over the present one. Which tab is lit follows from the current place and the
 * chat state, so nothing is remembered here. Scrolling and the drawer belong to the shell and are
 * reached through callbacks.
 */
import { Activity, FolderKanban, LayoutDashboard, MessageCircle, type LucideIcon } from 'lucide-react'
import type { ComponentProps } from 'react'
import { Link } from 'react-router'
import { useOptionalAppChat } from '../../contexts/app-chat.ts'
import { useOptionalPermissions } from '../../contexts/permissions.ts'
import { useText } from '../../core/i18n.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { isHomePath } from '../frame/section.ts'
import { triggerHaptic } from './device.ts'

const tabClass = (isActive: boolean) =>
  `flex h-13 min-w-0 flex-1 flex-col items-center justify-center gap-1 text-3xs ${isActive ? 'font-semibold text-accent-text' : 'text-muted'}`

interface TabProps {
  icon: LucideIcon
  label: string
  isActive: boolean
}

/**
 * Ignores `isActive`, because the colour comes from the class on the element around it.
 */
const TabContent = ({ icon: Icon, label }: TabProps) => (
  <>
    <Icon size={20} aria-hidden />
    <span className="max-w-full truncate px-1">{label}</span>
  </>
)

interface LinkProps extends TabProps {
  to: string
  /** Back to the top of the screen that is open already. */
  onScrollUp(): void
}

/**
 * A tap on the lit tab is held back from the router and scrolls the screen up instead; any other
 * tap navigates as usual.
 */
const TabLink = ({ to, onScrollUp, ...tab }: LinkProps) => (
  <Link
    to={to}
    aria-current={tab.isActive ? 'page' : undefined}
    className={tabClass(tab.isActive)}
    onClick={(event) => {
      triggerHaptic()
      if (!tab.isActive) return
      // The router's link leaves a prevented click alone, so the same page isn't pushed on the
      // history again.
      event.preventDefault()
      onScrollUp()
    }}
  >
    <TabContent {...tab} />
  </Link>
)

/**
 * The own `type` and `className` come after the spread, so a caller can't replace them. `isActive`
 * is taken out first, which keeps it from reaching the DOM as an unknown attribute.
 */
const TabButton = ({ icon, label, isActive, ...button }: TabProps & ComponentProps<'button'>) => (
  <button {...button} type="button" className={tabClass(isActive)}>
    <TabContent icon={icon} label={label} isActive={isActive} />
  </button>
)

interface Props {
  /**
   * Set while the keyboard is up. The bar slides out of view but stays mounted, so it is made
   * inert as well, or its tabs could still be focused.
   */
  isHidden: boolean
  inert: boolean
  /**
   * Gives no pulse of its own; the drawer does that when it opens.
   */
  onProjects(): void
  onScrollUp(): void
}

export function TabBar({ isHidden, inert, onProjects, onScrollUp }: Props) {
  const t = useText()
  const chat = useOptionalAppChat()
  const { can } = useOptionalPermissions()
  const { wsBase, pathname, projectId } = useFramePlace()
  // Also serves as the prefix for the lit state, so pages below the activity page light the tab
  // too. Without a workspace base the link leads to `/`.
  const activity = wsBase && `${wsBase}/ai-activity`
  return (
    <nav
      aria-label={t('mobileShell.primaryNavAria')}
      inert={inert || isHidden}
      className={`absolute inset-x-0 bottom-0 z-40 border-t border-line bg-floor/90 px-2 pt-2 pb-[calc(1.25rem+env(safe-area-inset-bottom))] backdrop-blur-md transition-[translate] duration-200 ${isHidden ? 'translate-y-full' : ''}`}
    >
      <div className="flex">
        <TabLink
          to={wsBase || '/'}
          icon={LayoutDashboard}
          label={t('mobileShell.tabs.cockpit')}
          isActive={isHomePath(pathname, wsBase)}
          onScrollUp={onScrollUp}
        />
        <TabButton
          icon={FolderKanban}
          label={t('mobileShell.tabs.projects')}
          isActive={projectId !== undefined}
          aria-current={projectId ? 'page' : undefined}
          onClick={onProjects}
        />
        <TabLink
          to={activity || '/'}
          icon={Activity}
          label={t('mobileShell.tabs.activity')}
          isActive={activity !== '' && pathname.startsWith(activity)}
          onScrollUp={onScrollUp}
        />
        {chat && can('chat.read') && (
          <TabButton
            icon={MessageCircle}
            label={t('mobileShell.tabs.chat')}
            isActive={chat.open}
            onClick={() => {
              // `enterFullscreen` has no pulse in view of the shell's other taps, so the tab gives
              // it before the chat covers the screen.
              triggerHaptic()
              chat.enterFullscreen()
            }}
          />
        )}
      </div>
    </nav>
  )
}
