/*
 * Draws the drawer that carries the phone's navigation: who is signed in, a button for a new
 * project, the projects, further pages and the logout. It keeps no open state of its own: position
 * and dragging come in through `gesture`, and both the backdrop and the panel are drawn from that
 * one progress value. Touches on the panel go back to the gesture, which moves the progress and so
 * redraws the drawer. The two refs also belong to the caller, which uses them to place the focus
 * once the drawer is open.
 */
import { LogOut, Plus, X } from 'lucide-react'
import type { ReactNode, RefObject } from 'react'
import { Link } from 'react-router'
import { useAuth } from '../../contexts/auth.tsx'
import { useWorkspaceUiPreferences } from '../../contexts/workspace-ui-preferences.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { IconButton } from '../../ui/IconButton.tsx'
import { LAYERS } from '../../ui/behaviour/layers.ts'
import { UserAvatar } from '../../ui/people/UserAvatar.tsx'
import { useAppPanel } from '../frame/app-panel.ts'
import { useDestinations } from '../frame/destinations.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { isFilled } from '../Slot.tsx'
import { useProjectList } from '../projects/project-list.ts'
import { triggerHaptic } from './device.ts'
import type { DrawerGesture } from './drawer-gesture.ts'

/**
 * Shared by the links and the logout button, so that both kinds of row look alike. The current row
 * is coloured through `aria-current`, so the attribute must stay for the highlight to show.
 */
const ROW = 'flex min-h-11 items-center gap-3 rounded-lg px-3 text-md active:bg-press aria-[current]:bg-press'

/**
 * Gives a pulse and navigates, but doesn't close the drawer itself; the shell does that when the
 * pathname changes.
 */
const Row = ({ to, isCurrent = false, children }: { to: string; isCurrent?: boolean; children: ReactNode }) => (
  <Link to={to} aria-current={isCurrent ? 'page' : undefined} className={ROW} onClick={() => triggerHaptic()}>
    {children}
  </Link>
)

/**
 * Has no outline because the projects heading can receive focus from code, where a ring would look
 * like a control.
 */
const heading = 'px-3 pt-5 pb-1 text-2xs font-semibold tracking-wide text-faint uppercase outline-none'

/**
 * The heading takes `tabIndex={-1}` so that the shell can focus it through `headingRef` while the
 * Tab key passes it by. The badge takes the first code point of the name, not the first UTF-16
 * unit, so a name that starts with an emoji isn't cut in half; a missing name leaves the badge
 * blank.
 */
function Projects({ headingRef }: { headingRef: RefObject<HTMLHeadingElement | null> }) {
  const t = useText()
  const { wsBase, projectId } = useFramePlace()
  const { projects } = useProjectList()
  return (
    <section>
      <h2 ref={headingRef} tabIndex={-1} className={heading}>
        {t('mobileShell.menu.projectsSection')}
      </h2>
      {projects.length === 0 && <p className="px-3 py-2 text-muted">{t('mobileShell.menu.noProjects')}</p>}
      {projects.map(({ id, name }) => (
        <Row key={id} to={`${wsBase}/projects/${id}`} isCurrent={id === projectId}>
          <span className="grid size-7 shrink-0 place-items-center rounded-md bg-press text-xs font-semibold text-muted">
            {Array.from(name ?? '')[0]?.toUpperCase()}
          </span>
          <span className="truncate">{name}</span>
        </Row>
      ))}
    </section>
  )
}

function Pages() {
  const t = useText()
  // The `'drawer'` argument asks for the destinations meant for this place; their labels are text
  // keys, translated only when drawn.
  const destinations = useDestinations('drawer')
  return (
    <section>
      <h2 className={heading}>{t('mobileShell.menu.workspaceSection')}</h2>
      {destinations.map(({ id, to, label }) => (
        <Row key={id} to={to}>
          {t(label)}
        </Row>
      ))}
    </section>
  )
}

interface Props {
  gesture: DrawerGesture
  /**
   * Filled with the close button, the usual first focus in an opened drawer.
   */
  closeRef: RefObject<HTMLButtonElement | null>
  /**
   * Stays null while there is no `wsBase`, because the projects section isn't drawn then; whoever
   * focuses it needs a fallback.
   */
  projectsRef: RefObject<HTMLHeadingElement | null>
}

/** The navigation, which slides in from the left. */
export function Drawer({ gesture, closeRef, projectsRef }: Props) {
  const t = useText()
  const { user, logout } = useAuth()
  const { wsBase } = useFramePlace()
  const { openPanel } = useAppPanel()
  const { can } = useWorkspaceUiPreferences()
  const { progress, isDragging, close, startPanelSwipe } = gesture
  // A drag counts as visible even at progress 0, so the drawer is live from the first moment of an
  // edge swipe. Once it is neither open nor dragged it is inert, which keeps its links out of
  // reach of taps and the Tab key although they stay mounted.
  const isVisible = progress > 0 || isDragging
  // During a drag there is no transition, or the panel would lag behind the finger. After release
  // the same curve moves panel and backdrop together. At progress 0.5 the panel stands at (0.5 -
  // 1) * 101 = -50.5 % and the backdrop at 0.275 opacity; at 0 the extra 1 % puts the panel's
  // border off the screen as well.
  const transition = (property: string) => (isDragging ? 'none' : `${property} 0.42s cubic-bezier(0.32, 0.72, 0, 1)`)
  return (
    <div inert={!isVisible} className={`fixed inset-0 ${LAYERS.popover} ${isVisible ? '' : 'pointer-events-none'}`}>
      <button
        type="button"
        aria-label={t('mobileShell.closeNav')}
        className="absolute inset-0 bg-black"
        style={{ opacity: progress * 0.55, transition: transition('opacity') }}
        onClick={close}
      />
      <aside
        aria-label={t('mobileShell.primaryNavAria')}
        className="absolute inset-y-0 left-0 flex w-[85%] max-w-90 flex-col border-r border-line-strong bg-surface pt-[env(safe-area-inset-top)] pb-[env(safe-area-inset-bottom)]"
        style={{ transform: `translateX(${(progress - 1) * 101}%)`, transition: transition('transform') }}
        onTouchStart={startPanelSwipe}
      >
        <div className="flex items-center gap-3 border-b border-line p-3">
          <UserAvatar name={user?.name} email={user?.email} seed={user?.id} size="xl" />
          <div className="min-w-0 flex-1">
            <p className="truncate text-md font-semibold">{user?.name || user?.email}</p>
            {user?.name && <p className="truncate text-xs text-muted">{user.email}</p>}
          </div>
          <IconButton
            ref={closeRef}
            icon={<X />}
            size="lg"
            label={t('mobileShell.closeNav')}
            tooltip={false}
            onClick={close}
          />
        </div>
        <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-2">
          {wsBase && can('project.create') && isFilled('createProject') && (
            <Button
              size="lg"
              className="my-2 w-full"
              onClick={() => {
                triggerHaptic()
                // Opening a panel needn't change the pathname, so the shell's own closing can't be
                // relied on here and the drawer is closed by hand.
                openPanel('createProject')
                close()
              }}
            >
              <Plus size={18} aria-hidden />
              {t('mobileShell.menu.newProject')}
            </Button>
          )}
          {wsBase && <Projects headingRef={projectsRef} />}
          <Pages />
        </div>
        <div className="border-t border-line p-2">
          <button type="button" className={`${ROW} w-full text-muted`} onClick={() => void logout()}>
            <LogOut size={18} aria-hidden />
            {t('mobileShell.menu.logout')}
          </button>
        </div>
      </aside>
    </div>
  )
}
