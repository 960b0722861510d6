/*
 * Keeps reactions as plain lists and turns them into totals per emoji for one reader. react hands
 * back a new list and leaves storing it to its caller.
 */
import type { ReactionSummary } from '../../renderer/api/card-comments.ts'
import { accounts } from '../server/accounts.ts'
import { Refusal } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'

/** One emoji of one person on a comment or a message. */
export interface Reaction {
  emoji: string
  userId: string
}

/** The reactions after somebody added theirs, or took it back. */
export function react(reactions: Reaction[], userId: string, emoji: unknown, isAdded: boolean, code: string) {
  // Length counts UTF-16 units: a family of four joined into one emoji takes 11, within the limit
  // of 16.
  if (typeof emoji !== 'string' || !/^\p{Emoji}/u.test(emoji) || emoji.length > 16)
    throw new Refusal(400, code, 'This is no emoji.')
  // Dropping the same pair first keeps it unique: adding twice leaves one entry, and taking back
  // an absent one changes nothing.
  const others = reactions.filter((own) => own.emoji !== emoji || own.userId !== userId)
  return isAdded ? [...others, { emoji, userId }] : others
}

export const summarize = (cloud: Cloud, reactions: Reaction[], readerId: string): ReactionSummary[] =>
  [...new Set(reactions.map(({ emoji }) => emoji))].map((emoji) => {
    const userIds = reactions.flatMap((reaction) => (reaction.emoji === emoji ? [reaction.userId] : []))
    return {
      emoji,
      count: userIds.length,
      reactedByMe: userIds.includes(readerId),
      users: userIds.map((userId) => ({ name: accounts(cloud).get(userId)?.name ?? '' })),
    }
  })
