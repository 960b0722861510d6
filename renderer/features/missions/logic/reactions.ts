/*
 * Words the tooltip of a reaction from the names of its users, or from the count alone when no
 * name is known.
 */
import type { ReactionSummary } from '../../../api/card-comments.ts'
import type { Translate } from '../../../core/i18n.ts'

export const COMMENT_REACTION_EMOJI = ['👍', '❤️', '👀', '🎉', '✅', '🔥', '🙏', '💡', '🚀', '😄', '🤔', '💯']

const NAMED = 3

/** Who has reacted. */
export function reactionTooltip({ users, count }: Pick<ReactionSummary, 'users' | 'count'>, t: Translate): string {
  const names = (Array.isArray(users) ? users : []).flatMap((user) => user?.name || [])
  if (!names.length) return t('comments.reactionCount', { count })
  const shown = names.slice(0, NAMED).join(', ')
  // Five names show the first three and 2 others; users without a name are not counted.
  const others = names.length - NAMED
  return others > 0
    ? t('comments.reactionByMore', { names: shown, count: others })
    : t('comments.reactionBy', { names: shown })
}
