import { call, callJson, form, path, query, request, type CallOptions, type Method } from './client.ts'
import { feedbackInbox as inbox, feedbackRefusal as refusal } from './feedback.ts'

export const FEEDBACK_STATUSES = ['received', 'reviewing', 'in_progress', 'resolved'] as const
export const FEEDBACK_PRIORITIES = ['normal', 'high', 'urgent'] as const

/** Where people were when they wrote. */
export interface FeedbackContext {
  path: string
  platform: string
  version: string
  locale: string
}

export interface FeedbackMessage {
  id: string
  /** `status` records a change. */
  kind: string
  /** Of an internal change the new priority. */
  body: string
  status?: string
  /** For administrators alone. */
  internal: boolean
  /** By the platform's team. */
  staff: boolean
  author?: { name: string }
  createdAt: string
}

export interface FeedbackListItem {
  id: string
  user: { name: string; email: string }
  preview: string
  status: string
  /** Administrators alone know it. */
  priority?: string
  createdAt: string
  updatedAt: string
  /** Rises with every change; reading is none. */
  version: number
  unreadByUser: boolean
  unreadByAdmin: boolean
}

export interface FeedbackItem extends FeedbackListItem {
  context: FeedbackContext | null
  /** One page of them, oldest first. */
  messages: FeedbackMessage[]
  hasOlder: boolean
  attachments: { id: string }[]
  emailUpdates: boolean
}

export interface FeedbackFilters {
  page: number
  filter: string
  q: string
}

const json = <Reply>(method: Method, address: string, options?: CallOptions) =>
  callJson<Reply>(method, address, 'feedback.requestError', { ...options, refusal })

export interface NewFeedback {
  /** The same one each time the same words are sent. */
  requestKey: string
  body: string
  emailUpdates: boolean
  context: FeedbackContext
  screenshot?: File | undefined
}

export const submitFeedback = ({ requestKey, body, emailUpdates, context, screenshot }: NewFeedback) =>
  json<FeedbackItem>('POST', '/feedback', {
    form: form({ requestKey, body, emailUpdates: String(emailUpdates), context: { ...context }, screenshot }),
  })

export const listFeedback = (admin = false, { page, filter, q }: Partial<FeedbackFilters> = {}, signal?: AbortSignal) =>
  json<{ items: FeedbackListItem[]; pages: number }>('GET', inbox(admin) + query({ page, filter, q }), {
    signal,
    lists: ['items'],
  })

const ITEM = { plain: { user: { name: '', email: '' }, attachments: [], messages: [] } }

/** With `beforeId`, the id of a message, the page of those that came before it. */
export const getFeedback = (feedbackId: string, admin = false, signal?: AbortSignal, beforeId?: string) =>
  json<FeedbackItem>('GET', inbox(admin) + path`/${feedbackId}` + query({ before: beforeId }), {
    signal,
    lists: ['messages'],
    ...ITEM,
  })

export const postFeedbackMessage = (
  feedbackId: string,
  body: string,
  requestKey: string,
  admin = false,
  internal = false,
  resolve = false,
) =>
  json<FeedbackItem>('POST', `${inbox(admin)}${path`/${feedbackId}/messages`}`, {
    ...ITEM,
    json: { body, requestKey, ...(admin && { internal, resolve }) },
  })

/** Refused when somebody else has changed it since it was loaded. */
export const updateFeedback = (
  { id, version }: Pick<FeedbackItem, 'id' | 'version'>,
  changes: { status: string } | { priority: string },
  requestKey: string,
) =>
  json<FeedbackItem>('PATCH', path`/admin/feedback/${id}`, {
    ...ITEM,
    json: { ...changes, requestKey, expectedVersion: version },
  })

/** What came after the version that was seen stays unread. */
export const markFeedbackRead = ({ id, version }: Pick<FeedbackItem, 'id' | 'version'>, admin = false) =>
  call('PATCH', `${inbox(admin)}${path`/${id}/read`}`, 'feedback.requestError', {
    json: { seenVersion: version },
    refusal,
  })

export const setFeedbackEmailUpdates = (feedbackId: string, emailUpdates: boolean) =>
  json<FeedbackItem>('PATCH', path`/feedback/${feedbackId}/emails`, { ...ITEM, json: { emailUpdates } })

export const getAdminFeedbackPreferences = () => json<{ adminEmails: boolean }>('GET', '/admin/feedback/preferences')

export const updateAdminFeedbackPreferences = (adminEmails: boolean) =>
  json<{ adminEmails: boolean }>('PATCH', '/admin/feedback/preferences', { json: { adminEmails } })

export async function fetchFeedbackAttachment(fileId: string, signal?: AbortSignal): Promise<Blob> {
  const address = path`/feedback/attachments/${fileId}`
  return (await request('GET', address, 'feedback.requestError', { signal, refusal })).blob()
}
