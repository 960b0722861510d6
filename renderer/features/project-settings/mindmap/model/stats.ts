/*
 * Counts what hangs below each card and derives from it the progress in percent and the number of
 * cards that a folded card hides. The counts come first: a walk down the children fills a map by
 * card id, from which the other two are given their numbers. Results are remembered, so a branch
 * counted under its parent is not counted again for itself.
 */
import type { MindmapCard } from '../../../../api/scopes.ts'
import { getCardDueState } from '../../../../ui/dates/due-state.ts'
import { MAX_VISIBLE_CHILDREN, type ChildrenMap } from './forest.ts'

/** What is told of everything below a card. */
export interface MindmapDescendantStats {
  childCount: number
  descendantCount: number
  doneDescendantCount: number
  blockedDescendantCount: number
  overdueDescendantCount: number
}

const NOTHING: MindmapDescendantStats = {
  childCount: 0,
  descendantCount: 0,
  doneDescendantCount: 0,
  blockedDescendantCount: 0,
  overdueDescendantCount: 0,
}

export const isBlockedCard = (card: Pick<MindmapCard, 'cardAttentionState' | 'blockingAttentionCount'>) =>
  card.cardAttentionState === 'blocked' || card.blockingAttentionCount > 0

export function descendantStats(cards: readonly MindmapCard[], children: ChildrenMap, today: string) {
  const known = new Map<string, MindmapDescendantStats>()
  const statsOf = (id: string, above: ReadonlySet<string>): MindmapDescendantStats => {
    const own = children.get(id)
    // A leaf and a card met again on its own path both count as empty, which ends a circle of
    // parents.
    if (!own || above.has(id)) return NOTHING
    const counted = known.get(id)
    if (counted) return counted
    const path = new Set([...above, id])
    // A copy, since NOTHING is shared by all leaves and the loop changes the numbers. The children
    // are counted here, so the loop adds to this count only what is below them.
    const stats = { ...NOTHING, childCount: own.length, descendantCount: own.length }
    for (const child of own) {
      const below = statsOf(child.id, path)
      stats.descendantCount += below.descendantCount
      stats.doneDescendantCount += below.doneDescendantCount + Number(child.status === 'done')
      stats.blockedDescendantCount += below.blockedDescendantCount + Number(isBlockedCard(child))
      stats.overdueDescendantCount += below.overdueDescendantCount + Number(getCardDueState(child, today) === 'overdue')
    }
    known.set(id, stats)
    return stats
  }
  return new Map(cards.map(({ id }) => [id, statsOf(id, new Set())]))
}

/** How many cards hang under the children beyond those that a folded card shows, with these. */
export function hiddenCount(cardId: string, children: ChildrenMap, stats: ReadonlyMap<string, MindmapDescendantStats>) {
  const beyond = children.get(cardId)?.slice(MAX_VISIBLE_CHILDREN) ?? []
  return beyond.reduce((sum, { id }) => sum + 1 + (stats.get(id)?.descendantCount ?? 0), 0)
}

/** In whole percent; a card without others below it is done or not. */
export const progressOf = ({ status }: Pick<MindmapCard, 'status'>, stats: MindmapDescendantStats) => {
  // Keeps a leaf from dividing by zero.
  if (!stats.descendantCount) return status === 'done' ? 100 : 0
  return Math.round((stats.doneDescendantCount / stats.descendantCount) * 100)
}
