import { useState } from 'react'
import type { FeedbackContext } from '../../../api/feedback-talk.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'

export interface FeedbackDraft {
  comment: string
  emailUpdates: boolean
  /** Where the person was when they began it. */
  context: FeedbackContext
}

const KEY = 'quillon.draft.feedback'

function isDraft(value: unknown): value is FeedbackDraft {
  const { comment, context } = (value ?? {}) as Partial<FeedbackDraft>
  return typeof comment === 'string' && typeof context?.path === 'string'
}

/** What somebody has begun to say. It outlives a closed dialog and a reload, until it is sent or they sign out. */
export function useFeedbackDraft(now: FeedbackContext) {
  const [draft, setDraft] = useState(
    () => readLocalDraft('session', KEY, isDraft) ?? { comment: '', emailUpdates: false, context: now },
  )
  const change = (next: FeedbackDraft) => {
    writeLocalDraft('session', KEY, next.comment ? next : null)
    setDraft(next)
  }
  return [draft, change] as const
}
