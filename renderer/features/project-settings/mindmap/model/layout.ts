/*
 * Works out a place on the canvas for each card of a mindmap. With a known focused card it draws
 * that card's tree from left to right by depth, with the other roots in a rail at the left;
 * otherwise the roots stand in a grid and the remaining cards in an indented list below it. Both
 * ways fill one shared map of places, which also tells which cards are already done, so the order
 * of the steps matters: trees and roots first, leftovers last.
 */
import type { MindmapCard } from '../../../../api/scopes.ts'
import { byId, childrenByParent, rootsOf } from './forest.ts'

/** The top left corner of a card on the canvas. */
export interface Point {
  x: number
  y: number
}
export type Positions = ReadonlyMap<string, Point>

const MINDMAP_LAYOUT_ORIGIN = { x: 96, y: 88 }
const OVERVIEW_COLUMN_STEP = 360
const OVERVIEW_ROW_STEP = 168
const LIST_STEP = { x: 240, y: 74 }
const RAIL_ROW_STEP = 70
const FOCUS_TREE_ORIGIN = { x: 332, y: 104 }
const FOCUS_DEPTH_STEP = 390
const DEPTH_HEIGHTS = [132, 68, 48, 42]
const DEPTH_GAPS = [24, 18, 14, 12]
/** So few trees stand below one another. */
const ONE_COLUMN = 3

/**
 * Depths beyond the table take its last entry and negative ones its first: a card at depth 7 is 42
 * high.
 */
const ofDepth = (table: readonly number[], depth: number) => table[Math.min(Math.max(0, depth), table.length - 1)]!
const depthX = (depth: number) => FOCUS_TREE_ORIGIN.x + FOCUS_DEPTH_STEP * Math.max(0, depth)

function overview(cards: readonly MindmapCard[], roots: readonly MindmapCard[], places: Map<string, Point>) {
  const { x, y } = MINDMAP_LAYOUT_ORIGIN
  const columns = roots.length > ONE_COLUMN ? 2 : 1
  for (const [at, { id }] of roots.entries())
    places.set(id, {
      x: x + OVERVIEW_COLUMN_STEP * (at % columns),
      y: y + OVERVIEW_ROW_STEP * Math.floor(at / columns),
    })
  // Starts below the last row of trees, also a half filled one: five trees take three rows, so the
  // list begins at 88 + 3 * 168 = 592.
  let listY = y + OVERVIEW_ROW_STEP * Math.ceil(roots.length / columns)
  for (const { id, mindmap } of cards.filter((card) => !places.has(card.id))) {
    places.set(id, { x: x + LIST_STEP.x * Math.max(0, mindmap.depth), y: listY })
    listY += LIST_STEP.y
  }
}

function focus(
  cards: readonly MindmapCard[],
  roots: readonly MindmapCard[],
  first: MindmapCard,
  places: Map<string, Point>,
) {
  const children = childrenByParent(cards)
  /** Places a card in the middle of its children, and answers the height that they take and where it has its centre. */
  const place = ({ id, mindmap: { depth } }: MindmapCard, top: number): { height: number; centre: number } => {
    if (places.has(id)) return { height: 0, centre: top }
    const height = ofDepth(DEPTH_HEIGHTS, depth)
    const x = depthX(depth)
    // Set before the children are visited, so that a circle of parents meets a placed card and
    // stops.
    places.set(id, { x, y: Math.round(top) })
    const centres: number[] = []
    let cursor = top
    for (const child of children.get(id) ?? []) {
      const placed = place(child, cursor)
      if (!placed.height) continue
      centres.push(placed.centre)
      // The gap after the last child counts too, which keeps the next branch apart: two leaves at
      // depth 1 take 2 * (68 + 18) = 172.
      cursor += placed.height + ofDepth(DEPTH_GAPS, Math.max(1, child.mindmap.depth))
    }
    if (!centres.length) return { height, centre: top + height / 2 }
    const centre = (centres[0]! + centres.at(-1)!) / 2
    places.set(id, { x, y: Math.round(centre - height / 2) })
    return { height: Math.max(height, cursor - top), centre }
  }
  place(first, FOCUS_TREE_ORIGIN.y)

  let railY = MINDMAP_LAYOUT_ORIGIN.y
  for (const { id } of roots) {
    if (places.has(id)) continue
    places.set(id, { x: MINDMAP_LAYOUT_ORIGIN.x, y: railY })
    railY += RAIL_ROW_STEP
  }
  let restY = Math.max(railY + RAIL_ROW_STEP, FOCUS_TREE_ORIGIN.y)
  for (const { id, mindmap } of cards.filter((card) => !places.has(card.id))) {
    places.set(id, { x: depthX(mindmap.depth), y: restY })
    restY += ofDepth(DEPTH_HEIGHTS, mindmap.depth) + ofDepth(DEPTH_GAPS, mindmap.depth)
  }
}

/** Where each card stands until somebody moves it. */
export function layoutMindmap(cards: readonly MindmapCard[], focusedRootId: string | null): Positions {
  const known = byId(cards)
  const roots = rootsOf(cards, known)
  const places = new Map<string, Point>()
  const first = known.get(focusedRootId ?? '')
  if (first) focus(cards, roots, first, places)
  else overview(cards, roots, places)
  return places
}
