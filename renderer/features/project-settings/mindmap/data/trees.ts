import type { MindmapCard } from '../../../../api/scopes.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { toIsoDate } from '../../../../ui/dates/iso-date.ts'
import { useScopeData } from '../../../projects/public.ts'
import { buildStructureEdges } from '../model/edges.ts'
import { byId, childrenByParent, pathFromRoot, renderedCards, rootsOf, sortMindmapSiblings } from '../model/forest.ts'
import { layoutMindmap } from '../model/layout.ts'
import { descendantStats } from '../model/stats.ts'
import type { MapCards } from './map-cards.ts'

const NONE: MapCards = []

/** The trees whose first cards the page's search and filters leave on the board. */
export function useTrees(all: MapCards | undefined) {
  const { shownCards, scopeTasks, hasActiveFilters } = useScopeData()
  const now = useNow('day')
  const shownIds = new Set(shownCards.map(({ id }) => id))
  // A subtask can stand on the board by itself: no list of the page has it.
  const placedIds = new Set(hasActiveFilters ? [] : scopeTasks.map(({ taskId }) => taskId))
  const isOnBoard = (id: string) => shownIds.has(id) || placedIds.has(id)
  const isShown = ({ id, mindmap: { rootCardId } }: MindmapCard) => isOnBoard(rootCardId) || isOnBoard(id)
  const shown = sortMindmapSiblings(all ?? NONE).filter(isShown)
  const children = childrenByParent(shown)
  const cards = byId(shown)
  return {
    shown,
    forest: { cards, children },
    roots: rootsOf(shown, cards),
    stats: descendantStats(shown, children, toIsoDate(new Date(now))),
    /** A card has come onto the board of which the map knows nothing yet. */
    isBehind: all !== undefined && shownCards.some(({ id }) => !cards.has(id)),
  }
}
export type Trees = ReturnType<typeof useTrees>

interface Focus {
  focusedRootId: string | null
  expanded: ReadonlySet<string>
  /** The open card and the one that was chosen last. */
  keptIds: readonly (string | null)[]
}

/** What is drawn of them, and where it stands by itself. */
export function useDrawn({ shown, forest }: Trees, { focusedRootId, expanded, keptIds }: Focus) {
  const kept = new Set(keptIds.flatMap((id) => (id ? pathFromRoot(id, forest.cards) : [])))
  const cards = renderedCards({ cards: shown, focusedRootId, expanded, kept })
  return { cards, edges: buildStructureEdges(cards), layout: layoutMindmap(cards, focusedRootId) }
}
