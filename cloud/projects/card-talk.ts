/*
 * Keeps comments, attachments, calls for attention and events in tables of their own, tied to
 * cards by id. addComment is where they meet: it stores the comment, ties uploaded files to it,
 * records an event and tells the project. toComment builds what a reader sees by looking up names,
 * the answered comment and files at that moment, so the rows themselves hold only ids.
 */
import type { CardAttention } from '../../renderer/api/card-activity.ts'
import type { CardAttachment } from '../../renderer/api/card-attachments.ts'
import type { CardComment } from '../../renderer/api/card-comments.ts'
import { accounts } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { now } from '../server/input.ts'
import { tellProject } from './projects.ts'
import { summarize, type Reaction } from './reactions.ts'

/** What people and agents leave on cards. */
export interface CommentRow {
  id: string
  taskId: string
  authorId: string
  content: string
  replyToId: string | null
  mentionedUserIds: string[]
  reactions: Reaction[]
  createdAt: string
}
export interface AttachmentRow extends CardAttachment {
  cardId: string
  /** Set once a comment shows it; then it is none of the card's own. */
  commentId: string | null
  fileId: string
}
export interface AttentionRow extends CardAttention {
  cardId: string
}
/** What happened, for the feeds of cards and people. */
export interface EventRow {
  id: string
  projectId: string
  /**
   * Null for an event that concerns no single card.
   */
  cardId: string | null
  actorId: string
  type: string
  summary: string
  createdAt: string
}

export const comments = (cloud: Cloud) => cloud.table<CommentRow>('comments')
export const attachments = (cloud: Cloud) => cloud.table<AttachmentRow>('attachments')
export const attentions = (cloud: Cloud) => cloud.table<AttentionRow>('attentions')
export const events = (cloud: Cloud) => cloud.table<EventRow>('events')

/**
 * The event is spread last, so a caller can give its own createdAt or id, for instance to record
 * something that happened earlier.
 */
export const recordEvent = (cloud: Cloud, event: Omit<EventRow, 'id' | 'createdAt'> & Partial<EventRow>) =>
  events(cloud).add({ createdAt: now(), ...event })

/**
 * Fields are picked one by one so that cardId, commentId and fileId stay inside the cloud.
 */
export const toAttachment = ({ id, originalName, mimeType, size }: AttachmentRow): CardAttachment => ({
  id,
  originalName,
  mimeType,
  size,
})

const nameOf = (cloud: Cloud, userId: string) => accounts(cloud).get(userId)?.name ?? '?'

export function toComment(cloud: Cloud, row: CommentRow, readerId: string): CardComment {
  // If the answered comment has since been removed, replyTo becomes null although replyToId still
  // names it.
  const replied = row.replyToId ? comments(cloud).get(row.replyToId) : undefined
  return {
    ...row,
    authorName: nameOf(cloud, row.authorId),
    isAgent: Boolean(accounts(cloud).get(row.authorId)?.isAgent),
    replyTo: replied ? { authorName: nameOf(cloud, replied.authorId), content: replied.content } : null,
    reactions: summarize(cloud, row.reactions, readerId),
    attachments: attachments(cloud)
      .filter(({ commentId }) => commentId === row.id)
      .map(toAttachment),
  }
}

type NewComment = Pick<CommentRow, 'content'> &
  Partial<Pick<CommentRow, 'replyToId' | 'mentionedUserIds'>> & { attachmentIds?: string[] }

/** Adds a comment with the uploaded files that it shows, and tells everybody who has the project open. */
export function addComment(
  cloud: Cloud,
  { id: taskId, projectId, title }: { id: string; projectId: string; title: string },
  authorId: string,
  { content, replyToId = null, mentionedUserIds = [], attachmentIds = [] }: NewComment,
): CardComment {
  const row = comments(cloud).add({
    taskId,
    content,
    mentionedUserIds,
    authorId,
    // Only a comment of the same card can be answered here.
    replyToId: comments(cloud).get(replyToId ?? '')?.taskId === taskId ? replyToId : null,
    reactions: [],
    createdAt: now(),
  })
  // Ids of unknown files, or of files uploaded to another card, are skipped without an error.
  for (const id of attachmentIds)
    if (attachments(cloud).get(id)?.cardId === taskId) attachments(cloud).change(id, { commentId: row.id })
  // This has to follow the loop above: toComment finds the files by their commentId, so built
  // earlier the comment would go out without them.
  const comment = toComment(cloud, row, authorId)
  recordEvent(cloud, { projectId, cardId: taskId, actorId: authorId, type: 'comment_added', summary: title })
  tellProject(cloud, projectId, 'comment:created', { taskId, projectId, comment })
  return comment
}
