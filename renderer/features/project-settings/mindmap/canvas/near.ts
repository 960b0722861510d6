import { useViewportStore } from '@xyflow/react'
import type { MindmapCard } from '../../../../api/scopes.ts'
import type { MindmapStructureEdge } from '../model/edges.ts'
import type { Positions } from '../model/layout.ts'

/** So many cards the canvas can hold at once. */
export const FEW = 300

/** The part of the canvas around what is seen, in steps of half a window: it changes seldom while the view moves. */
export function useRegion(count: number) {
  const key = useViewportStore(({ transform: [x, y, zoom], width, height }) => {
    if (count <= FEW || !width) return ''
    const scale = 1.25 ** Math.floor(Math.log(zoom) / Math.log(1.25))
    const [wide, high] = [Math.round(width / scale), Math.round(height / scale)]
    return [Math.floor(-x / zoom / (wide / 2)), Math.floor(-y / zoom / (high / 2)), wide, high].join()
  })
  if (!key) return null
  const [column, row, wide, high] = key.split(',').map(Number) as [number, number, number, number]
  return {
    left: ((column - 1) * wide) / 2,
    right: ((column + 4) * wide) / 2,
    top: ((row - 1) * high) / 2,
    bottom: ((row + 4) * high) / 2,
  }
}
export type Region = ReturnType<typeof useRegion>

interface Map {
  cards: readonly MindmapCard[]
  positions: Positions
  edges: readonly MindmapStructureEdge[]
  /** Always there: the focused tree's first card, and the card that has the keyboard. */
  kept: readonly (string | null)[]
}

/** What the canvas gets of a large map: the cards in the region, and those at the other ends of their edges. */
export function cardsNear({ cards, positions, edges, kept }: Map, region: Region): readonly MindmapCard[] {
  if (!region) return cards
  const near = new Set(kept)
  for (const [id, { x, y }] of positions)
    if (x > region.left - 320 && x < region.right && y > region.top - 160 && y < region.bottom) near.add(id)
  const ends = edges.filter(({ source, target }) => near.has(source) || near.has(target))
  for (const { source, target } of ends) near.add(source).add(target)
  return cards.filter(({ id }) => near.has(id))
}
