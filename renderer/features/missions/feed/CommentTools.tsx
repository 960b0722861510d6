/*
 * Floating toolbar of a comment with reply, reaction and delete, each present only when its
 * handler is given. It keeps no state and decides no rights; the caller does that by leaving
 * handlers undefined.
 */
import { Reply, Trash2 } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { rovingFocus } from '../../../ui/behaviour/roving.ts'
import { ReactionTools } from '../../../ui/menu/EmojiMenu.tsx'
import { COMMENT_REACTION_EMOJI } from '../logic/reactions.ts'

interface Props {
  /** Who has written it. */
  author: string
  /**
   * Undefined means that the action is not offered, and its button is left out rather than
   * disabled.
   */
  onReply: (() => void) | undefined
  onReact: ((emoji: string) => void) | undefined
  onDelete: (() => void) | undefined
}

/** What can be done with a comment, while somebody is at it or has its menu open. */
export function CommentTools({ author, onReply, onReact, onDelete }: Props) {
  const t = useText()
  // Without this an empty bordered box would appear on hover.
  if (!onReply && !onReact && !onDelete) return null
  // The bar stays in the document and is merely transparent, so the keyboard can reach it and
  // focus makes it visible. The group-hover and group-focus classes need an ancestor marked
  // group/comment, which is the article in CommentBubble. The aria-expanded rule keeps the bar up
  // while a menu is open, even when pointer and focus have left the comment.
  return (
    <div
      role="toolbar"
      aria-label={t('comments.actions', { name: author })}
      // A long talk would be hundreds of stops.
      {...rovingFocus}
      className="pointer-events-none absolute -top-3 right-0 z-1 flex rounded-lg border border-line-strong bg-overlay p-0.5 opacity-0 shadow-float transition group-focus-within/comment:pointer-events-auto group-focus-within/comment:opacity-100 group-hover/comment:pointer-events-auto group-hover/comment:opacity-100 has-aria-expanded:pointer-events-auto has-aria-expanded:opacity-100"
    >
      {onReply && (
        <IconButton icon={<Reply />} size="sm" label={t('comments.reply')} about={author} onClick={onReply} />
      )}
      {onReact && (
        <ReactionTools
          emojis={COMMENT_REACTION_EMOJI}
          label={t('comments.emojiPicker')}
          nameOf={(emoji) => t('comments.reactWithEmoji', { emoji })}
          onPick={onReact}
        />
      )}
      {onDelete && (
        <IconButton icon={<Trash2 />} size="sm" label={t('common.delete')} about={author} onClick={onDelete} />
      )}
    </div>
  )
}
