/*
 * Turns the drawn cards, their positions and relations into the nodes and edges that the canvas
 * takes. The cards are first cut down to those that `cardsNear` picks for the current region; tree
 * edges, handles and relation edges are then taken from that smaller set. Facts about a card
 * itself, such as its relation count or hidden children, still come from all that is handed in.
 * Nodes and edges leave through keepers held in state.
 */
import { useState } from 'react'
import type { MindmapCard } from '../../../../api/scopes.ts'
import { useText } from '../../../../core/i18n.ts'
import { useProjectData, useScopeData } from '../../../projects/public.ts'
import { assigneeNames } from '../../assignee-names.ts'
import type { MapFocus } from '../data/focus.ts'
import type { Trees, useDrawn } from '../data/trees.ts'
import {
  countRelationsByCard,
  structureEdgeId,
  structureSourceHandles,
  type MindmapRelationEdge,
} from '../model/edges.ts'
import { branchIds, pathFromRoot } from '../model/forest.ts'
import type { Positions } from '../model/layout.ts'
import { hiddenCount } from '../model/stats.ts'
import {
  contextFlowEdges,
  createKeeper,
  nodeOf,
  relationFlowEdges,
  structureFlowEdges,
  useSizes,
  type MapEdge,
  type MapNode,
} from './elements.ts'
import { CARD_WIDTHS, displayModeOf } from './looks.ts'
import { cardsNear, useRegion } from './near.ts'

interface Shown {
  trees: Trees
  drawn: ReturnType<typeof useDrawn>
  positions: Positions
  relations: readonly MindmapRelationEdge[]
  focus: MapFocus
  expanded: ReadonlySet<string>
  selected: ReadonlySet<string>
  /** The card that has the keyboard. */
  currentId: string | null
  canEdit: boolean
}

/**
 * For a card that `stats` has no entry for: one and the same object on each render.
 */
const NO_STATS = {
  childCount: 0,
  descendantCount: 0,
  doneDescendantCount: 0,
  blockedDescendantCount: 0,
  overdueDescendantCount: 0,
}

/** Apart from the canvas: beside what changes while a card is dragged, the compiler would have all this done each time. */
export function useMapElements(map: Shown) {
  const t = useText()
  const { trees, drawn, positions, relations, focus, expanded, selected, canEdit } = map
  const { labels, members } = useProjectData()
  const { columns } = useScopeData()
  const { forest, stats } = trees
  const { focusedRootId } = focus
  const [keepNodes] = useState(() => createKeeper<MapNode>())
  const [keepEdges] = useState(() => createKeeper<MapEdge>())
  const { withSize, measure } = useSizes()
  const region = useRegion(drawn.cards.length)
  // A card without a position can't hold the keyboard: it falls to the first root, and to null
  // where there is none.
  const currentId = map.currentId && positions.has(map.currentId) ? map.currentId : (trees.roots[0]?.id ?? null)
  const cards = cardsNear(
    { cards: drawn.cards, positions, edges: drawn.edges, kept: [focusedRootId, currentId] },
    region,
  )
  const near = new Set(cards.map(({ id }) => id))
  // An edge needs both ends as nodes, so one that leads out of the region is dropped.
  const isNear = ({ source, target }: { source: string; target: string }) => near.has(source) && near.has(target)
  const structure = drawn.edges.filter(isNear)
  // Offsets are shared out among the near children only: with three of eight near, their edges
  // leave at 36, 50 and 64 percent.
  const handles = structureSourceHandles(structure, positions)
  // Counts every relation handed in, near or not, so the number on a card stays the same when the
  // region moves.
  const relationCounts = countRelationsByCard(relations)
  // The open card goes before the one chosen last; with neither, the path is empty.
  const pathTarget = focus.openId ?? focus.localId
  const path = new Set(pathTarget ? pathFromRoot(pathTarget, forest.cards) : [])

  // Ids of labels that the project doesn't have drop out, and two labels of one color give a
  // single entry.
  const colorsOf = ({ labelIds }: MindmapCard) => [
    ...new Set(labelIds.flatMap((id) => labels.find((label) => label.id === id)?.color ?? [])),
  ]
  const nodes = cards.map((card) => {
    const { id, parentTaskId } = card
    const hidden = hiddenCount(id, forest.children, stats)
    return nodeOf(
      card,
      positions.get(id)!,
      { focusedRootId, canEdit, label: card.title || t('common.untitled') },
      {
        handles: handles.get(id) ?? [],
        parentEdgeId: parentTaskId && near.has(parentTaskId) ? structureEdgeId(parentTaskId, id) : null,
        columnName: columns.find((column) => column.id === card.columnId)?.name ?? '',
        labelColors: colorsOf(card),
        assigneeNames: assigneeNames(card, members),
        relationCount: relationCounts.get(id) ?? 0,
        stats: stats.get(id) ?? NO_STATS,
        hiddenCount: hidden,
        isCollapsed: hidden > 0 && !expanded.has(id),
        isFocused: id === focus.focused?.id || id === focus.openId,
        isPathActive: path.has(id),
        isSelected: selected.has(id),
        isCurrent: id === currentId,
      },
    )
  })
  const branch = focusedRootId ? branchIds(focusedRootId, forest.cards, forest.children) : null
  const widthOf = (id: string) => {
    const card = forest.cards.get(id)
    return card ? CARD_WIDTHS[displayModeOf(card, focusedRootId)] : 0
  }
  const edges = [
    ...contextFlowEdges(focusedRootId, cards),
    ...structureFlowEdges(structure, branch, canEdit),
    ...relationFlowEdges(relations.filter(isNear), branch, widthOf),
  ]
  return { nodes: keepNodes(nodes, withSize), edges: keepEdges(edges), withSize, measure, path, currentId }
}
