import type { QueryClient } from '@tanstack/react-query'
import type { ChatReference } from '../../../api/chat.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import type { Chat } from '../contract.ts'
import { draftScope, readDraft, releaseImage, returnDraft, takeDraft } from './drafts.ts'
import { sendMessage, SendFailure, type Person } from './sending.ts'

/** Sends what waits in a conversation. What can't be sent waits there again, with the reason. */
export async function sendDraft(
  queries: QueryClient,
  chat: Chat,
  person: Person,
  conversationId: string,
  references: ChatReference[],
) {
  const scope = draftScope(chat.place, conversationId)
  const waiting = readDraft(scope)
  const contentText = waiting.text.trim()
  if (!contentText && !waiting.images.length) return
  const { images, replyTo, voice, retryKey } = takeDraft(scope)
  const idempotencyKey = retryKey ?? crypto.randomUUID()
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
    for (const image of images) releaseImage(image)
  } catch (error) {
    const [cause, left] = error instanceof SendFailure ? [error.cause, error.images] : [error, images]
    const problem = safeErrorMessage(cause, text('api.chat.sendMessageError'))
    returnDraft(scope, { text: waiting.text, images: left, replyTo, voice }, problem, idempotencyKey)
  }
}
