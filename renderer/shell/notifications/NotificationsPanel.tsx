/*
 * Draws the list of notices, with feedback rows above it, from the store of the feed it is given.
 * Marking goes through useMarks: the request is sent first, then the result is kept in a local map
 * that outranks readAt, then the feed is asked to refresh. A row and the menu opened from it read
 * the same map, so they agree on whether a notice is unread. Failed requests appear as an alert on
 * top, apart from failures to load, which the feed reports through its own state.
 */
import { Bell, CheckCheck } from 'lucide-react'
import { useState, type ReactNode, type RefObject } from 'react'
import { markAllFeedbackRead, notifyFeedbackChanged } from '../../api/feedback.ts'
import {
  markAllNotificationsRead,
  markNotificationRead,
  markNotificationUnread,
  type UserNotification,
} from '../../api/notifications.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { useStore } from '../../core/store.ts'
import type { TextKey } from '../../core/texts.ts'
import { Button } from '../../ui/Button.tsx'
import { sendAgainIfLost } from '../../ui/forms/change-once.ts'
import { Loader } from '../../ui/LogoLoader.tsx'
import { ActivityPanel } from '../activity/ActivityPanel.tsx'
import { useFeedback, useFeedbackUnread } from '../feedback/feedback.ts'
import type { Feed } from './feed.ts'
import { FeedbackRows } from './FeedbackRows.tsx'
import { NoticeMenu, type MenuTarget } from './NoticeMenu.tsx'
import { NotificationRow } from './NotificationRow.tsx'

interface Props {
  feed: Feed
  triggerRef: RefObject<HTMLElement | null>
  onClose(): void
  wsBase: string
}

/**
 * Without onRetry it is a plain message: errors from marking use it so, while failures to load
 * pass feed.retry.
 */
const Alert = ({ children, onRetry }: { children: ReactNode; onRetry?: () => void }) => {
  const t = useText()
  return (
    <div role="alert" className="flex items-center gap-3 border-b border-line bg-error/8 px-4 py-2 text-xs text-error">
      <span className="min-w-0 flex-1">{children}</span>
      {onRetry && (
        <Button size="sm" variant="secondary" onClick={onRetry}>
          {t('common.retry')}
        </Button>
      )}
    </div>
  )
}

/** What was marked here shows at once, whatever the list still says. */
function useMarks(feed: Feed) {
  const t = useText()
  const [marks, setMarks] = useState<ReadonlyMap<string, boolean>>(new Map())
  const [error, setError] = useState('')
  // The mark is set only after the action succeeds, so a failed request leaves the rows as they
  // were and only fills the error.
  const run = async (action: () => Promise<void>, ids: string[], isUnread: boolean, fallback: TextKey) => {
    setError('')
    try {
      await sendAgainIfLost(action)
      // A new Map makes React see the change, and later entries win: with a → false before, and a
      // marked unread now, the result is a → true.
      setMarks((before) => new Map([...before, ...ids.map((id) => [id, isUnread] as const)]))
      // Not awaited: refresh catches its own failures and puts them into the feed's state, so they
      // never appear as a failure to mark.
      void feed.refresh()
    } catch (failure) {
      setError(safeErrorMessage(failure, t(fallback)))
    }
  }
  return {
    error,
    setError,
    // A stored false must count as an answer, hence ?? and not ||. Only a notice that was not
    // marked here falls back to readAt.
    isUnread: ({ id, readAt }: UserNotification) => marks.get(id) ?? !readAt,
    // The flag is the state before the click: an unread notice is marked read, and the map then
    // gets false.
    toggle: (notice: UserNotification, isUnread: boolean) =>
      isUnread
        ? run(() => markNotificationRead(notice.id), [notice.id], false, 'api.notifications.markReadError')
        : run(() => markNotificationUnread(notice.id), [notice.id], true, 'api.notifications.markUnreadError'),
    // The ids only decide which loaded rows change their look; what is marked on the service is up
    // to the action.
    markAll: (ids: string[], action: () => Promise<void>) =>
      run(action, ids, false, 'api.notifications.markAllReadError'),
  }
}

/** What happened to the person, in all of their workspaces. */
export default function NotificationsPanel({ feed, triggerRef, onClose, wsBase }: Props) {
  const t = useText()
  const feedback = useFeedback()
  const marks = useMarks(feed)
  const [isBusy, setBusy] = useState(false)
  // Holds the notice as it was when the menu opened; whether it is unread is worked out anew on
  // each render.
  const [menu, setMenu] = useState<MenuTarget | null>(null)
  const { notifications, unreadCount: unreadNotices, loading, loadingMore, loadFailed, hasMore } = useStore(feed.state)
  // The badge and the button for marking all count both sources: 3 notices and 2 feedback entries
  // show 5.
  const unreadCount = unreadNotices + useFeedbackUnread()

  // The requests run one after the other inside a single action, so the rows change only when the
  // last has succeeded. A rejection skips the rest and becomes marks.error, after which the button
  // is enabled again.
  const markAllRead = async () => {
    setBusy(true)
    await marks.markAll(
      notifications.map(({ id }) => id),
      async () => {
        await markAllNotificationsRead()
        if (feedback?.userUnread) await markAllFeedbackRead()
        if (feedback?.adminUnread) await markAllFeedbackRead(true)
        // Comes after the requests, so that whoever reads the feedback again finds it marked.
        notifyFeedbackChanged()
      },
    )
    setBusy(false)
  }

  const rows = notifications.map((notice, position) => (
    <NotificationRow
      key={notice.id}
      notice={notice}
      position={position}
      wsBase={wsBase}
      isUnread={marks.isUnread(notice)}
      onToggle={() => void marks.toggle(notice, marks.isUnread(notice))}
      onFollow={onClose}
      onMenu={setMenu}
    />
  ))

  // Stays undefined when there are no notices but unread feedback, so that "no notifications" does
  // not stand below feedback rows. Rows that are already loaded outrank the loader and the full
  // failure message: a failed refresh only adds an alert above them.
  let list: ReactNode
  if (loading && !rows.length) list = <Loader size="sm" label={t('common.loading')} className="py-14" />
  else if (rows.length)
    list = (
      <>
        {loadFailed && <Alert onRetry={feed.retry}>{t('sidebar.notificationsRefreshFailed')}</Alert>}
        <ul>{rows}</ul>
        {hasMore && (
          <div className="border-t border-line p-2">
            <Button
              variant="ghost"
              size="sm"
              className="w-full"
              disabled={loadingMore}
              onClick={() => void feed.loadMore()}
            >
              {loadingMore ? t('common.loading') : t('sidebar.notificationsLoadMore')}
            </Button>
          </div>
        )}
      </>
    )
  else if (loadFailed) list = <Alert onRetry={feed.retry}>{t('sidebar.notificationsLoadFailed')}</Alert>
  else if (!feedback?.userUnread && !feedback?.adminUnread)
    list = (
      <div className="px-8 py-14 text-center">
        <Bell size={20} aria-hidden className="mx-auto mb-3 text-faint" />
        <p className="font-medium">{t('sidebar.noNotifications')}</p>
        <p className="mt-1 text-xs text-muted">{t('sidebar.notificationsDescription')}</p>
      </div>
    )

  return (
    <ActivityPanel
      title={t('sidebar.notifications')}
      icon={<Bell size={15} aria-hidden />}
      unreadCount={unreadCount}
      triggerRef={triggerRef}
      onClose={onClose}
      actions={
        unreadCount > 0 && (
          <Button variant="ghost" size="sm" disabled={isBusy} onClick={() => void markAllRead()}>
            <CheckCheck size={14} aria-hidden />
            {t('sidebar.markAllRead')}
          </Button>
        )
      }
    >
      {marks.error && <Alert>{marks.error}</Alert>}
      {feedback && <FeedbackRows feedback={feedback} onFollow={onClose} />}
      {list}
      {menu && (
        <NoticeMenu
          {...menu}
          isUnread={marks.isUnread(menu.notice)}
          onToggle={() => void marks.toggle(menu.notice, marks.isUnread(menu.notice))}
          onFollow={onClose}
          onCopyError={marks.setError}
          onClose={() => setMenu(null)}
        />
      )}
    </ActivityPanel>
  )
}
