/*
 * Lays out the sidebar in two forms: part of the page's flow on wide windows, and a drawer over
 * the page with a backdrop on narrow ones. The shared sidebar state, the workspace and the admin
 * context together decide whether the column beside the rail is shown and how wide everything is.
 * That column holds either the administration's tabs or the workspace's navigation. The aside
 * stays mounted while it is away, so that it can move in and out.
 */
import { X } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useOptionalAdmin } from '../../contexts/admin-tab.tsx'
import { useText } from '../../core/i18n.ts'
import { useEscapeLayer } from '../../ui/behaviour/escape.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { LAYERS } from '../../ui/behaviour/layers.ts'
import { FramePart } from '../FramePart.tsx'
import { useFramePlace } from '../frame/frame-place.ts'
import type { ProjectKind } from '../frame/slots.ts'
import type { SidebarState } from '../frame/sidebar-state.ts'
import { AdminNavigation } from './AdminNavigation.tsx'
import { Rail } from './Rail.tsx'
import { isSidebarExpanded, sidebarWidth } from './widths.ts'
import { WorkspaceNavigation } from './WorkspaceNavigation.tsx'

/** The drawer takes the focus when it opens, and gives it back to its button unless it has gone elsewhere. */
function useDrawerFocus(isOpen: boolean) {
  const drawer = useRef<HTMLElement>(null)
  useEffect(() => {
    if (!isOpen) return
    // By now the same commit has lifted inert from the aside, so it can take the focus.
    // preventScroll keeps the browser from scrolling towards a panel that is still sliding in.
    drawer.current?.focus({ preventScroll: true })
    return () => {
      const { activeElement } = document
      // Runs on closing. Focus on the body, or still inside an aside, counts as left behind and
      // goes to the trigger; if the person has already moved on to a field in the page, it stays
      // there.
      if (activeElement && activeElement !== document.body && !activeElement.closest('aside')) return
      document.querySelector<HTMLElement>('[data-sidebar-trigger="true"]')?.focus({ preventScroll: true })
    }
  }, [isOpen])
  return drawer
}

interface Props {
  sidebar: SidebarState
  onCreateOpen(kind: ProjectKind): void
}

/** The way to every other screen: a rail of icons and, unless folded away, the column with the projects. */
export function DesktopSidebar({ sidebar, onCreateOpen }: Props) {
  const t = useText()
  const { wsBase } = useFramePlace()
  const admin = useOptionalAdmin()
  const { isNarrow, isHidden, isCollapsed, isDrawerOpen, setDrawer } = sidebar
  // Both isSidebarExpanded and sidebarWidth read this one object, so the column's presence and the
  // aside's width rest on the same facts. An empty wsBase means that no workspace is open.
  const situation = { isCollapsed, hasWorkspace: wsBase !== '', isAdmin: admin !== null }
  const isExpanded = isSidebarExpanded(situation, isNarrow)
  // A narrow window with a closed drawer is away, a wide one only when hidden. Being away also
  // makes the aside inert, because it is still in the document and could otherwise be reached with
  // the Tab key.
  const isAway = isHidden || (isNarrow && !isDrawerOpen)
  const drawer = useDrawerFocus(isDrawerOpen && !isHidden)
  const close = () => setDrawer(false)
  useEscapeLayer(isDrawerOpen, close)

  // The drawer is taken out of the flow and shifted by its own full width, so the page beneath
  // does not move. The wide form fades and changes its width instead, which is why only that one
  // gets an inline width.
  const place = isNarrow
    ? `fixed inset-y-0 left-0 w-[min(88vw,340px)] border-r bg-floor ${LAYERS.popover} ${isAway ? '-translate-x-full' : 'shadow-float'}`
    : `relative shrink-0 ${isAway ? 'opacity-0' : 'border-r'}`
  return (
    <>
      {isDrawerOpen && (
        <div
          aria-hidden
          className={`fixed inset-0 animate-fade-in bg-scrim ${LAYERS.popoverBackdrop}`}
          onClick={close}
        />
      )}
      <aside
        ref={drawer}
        tabIndex={-1}
        inert={isAway}
        aria-label={t('mobileShell.primaryNavAria')}
        className={`flex overflow-clip border-line outline-none transition-[width,translate,opacity] duration-500 ${place}`}
        style={isNarrow ? undefined : { width: sidebarWidth(situation, isHidden) }}
      >
        <FramePart>
          <Rail sidebar={sidebar} isExpanded={isExpanded} isAdmin={admin !== null} onCreateOpen={onCreateOpen} />
        </FramePart>
        {isExpanded && (
          <div className="flex min-w-62 flex-1 animate-fade-in flex-col">
            <div className="flex h-14 shrink-0 items-center gap-2 px-4">
              <span className="text-base font-semibold">Quillon</span>
              <span className="rounded-sm border border-line px-1.5 text-3xs leading-4 font-semibold text-muted">
                Beta
              </span>
              {isNarrow && (
                <span className="-mr-1.5 ml-auto">
                  <IconButton icon={<X />} label={t('mobileShell.closeNav')} tooltip={false} onClick={close} />
                </span>
              )}
            </div>
            {admin ? (
              <div className="min-h-0 flex-1 overflow-y-auto px-2 pb-4">
                <AdminNavigation tab={admin.adminTab} onTabChange={admin.setAdminTab} />
              </div>
            ) : (
              wsBase && (
                <FramePart>
                  <WorkspaceNavigation onCreateOpen={onCreateOpen} />
                </FramePart>
              )
            )}
          </div>
        )}
      </aside>
    </>
  )
}
