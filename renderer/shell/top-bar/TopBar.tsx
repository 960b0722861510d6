/*
 * Draws the bar along the top of the window: the path to the current place on the left, tools and
 * panels on the right. `place` says which parts apply, the address says whether cards are listed,
 * and the platform says whether the bar also has to act as a title bar. The search dialog and the
 * notifications share the one `panel` value of `useAppPanel`, so opening either closes the other.
 * `ScopeTools` only asks for the search; the dialog itself is mounted here.
 */
import { Menu } from 'lucide-react'
import type { MouseEvent } from 'react'
import { useLocation } from 'react-router'
import { usePlatform } from '../../contexts/platform.tsx'
import { useOptionalScopeFilter } from '../../contexts/scope-filter.tsx'
import { offered } from '../../core/features.ts'
import { useText } from '../../core/i18n.ts'
import { warnOnFailure } from '../../core/warnings.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { FramePart } from '../FramePart.tsx'
import { DelegationBadge } from '../delegation/DelegationBadge.tsx'
import { useAppPanel } from '../frame/app-panel.ts'
import type { FramePlace } from '../frame/frame-place.ts'
import { NotificationCenter } from '../notifications/NotificationCenter.tsx'
import { Slot } from '../Slot.tsx'
import { AiTasksPanel } from '../tasks/AiTasksPanel.tsx'
import { Breadcrumb } from './Breadcrumb.tsx'
import { ChatToggle } from './ChatToggle.tsx'
import { SidebarScopeSearch } from './SidebarScopeSearch.tsx'
import { ScopeTools } from './ScopeTools.tsx'
import { isBareBar } from './title-bar.ts'
import { UserMenu } from './UserMenu.tsx'
import './window-drag.css'

/** Nothing is searched or filtered before there are boards. */
const hasBoards = () => offered('screens').some(({ path }) => path === 'projects/:id')

/**
 * Values of `view` in the address that list no cards. A view that is missing here counts as one
 * with cards, so a new one without them has to be added. `QuickLinks` in ProjectRow.tsx leads to
 * three of these.
 */
const WITHOUT_CARDS = ['documents', 'messages', 'orchestration', 'roadmap']

interface Props {
  place: FramePlace
  /** The navigation is a drawer, which a button opens. */
  isNarrow: boolean
  onToggleSidebar(): void
}

/** Says where the person is and what happens elsewhere; on the desktop it is the window's title bar too. */
export function TopBar({ place, isNarrow, onToggleSidebar }: Props) {
  const t = useText()
  // Absent outside the desktop app; the bar then has neither the drag class nor an answer to a
  // double-click.
  const desktop = usePlatform()?.desktop
  const { panel, openPanel, closePanel } = useAppPanel()
  // May be missing, and then neither the tools nor the search dialog is drawn, even if `panel`
  // says 'search'.
  const filter = useOptionalScopeFilter()
  // It searches cards: where none are listed, it would change nothing.
  const query = new URLSearchParams(useLocation().search)
  // `?view=roadmap` gives false and so does `?setup=ai` with any view. An address without `view`
  // falls back to the empty string, which is not in the list, and gives true.
  const hasCards = query.get('setup') !== 'ai' && !WITHOUT_CARDS.includes(query.get('view') ?? '')
  const { isInside, wsBase, projectId } = place

  // Does by hand what a double-click on a title bar does. Menus and dialogs opened from the bar
  // bubble their events here through React, and buttons sit inside it, so `isBareBar` lets through
  // only presses on the bar's own empty parts.
  const toggleMaximize = ({ currentTarget, target }: MouseEvent<HTMLElement>) => {
    if (desktop && isBareBar(currentTarget, target as Element))
      desktop.windowControls.toggleMaximize().catch(warnOnFailure('maximizing the window'))
  }
  return (
    <header
      className={`flex h-13 shrink-0 items-center gap-3 border-b border-line px-4 max-[448px]:gap-1 max-[448px]:px-2 ${desktop ? 'window-drag' : ''}`}
      onDoubleClick={toggleMaximize}
    >
      {isNarrow && (
        <IconButton
          icon={<Menu />}
          label={t('sidebar.menu')}
          tooltipPosition="bottom"
          className="-ml-1.5"
          data-sidebar-trigger="true"
          onClick={onToggleSidebar}
        />
      )}
      <FramePart>
        <Breadcrumb place={place} />
      </FramePart>
      <div id="topbar-project-slot" className="flex min-w-16 items-center gap-2 empty:hidden" />
      {projectId && filter && hasCards && hasBoards() && (
        <ScopeTools filter={filter} onSearch={() => openPanel('search')} />
      )}
      <div className="ml-auto flex shrink-0 items-center gap-1 max-[448px]:gap-0">
        {isInside && (
          <FramePart>
            <DelegationBadge wsBase={wsBase} />
          </FramePart>
        )}
        <FramePart>
          <AiTasksPanel />
        </FramePart>
        <Slot name="topBarTools" />
        <FramePart>
          <NotificationCenter
            open={panel === 'notifications'}
            onOpen={() => openPanel('notifications')}
            onClose={closePanel}
            wsBase={wsBase}
          />
        </FramePart>
        <FramePart>
          <ChatToggle />
        </FramePart>
        <FramePart>
          <UserMenu />
        </FramePart>
        <Slot name="windowControls" />
      </div>
      {panel === 'search' && filter && <SidebarScopeSearch search={filter} onClose={closePanel} />}
    </header>
  )
}
