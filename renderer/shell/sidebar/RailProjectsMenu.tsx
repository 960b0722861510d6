/*
 * Draws the projects as an anchored menu and, beside the row in use, a second menu with that
 * project's boards. One delayed state holds which project is open: the pointer changes it through
 * enter and leave, while ArrowRight and the chevron change it at once. ScopesMenu attaches its
 * element to the ref that AnchoredMenu receives as partRef, which ties the two together although
 * the boards are not drawn inside the list's own element. Picking a project or a board calls
 * onClose.
 */
import { ChevronRight, Plus } from 'lucide-react'
import { useRef, type RefObject } from 'react'
import { Link } from 'react-router'
import type { Project } from '../../api/projects.ts'
import { useWorkspaceUiPreferences } from '../../contexts/workspace-ui-preferences.ts'
import { useText } from '../../core/i18n.ts'
import { useDelayedState } from '../../ui/menu/delayed-state.ts'
import { Tooltip } from '../../ui/Tooltip.tsx'
import { useFramePlace } from '../frame/frame-place.ts'
import { AnchoredMenu } from '../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../ui/menu/AnchoredMenuItem.tsx'
import { isFilled } from '../Slot.tsx'
import { projectDot } from '../projects/project-colours.ts'
import { useProjectList } from '../projects/project-list.ts'
import { useProjectLinks } from '../projects/project-links.ts'
import { ScopesMenu } from './ScopesMenu.tsx'

const MARGIN = 8
/**
 * The width of the w-60 class on the menu in pixels, at a root font size of 16px; place counts on
 * the two being equal.
 */
const WIDTH = 240
const FIRST_OPEN_MS = 120
const CLOSE_MS = 260

interface OpenScopes {
  project: Project
  /**
   * The project's link, not the div around it: it gets the focus back on closing, and ScopesMenu
   * takes its height from it.
   */
  row: HTMLElement
  /** Opened with a key: the focus goes in. */
  takesFocus: boolean
}

/** Which project shows its boards. The pointer may leave for a moment on its way there. */
function useHoveredScopes() {
  const { value: open, now, soon, stay } = useDelayedState<OpenScopes | null>(null)
  return {
    open,
    now,
    stay,
    // The 4px between the list and the boards belong to neither, so closing waits 260 ms for the
    // pointer to cross.
    leave: () => soon(CLOSE_MS, null),
    // From closed, a row has to be hovered for 120 ms; once boards are showing, the next row
    // replaces them without a wait.
    enter: (next: OpenScopes) => (open ? now(next) : soon(FIRST_OPEN_MS, next)),
    /** Closes the boards before the menu, and says whether there were any. */
    close() {
      // The focus moves to the row before the boards go, because a focused element that is removed
      // would lose it to the page. The result is read from this render's open, so now(null) does
      // not change it.
      open?.row.focus()
      now(null)
      return open !== null
    },
  }
}

interface Props {
  anchorRef: RefObject<HTMLElement | null>
  onClose(): void
  onCreate(): void
}

/** The projects, for a sidebar that is folded away. */
export function RailProjectsMenu({ anchorRef, onClose, onCreate }: Props) {
  const t = useText()
  const { projectId } = useFramePlace()
  const linkOf = useProjectLinks()
  const { projects } = useProjectList()
  const { can } = useWorkspaceUiPreferences()
  const scopes = useHoveredScopes()
  const scopesMenu = useRef<HTMLDivElement>(null)

  // Keeps the menu 8px inside the window. With a window of 1200 by 800, an anchor with right 56
  // and top 700, and a menu 300 high, left is min(64, 952) = 64 and top is min(700, 492) = 492.
  const place = (anchor: DOMRect, menu: HTMLElement) => ({
    left: Math.min(anchor.right + MARGIN, window.innerWidth - WIDTH - MARGIN),
    top: Math.min(Math.max(MARGIN, anchor.top), window.innerHeight - menu.offsetHeight - MARGIN),
  })
  return (
    <AnchoredMenu
      data-sidebar-projects-menu
      label={t('common.projects')}
      anchorRef={anchorRef}
      partRef={scopesMenu}
      place={place}
      onClose={onClose}
      onEscape={scopes.close}
      className="max-h-[min(360px,100vh-16px)] w-60"
      footer={
        can('project.create') &&
        isFilled('createProject') && (
          <>
            <hr className="quillon-menu-line" />
            <AnchoredMenuItem icon={<Plus />} label={t('sidebar.newProject')} onPick={onCreate} />
          </>
        )
      }
    >
      <div role="presentation" className="quillon-menu-label">
        {t('common.projects')}
      </div>
      {projects.length === 0 && <p className="px-2.5 py-1.5 text-muted">{t('sidebar.noProjects')}</p>}
      {projects.map((project, index) => {
        // Compared by id, because the state holds the project object from the moment of opening
        // and the list may since have brought a new one.
        const isOpen = scopes.open?.project.id === project.id
        const show = (row: HTMLElement, takesFocus: boolean) => ({ project, row, takesFocus })
        // The chevron is a sibling of the link, so the way leads up to the data-row element and
        // down again. Both assertions rely on that attribute and on a link inside each row.
        const rowOf = (target: HTMLElement) => target.closest('[data-row]')!.querySelector('a')!
        return (
          <div
            key={project.id}
            data-row
            role="presentation"
            className="relative"
            onPointerEnter={({ currentTarget }) => scopes.enter(show(currentTarget.querySelector('a')!, false))}
            onPointerLeave={scopes.leave}
          >
            <Tooltip text={project.name} onlyWhenTruncated className="flex">
              <Link
                to={linkOf(project)}
                role="menuitem"
                aria-haspopup="menu"
                aria-expanded={isOpen}
                aria-current={project.id === projectId ? 'page' : undefined}
                className={`quillon-menu-item pr-9 ${isOpen ? 'bg-press' : ''}`}
                onClick={onClose}
                onKeyDown={(event) => {
                  // Only ArrowRight is taken here. It skips the hover delay and asks for the focus
                  // to move into the boards, which neither the pointer nor the chevron does.
                  if (event.key !== 'ArrowRight') return
                  event.preventDefault()
                  scopes.now(show(event.currentTarget, true))
                }}
              >
                <span className={`size-2 shrink-0 rounded-xs ${projectDot(index)}`} />
                <span className="truncate">{project.name || t('common.untitled')}</span>
              </Link>
            </Tooltip>
            <button
              type="button"
              aria-hidden
              tabIndex={-1}
              className="absolute inset-y-0 right-1 grid w-7 place-items-center text-faint"
              onClick={({ currentTarget }) => scopes.now(isOpen ? null : show(rowOf(currentTarget), false))}
            >
              <ChevronRight size={14} />
            </button>
          </div>
        )
      })}
      {scopes.open && (
        <ScopesMenu
          key={scopes.open.project.id}
          {...scopes.open}
          menuRef={scopesMenu}
          onPick={onClose}
          onLeave={scopes.close}
          onPointerEnter={scopes.stay}
          onPointerLeave={scopes.leave}
        />
      )}
    </AnchoredMenu>
  )
}
