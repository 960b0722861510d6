import { MarkerType, type Edge, type Node, type NodeChange } from '@xyflow/react'
import { useState } from 'react'
import type { MindmapCard } from '../../../../api/scopes.ts'
import {
  DEFAULT_PARENT_SOURCE_HANDLE,
  parentSourceHandleId,
  type MindmapRelationEdge,
  type MindmapStructureEdge,
  type StructureSourceHandle,
} from '../model/edges.ts'
import { UNNAMED_KIND } from '../../../../ui/graph/unnamed-kind.ts'
import type { Point, Positions } from '../model/layout.ts'
import type { MindmapDescendantStats } from '../model/stats.ts'
import {
  CONTEXT_EDGE_COLOR,
  displayModeOf,
  mindmapNodeZIndex,
  relationStyle,
  STRUCTURE_EDGE_COLOR,
  type DisplayMode,
} from './looks.ts'

export const CHILD_HANDLE = 'child-target'

// oxlint-disable-next-line typescript/consistent-type-definitions -- the canvas takes no interface for its data
export type MindmapNodeData = {
  card: MindmapCard
  displayMode: DisplayMode
  handles: readonly StructureSourceHandle[]
  /** The edge by which it hangs. */
  parentEdgeId: string | null
  columnName: string
  labelColors: readonly string[]
  assigneeNames: readonly string[]
  relationCount: number
  stats: MindmapDescendantStats
  hiddenCount: number
  isCollapsed: boolean
  isFocused: boolean
  /** Whether people may arrange and regroup the map. */
  canEdit: boolean
}

export type MapNode = Node<MindmapNodeData, 'mindmapCard'>
// oxlint-disable-next-line typescript/consistent-type-definitions -- as above
export type EdgeLook = {
  kind: 'structure' | 'relation' | 'context'
  /** In or out of the focused tree. */
  isInside: boolean
  depth: number
  /** Of the card at the end of a relation, which goes to its far side. */
  targetWidth?: number
}
export type MapEdge = Edge<EdgeLook, 'mindmapEdge'>

interface NodeFacts extends Omit<MindmapNodeData, 'card' | 'displayMode' | 'canEdit'> {
  isPathActive: boolean
  isSelected: boolean
  /** The one card that the Tab key reaches. */
  isCurrent: boolean
}

// The canvas hides what it hasn't measured yet; showing it later would cost more than drawing it.
const VISIBLE = { visibility: 'visible' } as const

export function nodeOf(
  card: MindmapCard,
  position: Point,
  { focusedRootId, canEdit, label }: { focusedRootId: string | null; canEdit: boolean; label: string },
  { isPathActive, isSelected, isCurrent, ...data }: NodeFacts,
): MapNode {
  const displayMode = displayModeOf(card, focusedRootId)
  const { isRoot } = card.mindmap
  return {
    id: card.id,
    type: 'mindmapCard',
    position,
    draggable: canEdit,
    selected: isSelected,
    zIndex: mindmapNodeZIndex({ displayMode, isRoot, isFocused: data.isFocused, isPathActive }),
    ariaLabel: label,
    domAttributes: { ...UNNAMED_KIND, tabIndex: isCurrent ? 0 : -1 },
    style: VISIBLE,
    data: { ...data, card, displayMode, canEdit },
  }
}

/** None is the whole map: everything is inside. */
type Branch = ReadonlySet<string> | null

const ARROW = { type: MarkerType.ArrowClosed, width: 14, height: 14 }
const STILL = { selectable: false, deletable: false, reconnectable: false, focusable: false } as const

export const structureFlowEdges = (
  edges: readonly MindmapStructureEdge[],
  branch: Branch,
  canEdit: boolean,
): MapEdge[] =>
  edges.map(({ id, source, target, depth }) => {
    const isInside = !branch || (branch.has(source) && branch.has(target))
    const isNear = depth <= 1
    return {
      id,
      source,
      target,
      type: 'mindmapEdge',
      sourceHandle: parentSourceHandleId(target),
      targetHandle: CHILD_HANDLE,
      ...STILL,
      reconnectable: canEdit,
      interactionWidth: canEdit ? 34 : 0,
      zIndex: branch ? (isInside ? 62 : 12) : 32,
      data: { kind: 'structure', isInside, depth },
      style: {
        stroke: STRUCTURE_EDGE_COLOR,
        strokeWidth: isNear ? 3.15 : 2.1,
        opacity: isInside ? (isNear ? 0.6 : 0.45) : 0.16,
      },
    }
  })

export const relationFlowEdges = (
  edges: readonly MindmapRelationEdge[],
  branch: Branch,
  widthOf: (cardId: string) => number,
): MapEdge[] =>
  edges.map(({ id, source, target, type }) => {
    const isInside = !branch || (branch.has(source) && branch.has(target))
    const { color, dash } = relationStyle(type)
    return {
      id,
      source,
      target,
      type: 'mindmapEdge',
      sourceHandle: null,
      targetHandle: null,
      ...STILL,
      interactionWidth: 0,
      zIndex: 100,
      data: { kind: 'relation', isInside, depth: 0, targetWidth: widthOf(target) },
      ...(type === 'blocks' && { markerEnd: { ...ARROW, color } }),
      style: {
        stroke: color,
        strokeWidth: isInside ? 1.75 : 0.6,
        opacity: isInside ? 0.8 : 0.2,
        ...(dash && { strokeDasharray: dash }),
      },
    }
  })

/** Faint lines from the focused tree to the others, as far as they are on the canvas. */
export const contextFlowEdges = (focusedRootId: string | null, cards: readonly MindmapCard[]): MapEdge[] =>
  focusedRootId
    ? cards
        .filter(({ id, mindmap }) => mindmap.isRoot && id !== focusedRootId)
        .map(({ id }) => ({
          id: `context:${focusedRootId}:${id}`,
          source: id,
          target: focusedRootId,
          type: 'mindmapEdge',
          sourceHandle: DEFAULT_PARENT_SOURCE_HANDLE,
          targetHandle: CHILD_HANDLE,
          ...STILL,
          interactionWidth: 0,
          zIndex: 0,
          data: { kind: 'context', isInside: false, depth: 0 },
          style: { stroke: CONTEXT_EDGE_COLOR, strokeWidth: 1.1, strokeDasharray: '5 7', opacity: 0.28 },
        }))
    : []

function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return false
  const keys = Object.keys(one) as (keyof typeof one)[]
  return keys.length === Object.keys(other).length && keys.every((key) => isSame(one[key], other[key]))
}

/** Gives the elements of the last time back where nothing has changed: the canvas draws anew whatever is another object. */
export function createKeeper<Element extends { id: string }>() {
  let kept = new Map<string, { made: Element; given: Element }>()
  return (elements: readonly Element[], complete: (made: Element) => Element = (made) => made) => {
    const old = kept
    kept = new Map()
    return elements.map((made) => {
      const known = old.get(made.id)
      const entry = known && isSame(known.made, made) ? known : { made, given: complete(made) }
      kept.set(made.id, entry)
      return entry.given
    })
  }
}

/** A new object without the size that the canvas has measured would lose its edges until it is measured again. */
export function useSizes() {
  const [sizes] = useState(() => new Map<string, { width: number; height: number }>())
  return {
    withSize: (node: MapNode): MapNode => {
      const measured = sizes.get(node.id)
      return measured ? { ...node, measured } : node
    },
    measure(changes: readonly NodeChange<MapNode>[]) {
      for (const change of changes)
        if (change.type === 'dimensions' && change.dimensions) sizes.set(change.id, change.dimensions)
    },
  }
}

export const placesOf = (cards: readonly MindmapCard[], laidOut: Positions, saved: Positions): Positions =>
  new Map(cards.map(({ id }) => [id, saved.get(id) ?? laidOut.get(id) ?? { x: 0, y: 0 }]))
