/*
 * Lays a small toolbar over the top right corner of its nearest positioned ancestor, with a reply
 * button and an emoji picker. It keeps no state of its own: a press or a pick passes the whole
 * message to a callback in `hands`, and what follows is up to the owner of those callbacks.
 */
import { Reply } from 'lucide-react'
import type { ChatMessage } from '../../../api/chat.ts'
import { useText } from '../../../core/i18n.ts'
import { oneStop } from '../../../ui/behaviour/roving.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { ReactionTools } from '../../../ui/menu/EmojiMenu.tsx'
import type { MessageHands } from './MessageRow.tsx'
import { CHAT_REACTION_EMOJI } from './reactions.ts'

interface Props {
  message: ChatMessage
  /**
   * Goes into the label of the toolbar, so that a screen reader can tell whose message it belongs
   * to.
   */
  author: string
  hands: MessageHands
}

/** Answers and reactions, over the message that is pointed at. */
export function MessageToolbar({ message, author, hands }: Props) {
  const t = useText()
  return (
    <div
      {...oneStop}
      role="toolbar"
      aria-label={t('appChat.messageActions', { name: author })}
      className="absolute top-1 right-3 z-1 flex max-w-[calc(100%-24px)] items-center gap-px overflow-x-auto rounded-lg border border-line-strong bg-overlay p-0.5 shadow-float"
    >
      <IconButton
        size="sm"
        icon={<Reply />}
        label={t('appChat.contextReply')}
        about={author}
        onClick={() => hands.onReply(message)}
      />
      <ReactionTools
        emojis={CHAT_REACTION_EMOJI}
        label={t('appChat.reactionPicker')}
        nameOf={(emoji) => t('appChat.reactWithEmoji', { emoji })}
        onPick={(emoji) => hands.onReact(message, emoji)}
      />
    </div>
  )
}
