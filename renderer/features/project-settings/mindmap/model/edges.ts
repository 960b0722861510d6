/*
 * Works out which lines the map draws between cards and where they leave a parent. Parent links
 * become structure edges, relations become edges with one fixed direction, and a relation that
 * repeats a structure edge is left out. `structureEdgeId` ties these together, as it also finds
 * the repeated relation.
 */
import type { CardRelation, CardRelationType } from '../../../../api/card-relations.ts'
import type { MindmapCard } from '../../../../api/scopes.ts'
import { groupBy } from './forest.ts'
import type { Positions } from './layout.ts'

export interface MindmapStructureEdge {
  id: string
  /** The parent and the child. */
  source: string
  target: string
  /** The child's. */
  depth: number
}

export interface MindmapRelationEdge {
  id: string
  source: string
  target: string
  type: CardRelationType
}

export const structureEdgeId = (parentId: string, childId: string) => `structure:${parentId}:${childId}`

/**
 * A card whose parent isn't among `cards` gets no edge, so each edge has both ends in the list.
 */
export function buildStructureEdges(cards: readonly MindmapCard[]): MindmapStructureEdge[] {
  const known = new Set(cards.map(({ id }) => id))
  return cards.flatMap(({ id, parentTaskId, mindmap }) =>
    parentTaskId && known.has(parentTaskId)
      ? [{ id: structureEdgeId(parentTaskId, id), source: parentTaskId, target: id, depth: mindmap.depth }]
      : [],
  )
}

const UNDIRECTED: readonly CardRelationType[] = ['related_to', 'duplicates']

/** Which way a relation is drawn: one and the same edge for both ways of saying it. */
function directed({ fromCardId, toCardId, type }: CardRelation): Omit<MindmapRelationEdge, 'id'> {
  // `a` blocked by `b` becomes `b` blocks `a`, the same edge as when it is told from the other
  // side.
  if (type === 'blocked_by') return { source: toCardId, target: fromCardId, type: 'blocks' }
  // The smaller id is the source: `b` related to `a` and `a` related to `b` both give `a` to `b`.
  const isTurned = UNDIRECTED.includes(type) && toCardId < fromCardId
  return isTurned ? { source: toCardId, target: fromCardId, type } : { source: fromCardId, target: toCardId, type }
}

export function buildRelationEdges(
  relations: readonly CardRelation[],
  rendered: ReadonlySet<string>,
  structure: readonly MindmapStructureEdge[],
): MindmapRelationEdge[] {
  const hung = new Set(structure.map(({ id }) => id))
  const edges = new Map<string, MindmapRelationEdge>()
  for (const relation of relations) {
    const { source, target, type } = directed(relation)
    if (source === target || !rendered.has(source) || !rendered.has(target)) continue
    // The tree shows it already.
    if (type === 'parent_of' && hung.has(structureEdgeId(source, target))) continue
    const id = `${type}:${source}:${target}`
    if (!edges.has(id)) edges.set(id, { id, source, target, type })
  }
  return [...edges.values()]
}

/**
 * An edge counts once at each end, so two types of relation between the same cards count as two.
 */
export function countRelationsByCard(edges: readonly MindmapRelationEdge[]): ReadonlyMap<string, number> {
  const counts = new Map<string, number>()
  for (const { source, target } of edges) for (const id of [source, target]) counts.set(id, (counts.get(id) ?? 0) + 1)
  return counts
}

/** Where the edge to one child leaves a card. */
export interface StructureSourceHandle {
  id: string
  edgeId: string
  childId: string
  /** From the top, in percent of the card's height. */
  offset: number
}

export const DEFAULT_PARENT_SOURCE_HANDLE = 'parent-source'
export const parentSourceHandleId = (childId: string) => `${DEFAULT_PARENT_SOURCE_HANDLE}:${childId}`
const HANDLE_STEP = 11
const HANDLE_SPREAD = { least: 28, most: 66 }

/**
 * Spreads the handles evenly around the middle. Two want 11 but get the least, 28: 36 and 64. Five
 * get 44: 28, 39, 50, 61 and 72. Eight want 77 and are held to 66, from 17 to 83. A single one
 * stands at 50, and a count of 0 gives an empty list.
 */
export function handleOffsets(count: number): number[] {
  const wanted = Math.min(HANDLE_SPREAD.most, Math.max(HANDLE_SPREAD.least, (count - 1) * HANDLE_STEP))
  const spread = count > 1 ? wanted : 0
  return Array.from({ length: count }, (_, at) => {
    const offset = 50 - spread / 2 + (count > 1 ? (spread / (count - 1)) * at : 0)
    return Math.round(offset * 100) / 100
  })
}

/** One for each child, in the order in which the children stand on the canvas. */
export function structureSourceHandles(edges: readonly MindmapStructureEdge[], positions: Positions) {
  const groups = groupBy(edges, ({ source }) => source)
  const yOf = (id: string) => positions.get(id)?.y ?? 0
  return new Map(
    [...groups].map(([parentId, group]) => {
      const offsets = handleOffsets(group.length)
      // Sorted from the top down, so the highest child gets the smallest offset; equal heights go
      // by id, and a child without a position counts as 0.
      const handles = group
        .toSorted((a, b) => yOf(a.target) - yOf(b.target) || a.target.localeCompare(b.target))
        .map(({ id, target }, at): StructureSourceHandle => ({
          id: parentSourceHandleId(target),
          edgeId: id,
          childId: target,
          offset: offsets[at]!,
        }))
      return [parentId, handles]
    }),
  )
}
