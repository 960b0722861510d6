/*
 * Shows the bell with its unread count and, while `open` is set, the panel below it. One feed,
 * created here, supplies both, so the count goes on working with the panel closed. Whether the
 * panel is open is decided by the parent; this component only asks through callbacks.
 */
import { Bell } from 'lucide-react'
import { lazy, Suspense, useEffect, useRef, useState } from 'react'
import { useAuth } from '../../contexts/auth.tsx'
import { useNotifications } from '../../contexts/notifications.tsx'
import { useText } from '../../core/i18n.ts'
import { useStore } from '../../core/store.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { ON_CORNER, UnreadPill } from '../activity/UnreadPill.tsx'
import { useFeedbackUnread } from '../feedback/feedback.ts'
import { createFeed } from './feed.ts'

/**
 * Loaded on the first opening; until then the empty `Suspense` shows nothing and the bell stays
 * usable.
 */
const NotificationsPanel = lazy(() => import('./NotificationsPanel.tsx'))

interface Props {
  open: boolean
  onOpen(): void
  onClose(): void
  /** Where the links of the current workspace start; empty when there is none. */
  wsBase: string
}

/** The bell with the number of unread notices and comments, and the panel that it opens. */
export function NotificationCenter({ open, onOpen, onClose, wsBase }: Props) {
  const t = useText()
  const { user } = useAuth()
  const { addNotification } = useNotifications()
  const bell = useRef<HTMLButtonElement>(null)
  // The initialiser runs only for the first state, so later renders keep the same feed even if
  // `addNotification` changes.
  const [feed] = useState(() => createFeed(addNotification))
  const unreadCount = useStore(feed.state).unreadCount + useFeedbackUnread()
  // Counts as true while no user is known or the preference is unset.
  const marksRead = user?.preferences.autoMarkNotificationsReadOnOpen ?? true

  // What `start` returns is handed to React as the cleanup, so the braces must not be added
  // without a `return`.
  useEffect(() => feed.start(), [feed])
  // Runs anew when the preference changes while the panel is open; closing it runs the cleanup
  // that `open` returned, if any.
  useEffect(() => (open ? feed.open(marksRead) : undefined), [feed, open, marksRead])

  return (
    <span className="relative inline-flex" data-no-window-drag>
      <IconButton
        ref={bell}
        icon={<Bell />}
        label={unreadCount ? t('sidebar.notificationsUnread', { count: unreadCount }) : t('sidebar.notifications')}
        tooltip={t('sidebar.notifications')}
        tooltipPosition="bottom"
        aria-haspopup="dialog"
        aria-expanded={open}
        onClick={open ? onClose : onOpen}
      />
      <UnreadPill count={unreadCount} className={ON_CORNER} />
      <Suspense>
        {open && <NotificationsPanel feed={feed} triggerRef={bell} onClose={onClose} wsBase={wsBase} />}
      </Suspense>
    </span>
  )
}
