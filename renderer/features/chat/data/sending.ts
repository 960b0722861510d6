/*
 * Sends one message with its pictures: a local copy is shown, the pictures are uploaded one after
 * another, then the message goes out with their ids and the stored one is put into the held list.
 * A failure at any of these steps is thrown as `SendFailure`, with the pictures in the state in
 * which the next try needs them.
 */
import type { QueryClient } from '@tanstack/react-query'
import { deleteChatAttachment, sendChatMessage, uploadChatAttachment, type ChatSendInput } from '../../../api/chat.ts'
import type { SessionUser } from '../../../api/session-user.ts'
import type { ChatImageAttachment, ChatPlace } from '../contract.ts'
import { addMessage, type HeldMessage, type HeldMessages } from '../logic/message-list.ts'
import { messagesOf } from './messages.ts'

export interface Outgoing extends Omit<ChatSendInput, 'attachmentIds'> {
  images?: ChatImageAttachment[]
  replyTo?: { author: string; excerpt: string } | null
}

/**
 * The idempotency key serves as the id until the cloud gives a real one, and `sending` marks the
 * message as a copy. Its pictures stand there, while `attachments` stays empty.
 */
const copyOf = (conversationId: string, person: Person, message: Outgoing): HeldMessage => {
  const now = new Date().toISOString()
  const { contentText, contentJson = {}, references = [], idempotencyKey, images = [], replyTo } = message
  return {
    id: idempotencyKey,
    conversationId,
    idempotencyKey,
    senderUserId: person.id,
    senderType: 'user',
    sender: { name: person.name, email: person.email, isAgent: false },
    contentText,
    contentJson,
    metadata: {},
    references,
    replyTo: replyTo ? { sender: { name: replyTo.author, email: '' }, contentText: replyTo.excerpt } : null,
    reactions: [],
    attachments: [],
    createdAt: now,
    updatedAt: now,
    sending: { images },
  }
}

export type Person = Pick<SessionUser, 'id' | 'name' | 'email'>

/** A picture that failed takes those before it along: the next try sends them all. */
async function upload({ orgSlug, wsSlug }: ChatPlace, images: ChatImageAttachment[]): Promise<ChatImageAttachment[]> {
  const sent: ChatImageAttachment[] = []
  const added: string[] = []
  try {
    for (const image of images) {
      // A picture that has a `remoteId` was uploaded in an earlier try; it keeps its place in the
      // order without a second upload.
      if (image.remoteId || !image.file) {
        sent.push(image)
        continue
      }
      const { id } = await uploadChatAttachment(orgSlug, wsSlug, image.file)
      added.push(id)
      sent.push({ ...image, remoteId: id })
    }
    return sent
  } catch (error) {
    // Deletes only what this call uploaded. Nobody waits for it, and `allSettled` keeps a failed
    // deletion from hiding the error that matters.
    void Promise.allSettled(added.map((id) => deleteChatAttachment(orgSlug, wsSlug, id)))
    throw error
  }
}

/** What is left to send after a failure: pictures that the cloud has are not sent twice. */
export class SendFailure extends Error {
  readonly images: ChatImageAttachment[]
  constructor(cause: unknown, images: ChatImageAttachment[]) {
    super('The message was not sent', { cause })
    this.images = images
  }
}

/**
 * Sends a message into the conversation that it was written for, wherever the person goes meanwhile. A copy shows there
 * until the cloud has it.
 */
export async function sendMessage(
  queries: QueryClient,
  place: ChatPlace,
  person: Person,
  conversationId: string,
  message: Outgoing,
) {
  const list = messagesOf(queries, place, conversationId)
  const copy = copyOf(conversationId, person, message)
  const { images = [], replyTo: _, ...input } = message
  // A message with this key may be in the list already; then no copy is added, or it would show
  // twice.
  const showCopy = (held: HeldMessages): HeldMessages =>
    held.messages.some(({ idempotencyKey }) => idempotencyKey === copy.idempotencyKey)
      ? held
      : { ...held, messages: [...held.messages, copy] }

  // Changes only once all uploads are done. If the second of three fails, the first is deleted and
  // `left` still holds the three as they came. If only the sending fails, `left` has their remote
  // ids, and the next try goes straight to sending.
  let left = images
  try {
    return await list.attempt(showCopy, async () => {
      left = await upload(place, images)
      // Pictures without a remote id give an empty array, which `flatMap` drops.
      const attachmentIds = left.flatMap(({ remoteId }) => remoteId ?? [])
      const { orgSlug, wsSlug } = place
      const stored = await sendChatMessage(orgSlug, wsSlug, conversationId, { ...input, attachmentIds })
      list.change((held) => addMessage(held, stored), { isWhole: true })
      return stored
    })
  } catch (error) {
    throw new SendFailure(error, left)
  }
}
