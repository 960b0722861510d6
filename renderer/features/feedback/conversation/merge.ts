import type { FeedbackItem, FeedbackMessage } from '../../../api/feedback-talk.ts'

const compare = (one: string, other: string) => (one < other ? -1 : one > other ? 1 : 0)

/** One message an id, the second list's where both have it, oldest first. */
export function mergeFeedbackMessages(held: readonly FeedbackMessage[], newer: readonly FeedbackMessage[]) {
  const byId = new Map([...held, ...newer].map((message) => [message.id, message]))
  return [...byId.values()].toSorted(
    (one, other) => compare(one.createdAt, other.createdAt) || compare(one.id, other.id),
  )
}

/** What is known after an answer came, which holds the newest messages alone. */
export function takeIn(held: FeedbackItem | undefined, answer: FeedbackItem): FeedbackItem {
  if (!held) return answer
  // It was on its way while something newer arrived.
  if (answer.version < held.version) return held
  const known = new Set(held.messages.map(({ id }) => id))
  // After a long absence there are messages in between that nobody has loaded.
  if (answer.hasOlder && !answer.messages.some(({ id }) => known.has(id))) return answer
  return {
    ...answer,
    messages: mergeFeedbackMessages(held.messages, answer.messages),
    hasOlder: held.hasOlder && answer.hasOlder,
  }
}

/** Puts a page of older messages before those that it was asked for. */
export function putBefore(held: FeedbackItem, older: FeedbackItem, firstId: string): FeedbackItem {
  if (held.messages[0]?.id !== firstId) return held
  return { ...held, messages: mergeFeedbackMessages(older.messages, held.messages), hasOlder: older.hasOlder }
}
