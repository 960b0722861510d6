import type { TextKey } from '../../../../core/texts.ts'
import { descendantIds, subtreeHeight, type CardsById, type ChildrenMap } from './forest.ts'

/** Roots, their children, and the children of those. */
const DEEPEST = 2

export interface Forest {
  cards: CardsById
  children: ChildrenMap
}

/** Why a card can't hang there. Without a parent it becomes a tree of its own, which it always may. */
export function validateReparent(
  childId: string,
  parentId: string | null,
  { cards, children }: Forest,
): TextKey | null {
  if (!parentId) return null
  if (parentId === childId) return 'mindmap.reparentSelfError'
  const parent = cards.get(parentId)
  if (!parent || !cards.has(childId)) return 'mindmap.reparentGenericError'
  if (descendantIds(childId, children).has(parentId)) return 'mindmap.reparentCycleError'
  const depth = (parent.mindmap.depth ?? 0) + 1 + subtreeHeight(childId, children)
  return depth > DEEPEST ? 'mindmap.reparentDepthError' : null
}
