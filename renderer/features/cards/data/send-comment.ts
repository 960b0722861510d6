import {
  createCardComment,
  listCardComments,
  type CardComment,
  type CommentOptions,
} from '../../../api/card-comments.ts'
import { sendMissionGuidance } from '../../../api/missions.ts'
import { meaningOf } from '../../../core/errors.ts'
import { sendOnce } from '../../../ui/forms/made-once.ts'
import type { Unsent } from '../../../ui/forms/outbox.ts'

export interface NewComment extends CommentOptions {
  content: string
  /** A word to the agent that works on the card, which is a comment too. */
  guides?: string
  authorId: string | undefined
}
type Place = readonly [orgSlug: string, wsSlug: string, projectId: string, cardId: string]

export const isComment =
  ({ content, replyToId, authorId }: NewComment) =>
  (comment: CardComment) =>
    comment.authorId === authorId && comment.content === content && (comment.replyToId ?? null) === (replyToId ?? null)

/** `known` are those that the page shows already. */
export default function sendComment(entry: Unsent<NewComment, Place>, known?: readonly CardComment[]) {
  const at = entry.at!
  const { content, guides, authorId: _, ...options } = entry.input
  const { replyToId, attachmentIds } = options
  const guidance = {
    content,
    ...(replyToId && { replyToId }),
    ...(attachmentIds?.length && { attachmentIds: [...attachmentIds] }),
  }
  const make = async () => {
    if (!guides) return createCardComment(...at, content, options)
    try {
      return (await sendMissionGuidance<CardComment>(at[0], at[1], guides, guidance)).comment
    } catch (error) {
      // The agent has finished meanwhile: what was meant for it is said on the card.
      if (!['overtaken', 'gone'].includes(meaningOf(error))) throw error
      return createCardComment(...at, content, options)
    }
  }
  return sendOnce(entry, make, { known, list: () => listCardComments(...at), isIt: isComment(entry.input) })
}
