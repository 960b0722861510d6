import type { Cloud } from '../server/cloud.ts'

/** What somebody said about the program. */
export interface FeedbackRow {
  id: string
  userId: string
  body: string
  /** By the platform's team. */
  isUnread: boolean
  isAnswerUnread: boolean
}

export const feedback = (cloud: Cloud) => cloud.table<FeedbackRow>('feedback')
