import type { ChatMessage } from '../../../api/chat.ts'
import type { ChatImageAttachment } from '../contract.ts'

/** A message as the page holds it. */
export interface HeldMessage extends ChatMessage {
  /** The copy that shows until the cloud has it, with the pictures that go with it. */
  sending?: { images: ChatImageAttachment[] }
}

/** The newest messages of a conversation, oldest first, as far back as somebody has read. */
export interface HeldMessages {
  messages: HeldMessage[]
  hasMore: boolean
}

const isBefore = (one: ChatMessage, other: ChatMessage) =>
  one.createdAt < other.createdAt || (one.createdAt === other.createdAt && one.id < other.id)

const isSame = (held: HeldMessage, message: ChatMessage) =>
  held.id === message.id || (Boolean(message.idempotencyKey) && held.idempotencyKey === message.idempotencyKey)

/** What is unchanged keeps its object, and is not drawn again. */
const kept = (held: HeldMessage | undefined, message: ChatMessage) =>
  held && JSON.stringify(held) === JSON.stringify(message) ? held : message

/**
 * Puts the newest page on what is held. Older messages stay only when nothing can be missing between them and the page.
 * Copies on their way are put back by whoever sends them.
 */
export function mergePage(held: HeldMessages | undefined, page: HeldMessages): HeldMessages {
  const stored = (held?.messages ?? []).filter(({ sending }) => !sending)
  const byId = new Map(stored.map((message) => [message.id, message]))
  const messages = page.messages.map((message) => kept(byId.get(message.id), message))
  const [first] = messages
  if (!held || !first || !byId.has(first.id)) return { messages, hasMore: page.hasMore }
  const older = stored.filter((message) => isBefore(message, first))
  return { messages: [...older, ...messages], hasMore: older.length ? held.hasMore : page.hasMore }
}

/** Puts an older page in front of the message that it was asked for with. */
export function addOlder(held: HeldMessages, beforeId: string, page: HeldMessages): HeldMessages {
  if (held.messages[0]?.id !== beforeId) return held
  const known = new Set(held.messages.map(({ id }) => id))
  return { messages: [...page.messages.filter(({ id }) => !known.has(id)), ...held.messages], hasMore: page.hasMore }
}

/** Replaces a message that is held, also the copy of one just sent. A late older state changes nothing. */
export function updateMessage(held: HeldMessages, message: ChatMessage): HeldMessages {
  const at = held.messages.findIndex((one) => isSame(one, message))
  const before = held.messages[at]
  if (!before || (!before.sending && before.updatedAt > message.updatedAt)) return held
  const messages = held.messages.filter((one, index) => index === at || !isSame(one, message))
  messages[at] = message
  return { ...held, messages }
}

/** Takes in a new message: at its time, before the copies of those that are still on their way. */
export function addMessage(held: HeldMessages, message: ChatMessage): HeldMessages {
  const { messages } = held
  if (messages.some((one) => isSame(one, message))) return updateMessage(held, message)
  const [first] = messages
  if (first && !first.sending && held.hasMore && isBefore(message, first)) return held
  const after = messages.findLastIndex((one) => !one.sending && isBefore(one, message))
  return { ...held, messages: messages.toSpliced(after + 1, 0, message) }
}

/** A deleted message stays in its place, without its words. */
export const eraseMessage = (held: HeldMessages, id: string, deletedAt = new Date().toISOString()): HeldMessages => ({
  ...held,
  messages: held.messages.map((message) =>
    message.id === id ? { ...message, contentText: '', references: [], deletedAt } : message,
  ),
})

const BLOCK = 20

export interface MessageBlock {
  key: number
  messages: HeldMessage[]
  /** It may be in sight from the start: of a long list that is the end alone. */
  startsDrawn: boolean
}

/**
 * Cuts a growing list into blocks that keep their messages when others come at either end. A block in which nothing has
 * changed keeps its object, and is not drawn again.
 */
export function createBlocks() {
  let anchorId: string | undefined
  let before = new Map<number, MessageBlock>()
  return (messages: HeldMessage[]): MessageBlock[] => {
    const found = messages.findIndex(({ id }) => id === anchorId)
    // The newest messages are one whole block: it is all that is drawn at first.
    const anchor = found < 0 ? Math.max(0, messages.length - BLOCK) : found
    anchorId = messages[anchor]?.id
    const blocks: MessageBlock[] = []
    for (let at = 0; at < messages.length;) {
      const key = Math.floor((at - anchor) / BLOCK)
      const end = Math.min(messages.length, anchor + (key + 1) * BLOCK)
      const part = messages.slice(at, end)
      const old = before.get(key)?.messages
      const isOld = old?.length === part.length && part.every((message, index) => message === old[index])
      const startsDrawn = before.size > 0 || end > messages.length - BLOCK
      blocks.push(isOld ? before.get(key)! : { key, messages: part, startsDrawn })
      at = end
    }
    before = new Map(blocks.map((block) => [block.key, block]))
    return blocks
  }
}
