import { Reply, SmilePlus } from 'lucide-react'
import { useRef, useState } from 'react'
import type { ChatMessage } from '../../../api/chat.ts'
import { useText } from '../../../core/i18n.ts'
import { oneStop } from '../../../ui/behaviour/roving.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import type { MessageHands } from './MessageRow.tsx'
import { QUICK_REACTIONS, CHAT_REACTION_EMOJI } from './reactions.ts'

interface Props {
  message: ChatMessage
  author: string
  hands: MessageHands
}

const EMOJI = 'grid size-7 place-items-center rounded-md text-base leading-none hover:bg-press'

/** Answers and reactions, over the message that is pointed at. */
export function MessageToolbar({ message, author, hands }: Props) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  const more = useRef<HTMLButtonElement>(null)
  const react = (emoji: string) => {
    setIsOpen(false)
    hands.onReact(message, emoji)
  }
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
      {QUICK_REACTIONS.map((emoji) => (
        <button
          key={emoji}
          type="button"
          aria-label={t('appChat.reactWithEmoji', { emoji })}
          onClick={() => react(emoji)}
          className={EMOJI}
        >
          {emoji}
        </button>
      ))}
      <IconButton
        ref={more}
        size="sm"
        icon={<SmilePlus />}
        label={t('appChat.reactionPicker')}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      />
      {isOpen && (
        <AnchoredMenu
          label={t('appChat.reactionPicker')}
          anchorRef={more}
          onClose={() => setIsOpen(false)}
          className="grid grid-cols-6 p-1.5"
        >
          {CHAT_REACTION_EMOJI.map((emoji) => (
            <button
              key={emoji}
              type="button"
              role="menuitem"
              aria-label={t('appChat.reactWithEmoji', { emoji })}
              onClick={() => react(emoji)}
              className={EMOJI}
            >
              {emoji}
            </button>
          ))}
        </AnchoredMenu>
      )}
    </div>
  )
}
