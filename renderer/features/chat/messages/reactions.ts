/*
 * Holds the emoji offered as reactions and words the tooltip that tells who reacted.
 */
import type { ReactionSummary } from '../../../api/card-comments.ts'
import { text } from '../../../core/i18n.ts'

export const CHAT_REACTION_EMOJI = [
  '👍',
  '👀',
  '✅',
  '🔥',
  '💜',
  '😂',
  '🎉',
  '🚀',
  '🙌',
  '💡',
  '🤔',
  '😄',
  '😮',
  '🙏',
  '👏',
  '✨',
  '\u2764\uFE0F',
  '⚡',
  '📌',
  '\u{1F6E0}\uFE0F',
  '👎',
  '😢',
  '🧠',
  '🫡',
]

const NAMED = 4

/** Who reacted, as far as there is room. */
export function reactionTooltipText({ users, count }: ReactionSummary): string {
  // Anything but an array counts as nobody, and users without a name drop out.
  const names = (Array.isArray(users) ? users : []).flatMap((user) => user?.name || [])
  if (!names.length) return text('appChat.reactionCount', { count })
  const shown = names.slice(0, NAMED).join(', ')
  // Six names give four shown and 2 others; four or fewer take the plain wording.
  const others = names.length - NAMED
  return others > 0
    ? text('appChat.reactionByMore', { names: shown, count: others })
    : text('appChat.reactionBy', { names: shown })
}
