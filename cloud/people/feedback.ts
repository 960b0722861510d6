import type {
  FeedbackContext,
  FeedbackItem,
  FeedbackListItem,
  FeedbackMessage,
} from '../../renderer/api/feedback-talk.ts'
import { accounts } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { now } from '../server/input.ts'
import { sendMail } from '../server/sent-mails.ts'

/** What somebody said about the program. What was said and done since stands in its messages. */
export interface FeedbackRow {
  id: string
  userId: string
  createdAt: string
  status: string
  priority: string
  emailUpdates: boolean
  context: FeedbackContext | null
  /** Stored files. */
  pictures: string[]
  /** Rises with every change. The author's stands still while the team talks among itself. */
  version: number
  authorVersion: number
  updatedAt: string
  authorUpdatedAt: string
  /** By the platform's team. */
  isUnread: boolean
  isAnswerUnread: boolean
  /** The same attempt, sent again, makes nothing new. */
  requestKey: string
}

export interface FeedbackMessageRow {
  id: string
  feedbackId: string
  authorId: string
  kind: 'message' | 'status'
  body: string
  status?: string
  /** For the platform's team alone. */
  internal: boolean
  staff: boolean
  createdAt: string
  requestKey: string
}

export const feedback = (cloud: Cloud) => cloud.table<FeedbackRow>('feedbacks')
export const feedbackMessages = (cloud: Cloud) => cloud.table<FeedbackMessageRow>('feedbackMessages')
/** Which administrators get mails about feedback, by their account's id. */
export const feedbackMails = (cloud: Cloud) => cloud.table<{ id: string; adminEmails: boolean }>('feedbackMails')

export const FEEDBACK_STATUSES = ['received', 'reviewing', 'in_progress', 'resolved']
export const FEEDBACK_PRIORITIES = ['normal', 'high', 'urgent']

const PAGE = 50

const inTurn = (one: FeedbackMessageRow, other: FeedbackMessageRow) =>
  one.createdAt.localeCompare(other.createdAt) || one.id.localeCompare(other.id)

/** What one side may read, oldest first. */
export const messagesFor = (cloud: Cloud, { id }: FeedbackRow, isTeam: boolean) =>
  feedbackMessages(cloud)
    .of('feedbackId', id)
    .filter(({ internal }) => isTeam || !internal)
    .toSorted(inTurn)

const personOf = (cloud: Cloud, id: string) => {
  const { name = '', email = '' } = accounts(cloud).get(id) ?? {}
  return { name, email }
}

export function toListItem(cloud: Cloud, row: FeedbackRow, isTeam: boolean): FeedbackListItem {
  const [first] = messagesFor(cloud, row, isTeam)
  return {
    id: row.id,
    user: personOf(cloud, row.userId),
    preview: (first?.body ?? '').slice(0, 240),
    status: row.status,
    createdAt: row.createdAt,
    updatedAt: isTeam ? row.updatedAt : row.authorUpdatedAt,
    version: isTeam ? row.version : row.authorVersion,
    unreadByUser: row.isAnswerUnread,
    unreadByAdmin: isTeam && row.isUnread,
    ...(isTeam && { priority: row.priority }),
  }
}

/** The item with one page of its messages: the newest, or those before one that is known. */
export function toItem(cloud: Cloud, row: FeedbackRow, isTeam: boolean, before?: string): FeedbackItem {
  const all = messagesFor(cloud, row, isTeam)
  const at = before ? all.findIndex(({ id }) => id === before) : all.length
  const end = Math.max(0, at)
  const start = Math.max(0, end - PAGE)
  return {
    ...toListItem(cloud, row, isTeam),
    context: row.context,
    emailUpdates: row.emailUpdates,
    attachments: row.pictures.map((id) => ({ id })),
    hasOlder: start > 0,
    messages: all.slice(start, end).map((message): FeedbackMessage => {
      const { id, kind, body, status, internal, staff, createdAt, authorId } = message
      // People are answered by the team, not by one of its members.
      const isNamed = isTeam || !staff
      return {
        id,
        kind,
        body,
        internal,
        staff,
        createdAt,
        ...(status && { status }),
        ...(isNamed && { author: { name: personOf(cloud, authorId).name } }),
      }
    }),
  }
}

type Said = Pick<FeedbackMessageRow, 'authorId' | 'staff' | 'requestKey'> &
  Partial<Pick<FeedbackMessageRow, 'kind' | 'body' | 'status' | 'internal' | 'createdAt'>>

/** Adds a message after all others, and tells the other side. */
export function say(cloud: Cloud, row: FeedbackRow, said: Said) {
  const last = Date.parse(messagesFor(cloud, row, true).at(-1)?.createdAt ?? '') || 0
  const createdAt = said.createdAt ?? new Date(Math.max(Date.now(), last + 1)).toISOString()
  const message = { kind: 'message', body: '', internal: false, ...said, createdAt, feedbackId: row.id } as const
  feedbackMessages(cloud).add(message)
  changed(row, message.internal, createdAt)
  if (!message.staff) row.isUnread = true
  else if (!message.internal) row.isAnswerUnread = true
}

export function changed(row: FeedbackRow, isInternal: boolean, at = now()) {
  row.version++
  row.updatedAt = at
  if (isInternal) return
  row.authorVersion = row.version
  row.authorUpdatedAt = at
}

/** Mails whoever asked for it: the author of what the team did, or the team's members of what an author wrote. */
export function mailAbout(cloud: Cloud, row: FeedbackRow, isByTeam: boolean) {
  if (isByTeam) {
    if (row.emailUpdates)
      sendMail(cloud, personOf(cloud, row.userId).email, 'News about your feedback', `/feedback/${row.id}`)
    return
  }
  for (const { id, adminEmails } of feedbackMails(cloud).all())
    if (adminEmails && accounts(cloud).get(id)?.isSuperAdmin)
      sendMail(cloud, personOf(cloud, id).email, 'Feedback to read', `/super-admin?tab=feedback&feedback=${row.id}`)
}
