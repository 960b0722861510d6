/*
 * Offers the actions for one notice at the point where its menu was asked for: open it, switch its
 * read state or copy its link. Navigation and copying happen here, while the read state, the error
 * text and the closing are left to the owner through callbacks.
 */
import { ExternalLink, Link, Mail, MailOpen } from 'lucide-react'
import { useNavigate } from 'react-router'
import type { UserNotification } from '../../api/notifications.ts'
import { useText } from '../../core/i18n.ts'
import { currentPublicPageUrl } from '../../core/outside-links.ts'
import { copyToClipboard } from '../../ui/behaviour/clipboard.ts'
import { ContextMenu } from '../../ui/menu/ContextMenu.tsx'
import { noticeName } from './notice-texts.ts'

export interface MenuTarget {
  notice: UserNotification
  /** Where the notice leads. */
  target: string
  /**
   * Viewport coordinates, from the mouse or worked out for the keyboard.
   */
  point: { x: number; y: number }
}

interface Props extends MenuTarget {
  isUnread: boolean
  onToggle(): void
  onFollow(): void
  onCopyError(message: string): void
  onClose(): void
}

export function NoticeMenu({ notice, target, point, isUnread, ...on }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const copyLink = () => {
    // Clears the message of an earlier failed copy before trying anew.
    on.onCopyError('')
    // `target` may be a bare path; resolved against the public page's address it becomes a full
    // link that works when pasted elsewhere.
    copyToClipboard(new URL(target, currentPublicPageUrl()).href).catch(() => on.onCopyError(t('common.copyFailed')))
  }
  return (
    <ContextMenu
      open
      point={point}
      ariaLabel={t('toolbar.moreActions')}
      reference={{ kind: 'screen', id: notice.id, name: noticeName(notice, t), path: target }}
      onClose={on.onClose}
      items={[
        {
          id: 'open-notification',
          label: t('contextMenu.openNotification'),
          icon: <ExternalLink />,
          onSelect() {
            // Reported before navigating, while the row that the menu belongs to is still there.
            on.onFollow()
            void navigate(target)
          },
        },
        {
          id: 'toggle-read',
          label: t(isUnread ? 'sidebar.markAsRead' : 'sidebar.markAsUnread'),
          icon: isUnread ? <MailOpen /> : <Mail />,
          onSelect: on.onToggle,
        },
        { id: 'copy-notification-link', label: t('contextMenu.copyLink'), icon: <Link />, onSelect: copyLink },
      ]}
    />
  )
}
