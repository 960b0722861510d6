import { Menu } from 'lucide-react'
import { useText } from '../../core/i18n.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { DelegationBadge } from '../delegation/DelegationBadge.tsx'
import { useAppPanel } from '../frame/app-panel.ts'
import type { FramePlace } from '../frame/frame-place.ts'
import { NotificationCenter } from '../notifications/NotificationCenter.tsx'
import { Place } from '../Place.tsx'
import { AiTasksPanel } from '../tasks/AiTasksPanel.tsx'

interface Props {
  place: FramePlace
  onToggleSidebar(): void
}

/** Says where the person is and what happens elsewhere; on the desktop it is the window's title bar too. */
export function TopBar({ place, onToggleSidebar }: Props) {
  const t = useText()
  const { panel, openPanel, closePanel } = useAppPanel()
  const { isInside, wsBase, orgName, wsName } = place
  return (
    <header className="flex h-13 shrink-0 items-center gap-2 border-b border-line px-4">
      <IconButton
        icon={<Menu />}
        label={t('sidebar.menu')}
        tooltipPosition="bottom"
        className="lg:hidden"
        data-sidebar-trigger="true"
        onClick={onToggleSidebar}
      />
      <span className="truncate text-muted">{orgName}</span>
      <span className="truncate">{wsName}</span>
      <div className="ml-auto flex shrink-0 items-center gap-1">
        {isInside && <DelegationBadge wsBase={wsBase} />}
        <AiTasksPanel />
        <Place name="topBarTools" />
        <NotificationCenter
          open={panel === 'notifications'}
          onOpen={() => openPanel('notifications')}
          onClose={closePanel}
          wsBase={wsBase}
        />
        <Place name="windowControls" />
      </div>
    </header>
  )
}
