import { Reply, SmilePlus, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { rovingFocus } from '../../../ui/behaviour/roving.ts'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import { COMMENT_REACTION_EMOJI, QUICK_REACTIONS } from '../logic/reactions.ts'

interface Props {
  /** Who has written it. */
  author: string
  onReply: (() => void) | undefined
  onReact: ((emoji: string) => void) | undefined
  onDelete: (() => void) | undefined
}

/** What can be done with a comment, while somebody is at it. */
export function CommentTools({ author, onReply, onReact, onDelete }: Props) {
  const t = useText()
  const more = useRef<HTMLSpanElement>(null)
  const [isPicking, setPicking] = useState(false)
  if (!onReply && !onReact && !onDelete) return null
  const emojiButton = (emoji: string, role?: 'menuitem') => (
    <button
      key={emoji}
      type="button"
      role={role}
      aria-label={t('comments.reactWithEmoji', { emoji })}
      onClick={() => {
        setPicking(false)
        onReact?.(emoji)
      }}
      className="grid size-7 place-items-center rounded-md transition hover:bg-hover active:bg-press"
    >
      {emoji}
    </button>
  )
  return (
    <div
      role="toolbar"
      aria-label={t('comments.actions', { name: author })}
      // A long talk would be hundreds of stops.
      {...rovingFocus}
      className={`absolute -top-3 right-0 z-1 flex rounded-lg border border-line-strong bg-overlay p-0.5 opacity-0 shadow-float transition group-focus-within/comment:opacity-100 group-hover/comment:opacity-100 ${isPicking ? 'opacity-100' : 'pointer-events-none group-focus-within/comment:pointer-events-auto group-hover/comment:pointer-events-auto'}`}
    >
      {onReply && (
        <IconButton icon={<Reply />} size="sm" label={t('comments.reply')} about={author} onClick={onReply} />
      )}
      {onReact && QUICK_REACTIONS.map((emoji) => emojiButton(emoji))}
      {onReact && (
        <span ref={more}>
          <IconButton
            icon={<SmilePlus />}
            size="sm"
            label={t('comments.emojiPicker')}
            aria-haspopup="menu"
            aria-expanded={isPicking}
            onClick={() => setPicking(!isPicking)}
          />
        </span>
      )}
      {onDelete && (
        <IconButton icon={<Trash2 />} size="sm" label={t('common.delete')} about={author} onClick={onDelete} />
      )}
      {isPicking && (
        <AnchoredMenu
          label={t('comments.emojiPicker')}
          anchorRef={more}
          onClose={() => setPicking(false)}
          className="grid grid-cols-6 gap-0.5"
        >
          {COMMENT_REACTION_EMOJI.map((emoji) => emojiButton(emoji, 'menuitem'))}
        </AnchoredMenu>
      )}
    </div>
  )
}
