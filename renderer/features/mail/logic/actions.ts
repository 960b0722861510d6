/*
 * Predicts how a list of threads looks after an action, so that a caller can show it at once.
 * Moving actions drop the chosen threads from the list; the others merge a small patch from a
 * table into copies of them, and the threads passed in stay as they were.
 */
import type { MailThread, MailThreadAction } from '../../../api/mail-records.ts'

const MOVING: MailThreadAction[] = ['archive', 'delete', 'move', 'junk', 'restore']

/** Whether the thread leaves its folder. */
export const isMoving = (action: MailThreadAction) => MOVING.includes(action)

const CHANGES: Partial<Record<MailThreadAction, (thread: MailThread) => Partial<MailThread>>> = {
  markRead: ({ messages }) => ({ unreadCount: 0, messages: messages.map((message) => ({ ...message, isRead: true })) }),
  // The last message alone turns unread, and the count is at least 1: 0 becomes 1, while 3 stays
  // 3.
  markUnread: ({ unreadCount, messages }) => ({
    unreadCount: Math.max(1, unreadCount),
    messages: messages.map((message, at) => (at === messages.length - 1 ? { ...message, isRead: false } : message)),
  }),
  pin: () => ({ isPinned: true }),
  unpin: () => ({ isPinned: false }),
  important: () => ({ importance: 'high' }),
  normal: () => ({ importance: 'normal' }),
  follow: () => ({ followUpStatus: 'flagged' }),
  clearFollow: () => ({ followUpStatus: 'notFlagged' }),
}

/** How threads look once the cloud has done what it is asked for. */
export const afterAction = (threads: MailThread[], action: MailThreadAction, ids: ReadonlySet<string>): MailThread[] =>
  isMoving(action)
    ? threads.filter(({ id }) => !ids.has(id))
    : threads.map((thread) => (ids.has(thread.id) ? { ...thread, ...CHANGES[action]?.(thread) } : thread))
