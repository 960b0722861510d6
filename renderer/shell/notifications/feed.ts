import {
  getUnreadNotificationCount,
  listNotifications,
  markNotificationsRead,
  type UserNotification,
} from '../../api/notifications.ts'
import { openRooms } from '../../api/realtime.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import { text } from '../../core/i18n.ts'
import { createStore } from '../../core/store.ts'
import type { TextKey } from '../../core/texts.ts'
import type { NewToast } from '../../core/toasts.ts'
import { sendAgainIfLost } from '../../ui/forms/change-once.ts'
import { DELEGATION_REFRESH_EVENT } from '../delegation/delegation-count.ts'
import { isChatNotificationType } from './notice-texts.ts'

const NOTIFICATION_PAGE_SIZE = 30
const POLL_MS = 45_000

/** One more than a page: it tells whether there are others. */
const readPage = (cursor?: string) =>
  listNotifications({ limit: NOTIFICATION_PAGE_SIZE + 1, ...(cursor && { cursor }) })

/** Answers can overtake each other: what was asked for earlier gives way to what is known by then. */
function newestOf<Value>(read: () => Promise<Value>) {
  let asked = 0
  let newest: { at: number; value: Value } | undefined
  return async () => {
    const at = ++asked
    const value = await read()
    if (!newest || at > newest.at) newest = { at, value }
    return newest.value
  }
}

const INITIAL = {
  unreadCount: 0,
  /** Newest first. */
  notifications: [] as readonly UserNotification[],
  loading: false,
  loadingMore: false,
  hasMore: false,
  loadFailed: false,
}

/** What happened to the person, with the number of what they have not read. */
export function createFeed(tell: (toast: NewToast) => void) {
  const state = createStore<Readonly<typeof INITIAL>>(INITIAL)
  let isRunning = false
  let isOpen = false
  /** Tells an answer for the panel as it is open now from an earlier one. */
  let opening = 0
  let lastCount: number | null = null
  let lastActivityId: unknown
  let hasOlderPages = false
  /** Until it has happened once in this opening. */
  let marksSeen = false
  const readFirstPage = newestOf(() => readPage())
  const readUnreadCount = newestOf(getUnreadNotificationCount)

  /** Whatever arrives after the end changes nothing and says nothing. */
  const change = (fields: Partial<typeof INITIAL>) => {
    if (isRunning) state.set((now) => ({ ...now, ...fields }))
  }
  const say = (toast: NewToast) => {
    if (isRunning) tell(toast)
  }
  const fail = (fallback: TextKey) => (error: unknown) =>
    say({ type: 'error', message: safeErrorMessage(error, text(fallback)) })
  const failToFetch = fail('api.notifications.fetchError')

  /** Older pages stay below a new first one. */
  const showFirstPage = (answer: UserNotification[]) => {
    const first = answer.slice(0, NOTIFICATION_PAGE_SIZE)
    const ids = new Set(first.map(({ id }) => id))
    const { notifications } = state.get()
    // After a night they may no longer meet: what lies between would be missing, so people read back anew.
    hasOlderPages &&= notifications.some(({ id }) => ids.has(id))
    if (hasOlderPages) change({ notifications: [...first, ...notifications.filter(({ id }) => !ids.has(id))] })
    else change({ notifications: first, hasMore: answer.length > NOTIFICATION_PAGE_SIZE })
    return first
  }
  const readCount = () => readUnreadCount().then((unreadCount) => change({ unreadCount }), failToFetch)

  async function poll() {
    let isMore = false
    try {
      const unreadCount = await readUnreadCount()
      isMore = lastCount !== null && unreadCount > lastCount
      lastCount = unreadCount
      change({ unreadCount })
    } catch (error) {
      if (isOpen) failToFetch(error)
    }
    if (isMore) await readFirstPage().then(showFirstPage).catch(failToFetch)
  }

  async function hear(activityId: unknown) {
    if (!activityId || activityId === lastActivityId) return
    lastActivityId = activityId
    void readCount()
    // It may ask for a decision: what waits for one must not say that nobody does.
    window.dispatchEvent(new Event(DELEGATION_REFRESH_EVENT))
    try {
      const [newest] = showFirstPage(await readFirstPage())
      if (isOpen || !newest || isChatNotificationType(newest.type)) return
      const { taskTitle } = newest
      const message = taskTitle
        ? text('notifications.newTaskActivityOnTask', { taskTitle })
        : text('notifications.newActivity')
      say({ type: 'info', message })
    } catch (error) {
      failToFetch(error)
    }
  }

  /** The rows keep their mark while the panel is open: it shows what is new. */
  async function markSeen(seen: UserNotification[], unreadCount: number) {
    const ids = seen.flatMap(({ id, readAt }) => (readAt ? [] : [id]))
    if (!ids.length) return
    await sendAgainIfLost(() => markNotificationsRead(ids)).then(
      () => change({ unreadCount: Math.max(0, unreadCount - ids.length) }),
      fail('api.notifications.markReadError'),
    )
  }

  function load() {
    const current = ++opening
    change({ loading: true })
    Promise.all([readFirstPage(), readUnreadCount()]).then(
      ([answer, unreadCount]) => {
        if (current !== opening) return
        const first = showFirstPage(answer)
        change({ unreadCount, loadFailed: false, loading: false })
        if (marksSeen) void markSeen(first, unreadCount)
        marksSeen = false
      },
      () => {
        if (current === opening) change({ loadFailed: true, loading: false })
      },
    )
  }

  return {
    state,

    /** Watches for news until the returned function is called. */
    start() {
      isRunning = true
      void poll()
      const timer = setInterval(() => void poll(), POLL_MS)
      // The service puts everybody into a room of their own.
      const link = openRooms(
        'scope',
        {},
        {
          on: { 'notification:created': (news?: { activityId?: unknown }) => void hear(news?.activityId) },
        },
      )
      return () => {
        isRunning = false
        lastCount = null
        clearInterval(timer)
        link.close()
      }
    },

    /** Reads the list for the panel that opens; the returned function is for when it closes. */
    open(marksRead: boolean) {
      isOpen = true
      marksSeen = marksRead
      load()
      return () => {
        isOpen = false
        opening++
        change({ loading: false })
        void poll()
      }
    },
    retry: load,

    async loadMore() {
      const cursor = state.get().notifications.at(-1)?.id
      if (!cursor || state.get().loadingMore) return
      hasOlderPages = true
      change({ loadingMore: true })
      try {
        const answer = await readPage(cursor)
        const { notifications } = state.get()
        const known = new Set(notifications.map(({ id }) => id))
        const older = answer.slice(0, NOTIFICATION_PAGE_SIZE).filter(({ id }) => !known.has(id))
        if (notifications.at(-1)?.id === cursor)
          change({ notifications: [...notifications, ...older], hasMore: answer.length > NOTIFICATION_PAGE_SIZE })
      } catch (error) {
        failToFetch(error)
      }
      change({ loadingMore: false })
    },

    /** Catches up with what was marked in the panel. */
    async refresh() {
      void readCount()
      try {
        showFirstPage(await readFirstPage())
        change({ loadFailed: false })
      } catch {
        change({ loadFailed: true })
        say({ type: 'error', message: text('api.notifications.fetchError') })
      }
    },
  }
}

export type Feed = ReturnType<typeof createFeed>
