import { createContext, use } from 'react'

export interface Feedback {
  /** Null while no feature offers the dialog. */
  openComposer: (() => void) | null
  userUnread: number
  adminUnread: number
  refresh(): void
}

export const FeedbackContext = createContext<Feedback | null>(null)

/** Null as long as nobody counts what was said about the program. */
export const useFeedback = () => use(FeedbackContext)

/** How much of it waits, for lists in which it stands among other news. */
export const useFeedbackUnread = () => {
  const { userUnread = 0, adminUnread = 0 } = useFeedback() ?? {}
  return userUnread + adminUnread
}
