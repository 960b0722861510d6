import type { CardComment } from '../../../api/card-comments.ts'

/** Takes a comment as the cloud has it now, and says whether it is new. */
export function upsertComment(comments: readonly CardComment[], comment: CardComment) {
  const at = comments.findIndex(({ id }) => id === comment.id)
  return at < 0
    ? { comments: [...comments, comment], inserted: true }
    : { comments: comments.with(at, comment), inserted: false }
}
