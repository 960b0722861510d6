/*
 * Reads and writes the discussion of a card, with its replies, reactions and files. Single pages
 * are read and filled with plain values by one function, and the reader of the whole discussion
 * builds on it, joining the pages it chooses. Writing a comment or changing a reaction answers
 * with a comment as the cloud returns it; these answers don't pass through the filling that the
 * pages get.
 */
import type { CardAttachment } from './card-attachments.ts'
import { uniqueById } from './cards.ts'
import { call, callJson, given, workspaceApiPath, query } from './client.ts'
import { filling } from './plain-parts.ts'

/** One emoji on a comment or a chat message. */
export interface ReactionSummary {
  emoji: string
  count: number
  reactedByMe: boolean
  users: { name: string }[]
}

/**
 * A reply carries the author and text it answers, so it can be shown even when that comment lies
 * on a page that was left out.
 */
export interface CardComment {
  id: string
  taskId: string
  content: string
  authorId: string
  authorName: string
  isAgent: boolean
  replyToId: string | null
  replyTo: { authorName: string; content: string } | null
  reactions: ReactionSummary[]
  attachments: CardAttachment[]
  mentionedUserIds: string[]
  createdAt: string
}

export interface CommentPage {
  data: CardComment[]
  totalPages: number
}

const PAGE_SIZE = 200
/** A long discussion shows its last pages only. */
const SHOWN_PAGES = 10

/** A comment without reactions and files may come without these lists. */
export const fillComment = filling<CardComment>({
  content: '',
  authorName: '',
  createdAt: '',
  reactions: [],
  attachments: [],
  mentionedUserIds: [],
})

export const listCardCommentsPage = async (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  { page, limit }: { page?: number; limit?: number } = {},
) => {
  // Without a page count the reply counts as one page, which keeps listCardComments from asking
  // for more.
  const comments = await callJson<CommentPage>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/comments` + query({ page, limit }),
    'api.comments.fetchError',
    { lists: ['data'], plain: { totalPages: 1 } },
  )
  comments.data.forEach(fillComment)
  return comments
}

/** What a card shows of its discussion: the first page too, when nothing is left out after it. */
export async function listCardComments(orgSlug: string, wsSlug: string, projectId: string, cardId: string) {
  // The limit has to be the same for each read, since page numbers and totalPages only fit
  // together at one page size.
  const read = (page: number) => listCardCommentsPage(orgSlug, wsSlug, projectId, cardId, { page, limit: PAGE_SIZE })
  const { data, totalPages } = await read(1)
  if (totalPages <= 1) return data
  // With 15 pages the start is 6, so pages 6 to 15 are read. With 11 it is 2, which leaves no gap
  // after page 1. With 12 it is 3, and page 1 is dropped.
  const start = Math.max(2, totalPages - SHOWN_PAGES + 1)
  // The pages are asked for at once, yet Promise.all keeps them in page order. One failed page
  // fails the whole read.
  const pages = await Promise.all(Array.from({ length: totalPages - start + 1 }, (_, at) => read(start + at)))
  // A comment can slide to another page between the reads and come twice, hence the check by id.
  return uniqueById([...(start === 2 ? data : []), ...pages.flatMap((page) => page.data)])
}

export interface CommentOptions {
  replyToId?: string | null
  attachmentIds?: readonly string[]
  mentionedUserIds?: readonly string[]
}

/**
 * Null and empty options stay out of the body: ' Hi ' with replyToId null, no attachments and one
 * mention 'u' sends { content: 'Hi', mentionedUserIds: ['u'] }.
 */
export const createCardComment = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  content: string,
  { replyToId, attachmentIds, mentionedUserIds }: CommentOptions = {},
) =>
  callJson<CardComment>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/comments`,
    'api.comments.createError',
    {
      json: {
        content: content.trim(),
        ...given({
          replyToId,
          attachmentIds: attachmentIds?.length && attachmentIds,
          mentionedUserIds: mentionedUserIds?.length && mentionedUserIds,
        }),
      },
    },
  )

/** Answers with the whole comment, which replaces the shown one. */
export const addCommentReaction = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  commentId: string,
  emoji: string,
) =>
  callJson<CardComment>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/comments/${commentId}/reactions`,
    'api.comments.reactionError',
    { json: { emoji } },
  )

/**
 * The emoji is part of the address here, not of a body, so it has to be percent-encoded: 👍 becomes
 * %F0%9F%91%8D.
 */
export const removeCommentReaction = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  commentId: string,
  emoji: string,
) =>
  callJson<CardComment>(
    'DELETE',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/comments/${commentId}/reactions/${emoji}`,
    'api.comments.reactionError',
  )

export const deleteCardComment = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  commentId: string,
) =>
  call(
    'DELETE',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/comments/${commentId}`,
    'api.comments.deleteError',
  )
