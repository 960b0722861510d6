import { FEEDBACK_CHANGED_EVENT, fetchFeedbackCounts } from '../../api/feedback.ts'

export interface FeedbackCounts {
  /** Answers to what the person said. */
  user: number
  /** What others said, for administrators. */
  admin: number
}

export const NO_FEEDBACK: FeedbackCounts = { user: 0, admin: 0 }
const POLL_MS = 30_000

/**
 * Counts what waits to be read, again and again until it is ended. A count that can't be had stays what it was; the
 * first ones have nothing before them.
 */
export function watchFeedback(
  isAdmin: boolean,
  onCounts: (now: FeedbackCounts, before: FeedbackCounts | null) => void,
) {
  let before: FeedbackCounts | null = null
  let pending = new AbortController()

  const refresh = async () => {
    if (document.hidden) return
    pending.abort()
    const { signal } = (pending = new AbortController())
    const [user, admin] = await Promise.allSettled([
      fetchFeedbackCounts(false, signal),
      isAdmin ? fetchFeedbackCounts(true, signal) : { unread: 0 },
    ])
    if (signal.aborted) return
    const now = {
      user: user.status === 'fulfilled' ? user.value.unread : (before?.user ?? 0),
      admin: admin.status === 'fulfilled' ? admin.value.unread : (before?.admin ?? 0),
    }
    onCounts(now, before)
    before = now
  }

  const look = () => void refresh()
  look()
  const timer = setInterval(look, POLL_MS)
  const listening = new AbortController()
  const options = { signal: listening.signal }
  window.addEventListener(FEEDBACK_CHANGED_EVENT, look, options)
  window.addEventListener('focus', look, options)
  document.addEventListener('visibilitychange', look, options)
  return () => {
    pending.abort()
    clearInterval(timer)
    listening.abort()
  }
}
