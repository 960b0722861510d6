import { text } from '../core/i18n.ts'
import { call, callJson, path } from './client.ts'

/** Tells every view of feedback to look again: it was sent, answered or read. */
export const FEEDBACK_CHANGED_EVENT = 'quillon:feedback-changed'
export const notifyFeedbackChanged = () => void window.dispatchEvent(new Event(FEEDBACK_CHANGED_EVENT))

export const feedbackRefusal = ({ code }: Record<string, unknown>, status: number) => {
  if (code === 'FEEDBACK_IMAGE_INVALID' || status === 413) return new Error(text('feedback.imageError'))
  if (status === 409) return new Error(text('feedback.conflict'))
  if (status === 429) return new Error(text('feedback.rateLimited'))
  if (status === 404) return new Error(text('feedback.notFound'))
  return new Error(text('feedback.requestError'))
}

/** Administrators read what others said, everybody else the answers to what they said themselves. */
export const feedbackInbox = (admin: boolean) => (admin ? path`/admin/feedback` : path`/feedback`)

export const fetchFeedbackCounts = (admin = false, signal?: AbortSignal) =>
  callJson<{ unread: number }>('GET', `${feedbackInbox(admin)}/counts`, 'feedback.requestError', {
    signal,
    refusal: feedbackRefusal,
  })

export const markAllFeedbackRead = (admin = false) =>
  call('PATCH', `${feedbackInbox(admin)}/read-all`, 'feedback.requestError', {
    json: { seenAt: new Date().toISOString() },
    refusal: feedbackRefusal,
  })
