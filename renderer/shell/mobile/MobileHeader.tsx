/*
 * Shows the bar at the top of the phone: menu, place names, search, notifications and, inside a
 * workspace, the delegation badge. Which panel is open lives in the app panel state, so the bell
 * here is steered by that state and not by its own. The menu button only reports the tap; its ref
 * lets the shell give the focus back after the drawer has closed.
 */
import { Menu, Search } from 'lucide-react'
import type { RefObject } from 'react'
import { useText } from '../../core/i18n.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { DelegationBadge } from '../delegation/DelegationBadge.tsx'
import { useAppPanel } from '../frame/app-panel.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { NotificationCenter } from '../notifications/NotificationCenter.tsx'
import { openPalette } from '../palette/open-palette.ts'
import { useProjectList } from '../projects/project-list.ts'
import { triggerHaptic } from './device.ts'

interface Props {
  menuRef: RefObject<HTMLButtonElement | null>
  inert: boolean
  /**
   * Needs no pulse from here, since opening the drawer gives one.
   */
  onOpenNavigation(): void
}

export function MobileHeader({ menuRef, inert, onOpenNavigation }: Props) {
  const t = useText()
  const { panel, openPanel, closePanel } = useAppPanel()
  const { projects } = useProjectList()
  const { wsBase, orgName, wsName, projectId } = useFramePlace()
  // Undefined outside a project and also while the list lacks it; the upper line then falls back
  // to the organisation's name.
  const project = projects.find(({ id }) => id === projectId)
  // `as const` keeps `'lg'` a literal type, which a plain object would widen to string before it
  // is spread into the buttons.
  const button = { tooltip: false, size: 'lg' } as const
  return (
    <header
      inert={inert}
      className="absolute inset-x-0 top-0 z-40 flex h-[calc(4.25rem+env(safe-area-inset-top))] items-center gap-1 border-b border-line bg-floor/90 px-3 pt-[env(safe-area-inset-top)] backdrop-blur-md"
    >
      <IconButton
        {...button}
        ref={menuRef}
        icon={<Menu />}
        label={t('mobileShell.openNav')}
        onClick={onOpenNavigation}
      />
      <div className="min-w-0 flex-1 text-center">
        <p className="truncate text-2xs font-semibold tracking-wide text-faint uppercase">
          {project?.name ?? orgName ?? 'Quillon'}
        </p>
        <p className="truncate text-md font-semibold">{wsName ?? t('appChat.workspaceFallback')}</p>
      </div>
      <IconButton
        {...button}
        icon={<Search />}
        label={t('mobileShell.openSearch')}
        onClick={() => {
          // Given here because the palette is opened by a plain function call; the bell gets its
          // pulse from a capturing handler on the span around it, which runs before the bell's own
          // click handler.
          triggerHaptic()
          openPalette()
        }}
      />
      <span onClickCapture={() => triggerHaptic()}>
        <NotificationCenter
          open={panel === 'notifications'}
          onOpen={() => openPanel('notifications')}
          onClose={closePanel}
          wsBase={wsBase}
        />
      </span>
      {wsBase && <DelegationBadge wsBase={wsBase} />}
    </header>
  )
}
