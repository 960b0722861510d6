/*
 * Lists the account actions in a menu that is anchored by its bottom edge and so grows upwards.
 * Some entries depend on the situation: the workspace settings need a workspace base and
 * workspace.read, and the administration needs isSuperAdmin. The entries written out here close
 * the menu before they act, and the accountMenu slot gets onClose so that its content can do
 * likewise.
 */
import { FolderCog, LogOut, MessageSquareText, Settings, ShieldCheck } from 'lucide-react'
import type { RefObject } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../contexts/auth.tsx'
import { useWorkspaceUiPreferences } from '../../contexts/workspace-ui-preferences.ts'
import { useText } from '../../core/i18n.ts'
import { shortCount } from '../activity/UnreadPill.tsx'
import { useFeedback } from '../feedback/feedback.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { AnchoredMenu } from '../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../ui/menu/AnchoredMenuItem.tsx'
import { placeUpwards } from './placement.ts'
import { Slot } from '../Slot.tsx'
import { AccountHeading } from './AccountHeading.tsx'

/**
 * Built once outside the component, so the function stays the same between renders. The 240 is the
 * width of w-60 at a root font size of 16px.
 */
const place = placeUpwards(240)

interface Props {
  anchorRef: RefObject<HTMLElement | null>
  onClose(): void
}

/** What somebody can do with their account, from the picture at the end of the rail. */
export function AccountMenu({ anchorRef, onClose }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const { user, logout } = useAuth()
  const { wsBase } = useFramePlace()
  const { can } = useWorkspaceUiPreferences()
  // Undefined when useFeedback returns nothing; that and a count of 0 both leave the hint out.
  const unread = useFeedback()?.userUnread
  // Calling go('/settings') during rendering only makes the handler; closing and navigating wait
  // until the entry is picked.
  const go = (path: string) => () => {
    onClose()
    void navigate(path)
  }
  return (
    <AnchoredMenu label={t('sidebar.userMenu')} anchorRef={anchorRef} place={place} onClose={onClose} className="w-60">
      <AccountHeading />
      <hr className="quillon-menu-line" />
      {wsBase && can('workspace.read') && (
        <AnchoredMenuItem icon={<FolderCog />} label={t('sidebar.workspace')} onPick={go(`${wsBase}/settings`)} />
      )}
      {user?.isSuperAdmin && (
        <AnchoredMenuItem icon={<ShieldCheck />} label={t('sidebar.superAdmin')} onPick={go('/super-admin')} />
      )}
      <AnchoredMenuItem
        icon={<MessageSquareText />}
        label={t('feedback.mine')}
        hint={unread ? shortCount(unread) : undefined}
        onPick={go('/feedback')}
      />
      <AnchoredMenuItem icon={<Settings />} label={t('sidebar.settings')} onPick={go('/settings')} />
      <Slot name="accountMenu" onClose={onClose} />
      <hr className="quillon-menu-line" />
      <AnchoredMenuItem
        icon={<LogOut />}
        label={t('sidebar.logout')}
        onPick={() => {
          onClose()
          void logout()
        }}
      />
    </AnchoredMenu>
  )
}
