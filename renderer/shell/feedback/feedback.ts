import { createContext, use } from 'react'

export interface Feedback {
  openComposer(): void
  userUnread: number
  adminUnread: number
  refresh(): void
}

export const FeedbackContext = createContext<Feedback | null>(null)

/** Null as long as nobody counts what was said about the program. */
export const useFeedback = () => use(FeedbackContext)
