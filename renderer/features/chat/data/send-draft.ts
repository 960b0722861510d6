/*
 * Takes the draft out of a conversation, sends it, and puts it back if that fails. The idempotency
 * key ties the steps together: it goes out with the message, finds it among the held ones, and
 * marks the returned draft. A failed answer doesn't prove that the message is missing, so the held
 * list is asked first and the cloud after it.
 */
import type { QueryClient } from '@tanstack/react-query'
import type { ChatReference } from '../../../api/chat.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { personEra } from '../../../core/sign-out.ts'
import { tellLeft } from '../../../ui/forms/outbox.ts'
import type { Chat, ChatPlace } from '../contract.ts'
import type { HeldMessages } from '../logic/message-list.ts'
import {
  draftScope,
  dropReturned,
  isDraftOpen,
  readDraft,
  revokeAttachmentDraftUrl,
  returnDraft,
  settleDraft,
  takeDraft,
} from './drafts.ts'
import { messagesKey, messagesOf } from './messages.ts'
import { sendMessage, SendFailure, type Person } from './sending.ts'

type OfMessage = [queries: QueryClient, place: ChatPlace, conversationId: string, key: string]

/**
 * The local copy carries the same key but has `sending` set, so it doesn't count as proof that the
 * message arrived.
 */
const isHeld = (...[queries, place, conversationId, key]: OfMessage) =>
  queries
    .getQueryData<HeldMessages>(messagesKey(place, conversationId))
    ?.messages.some(({ idempotencyKey, sending }) => idempotencyKey === key && !sending) ?? false

/** Whether a message is there although its answer got lost. */
export async function hasArrived(...message: OfMessage) {
  if (isHeld(...message)) return true
  const [queries, place, conversationId] = message
  await messagesOf(queries, place, conversationId).reload()
  return isHeld(...message)
}

/** Sends what waits in a conversation. What can't be sent waits there again, with the reason. */
export async function sendDraft(
  queries: QueryClient,
  chat: Chat,
  person: Person,
  conversationId: string,
  references: ChatReference[],
) {
  // Noted before the first wait, so that the end can tell whether the era has changed since the
  // sending began.
  const era = personEra()
  const scope = draftScope(chat.place, conversationId)
  const waiting = readDraft(scope)
  const contentText = waiting.text.trim()
  // Only spaces and no picture: nothing is sent, and the draft is left untouched.
  if (!contentText && !waiting.images.length) return
  const taken = takeDraft(scope)
  const { images, replyTo, voice, retryKey: idempotencyKey } = taken
  const appContext = chat.appContext()
  const contentJson = voice
    ? { appContext: { ...appContext, inputMode: 'voice' }, voiceCommand: { source: 'microphone', ...voice } }
    : { appContext }
  try {
    await sendMessage(queries, chat.place, person, conversationId, {
      contentText,
      contentJson,
      references,
      idempotencyKey,
      images,
      replyTo,
      ...(replyTo && { replyToId: replyTo.id }),
      suppressAgentReply: false,
    })
    settleDraft(scope, taken)
    for (const image of images) revokeAttachmentDraftUrl(image)
  } catch (error) {
    settleDraft(scope, taken)
    // A `SendFailure` knows which pictures are uploaded already; with any other error all of them
    // go back as they were.
    const [cause, left] = error instanceof SendFailure ? [error.cause, error.images] : [error, images]
    // The answer alone may have got lost: then the message comes by itself, or with the next reading.
    const message: OfMessage = [queries, chat.place, conversationId, idempotencyKey]
    if (isHeld(...message)) {
      for (const image of images) revokeAttachmentDraftUrl(image)
      return
    }
    const problem = safeErrorMessage(cause, text('api.chat.sendMessageError'))
    // The draft goes back before the slow look at the cloud, so the words aren't gone while that
    // runs. It keeps the key, by which `dropReturned` can withdraw it if the message turns up
    // after all.
    returnDraft(scope, { text: waiting.text, images: left, replyTo, voice }, problem, idempotencyKey)
    if (await hasArrived(...message)) return dropReturned(scope, idempotencyKey)
    if (isDraftOpen(scope) || era !== personEra()) return
    // Trying again reads the draft anew, so it sends what stands there by then, with the
    // references of this first try.
    const sendAgain = () => void sendDraft(queries, chat, person, conversationId, references)
    tellLeft({ words: contentText, error: problem, sendAgain })
  }
}
