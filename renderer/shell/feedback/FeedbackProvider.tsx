/*
 * Shares unread feedback counts, a way to refresh them and the opener of the feedback dialog with
 * the tree below. While somebody is signed in, `watchFeedback` delivers counts to `take`, which
 * announces increases and stores the numbers for the context.
 */
import { useEffect, useEffectEvent, useState, type ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { notifyFeedbackChanged } from '../../api/feedback.ts'
import { useAuth } from '../../contexts/auth.tsx'
import { useNotifications } from '../../contexts/notifications.tsx'
import { useText } from '../../core/i18n.ts'
import { isFilled, Slot } from '../Slot.tsx'
import { FeedbackContext } from './feedback.ts'
import { NO_FEEDBACK, watchFeedback, type FeedbackCounts } from './feedback-watch.ts'

declare module '../../core/features.ts' {
  interface Slots {
    /** The dialog in which people say what they think of the program. Loaded when it first opens. */
    feedbackComposer: { open: boolean; onClose(): void }
  }
}

/** Knows what waits to be read about the program, and says so when more arrives. */
export function FeedbackProvider({ children }: { children: ReactNode }) {
  const t = useText()
  const navigate = useNavigate()
  const { user } = useAuth()
  const { addNotification } = useNotifications()
  const [counts, setCounts] = useState(NO_FEEDBACK)
  // `unused` keeps the slot unmounted until the first opening; `closed` leaves it mounted with
  // `open` false.
  const [composer, setComposer] = useState<'unused' | 'open' | 'closed'>('unused')

  // As an effect event it sees the current `t` and `navigate` without restarting the watch. The
  // first counts have no `before` and announce nothing; after that, going from 2 to 3 notifies,
  // while going from 3 to 1 just updates the number.
  const take = useEffectEvent((now: FeedbackCounts, before: FeedbackCounts | null) => {
    const tell = (message: string, label: string, to: string) =>
      addNotification({ type: 'info', message, action: { label, onAction: () => void navigate(to) } })
    if (before && now.user > before.user) tell(t('feedback.newReply'), t('feedback.mine'), '/feedback')
    if (before && now.admin > before.admin)
      tell(t('feedback.newComment'), t('feedback.view'), '/super-admin?tab=feedback')
    setCounts(now)
  })
  const userId = user?.id
  const isAdmin = user?.isSuperAdmin ?? false
  // A change of user or of administrator rights ends the old watch and clears its counts, so they
  // don't carry over to the next one.
  useEffect(() => {
    if (!userId) return
    const end = watchFeedback(isAdmin, (now, before) => take(now, before))
    return () => {
      end()
      setCounts(NO_FEEDBACK)
      setComposer('unused')
    }
  }, [userId, isAdmin])

  const feedback = {
    openComposer: isFilled('feedbackComposer') ? () => setComposer('open') : null,
    userUnread: counts.user,
    adminUnread: counts.admin,
    refresh: notifyFeedbackChanged,
  }
  // The key remounts the dialog for another user, so no state inside it passes between accounts.
  return (
    <FeedbackContext value={feedback}>
      {children}
      {userId && composer !== 'unused' && (
        <Slot key={userId} name="feedbackComposer" open={composer === 'open'} onClose={() => setComposer('closed')} />
      )}
    </FeedbackContext>
  )
}
