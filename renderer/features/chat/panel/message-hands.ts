/*
 * Builds the actions that a message row offers and decides how their failures are told. Work that
 * can fail goes through `attempt`, which turns an error into a line in the conversation. Replying
 * only changes the draft and moves the focus.
 */
import { useQueryClient } from '@tanstack/react-query'
import { addChatReaction, removeChatReaction } from '../../../api/chat.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import type { Chat } from '../contract.ts'
import { changeDraft, draftScope } from '../data/drafts.ts'
import { messagesOf } from '../data/messages.ts'
import { authorOf } from '../logic/author.ts'
import { chatExcerpt } from '../logic/excerpt.ts'
import type { GeneratedImageAsset } from '../logic/generated-images.ts'
import { downloadChatImage } from '../logic/images.ts'
import { shownText } from '../pell/logic/shown-text.ts'
import type { MessageHands } from '../messages/MessageRow.tsx'

/** Says in the conversation what could not be done. */
export async function attempt(chat: Chat, work: () => Promise<unknown>, problem: string) {
  // Takes a function and not a promise, so that an error thrown before the first await is caught
  // as well. Callers can therefore drop the result with `void`.
  try {
    await work()
  } catch (error) {
    chat.tell(safeErrorMessage(error, problem))
  }
}

interface Options extends Pick<MessageHands, 'onOpen' | 'onMenu'> {
  onMove(image: GeneratedImageAsset): void
}

/** What can be done with a message and its pictures. */
export function useMessageHands(chat: Chat, { onOpen, onMove, onMenu }: Options): MessageHands {
  const t = useText()
  const queries = useQueryClient()
  const { place, rights } = chat
  return {
    onOpen,
    onDownload: (image) =>
      void attempt(chat, () => downloadChatImage(image), t('appChat.downloadFailed', { name: image.name })),
    onCopyLink: ({ url }) => void attempt(chat, () => copyToClipboard(url), t('common.copyFailed')),
    onMove: rights.attach ? onMove : undefined,
    onMenu,
    onReply(message) {
      // A message with nothing but pictures has an empty excerpt, and gets the fallback text.
      const excerpt = chatExcerpt(shownText(message)) || t('appChat.imageAttachmentFallback')
      const replyTo = { id: message.id, author: authorOf(message, t), excerpt }
      // The draft is that of the message's own conversation, where the composer picks the reply
      // up.
      changeDraft(draftScope(place, message.conversationId), { replyTo })
      chat.focusComposer()
    },
    onReact(message, emoji) {
      // The same emoji toggles: if it is already mine it is removed, otherwise added, whoever else
      // has used it.
      const isMine = message.reactions.some((one) => one.emoji === emoji && one.reactedByMe)
      const change = isMine ? removeChatReaction : addChatReaction
      const react = async () => {
        const answer = await sendAgainIfLost(() => change(place.orgSlug, place.wsSlug, message.id, emoji))
        // Kept before the refresh, so the change shows without waiting for it.
        chat.keepMessage(answer)
        // Somebody else's reaction may have been told before this answer, which doesn't know it.
        messagesOf(queries, place, message.conversationId).refresh()
      }
      void attempt(chat, react, t('api.chat.reactionError'))
    },
  }
}
