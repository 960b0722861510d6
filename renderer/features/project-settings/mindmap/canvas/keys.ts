import type { KeyboardEvent } from 'react'
import type { Point, Positions } from '../model/layout.ts'

const WAYS: Partial<Record<string, Point>> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
}
const STEP = 20

/** The nearest card in a direction; one that lies aside counts as further away. */
export function neighbourOf(id: string, way: Point, positions: Positions): string | undefined {
  const from = positions.get(id)
  if (!from) return undefined
  let best: { id: string; distance: number } | undefined
  for (const [other, { x, y }] of positions) {
    const along = (x - from.x) * way.x + (y - from.y) * way.y
    if (other === id || along <= 0) continue
    const aside = Math.abs((x - from.x) * way.y) + Math.abs((y - from.y) * way.x)
    const distance = along + 2 * aside
    if (!best || distance < best.distance) best = { id: other, distance }
  }
  return best?.id
}

interface Shown {
  positions: Positions
  /** The edge that was chosen last. */
  chosenEdge: { target: string } | null
  open(cardId: string): void
  goTo(cardId: string): void
  openMenu(cardId: string, at: Element): void
  /** Both are absent for those who may not change the map. */
  move: ((cardId: string, to: Point) => void) | undefined
  detach: ((cardId: string) => void) | undefined
}

/** On the canvas alone: no key pressed in the open card ever cuts an edge. */
export function onMapKey(event: KeyboardEvent<HTMLElement>, shown: Shown) {
  if (event.ctrlKey || event.metaKey || event.nativeEvent.isComposing) return
  const { positions, chosenEdge } = shown
  if (event.key === 'Delete' && chosenEdge && shown.detach) {
    event.preventDefault()
    return shown.detach(chosenEdge.target)
  }
  const card = (event.target as Element).closest<HTMLElement>('.react-flow__node')
  const id = card?.dataset['id']
  if (!card || !id) return
  const way = WAYS[event.key]
  const from = positions.get(id)
  if (way && event.altKey && from && shown.move) shown.move(id, { x: from.x + way.x * STEP, y: from.y + way.y * STEP })
  else if (way && !event.altKey) {
    const next = neighbourOf(id, way, positions)
    if (next) shown.goTo(next)
  } else if (event.key === 'Enter' || event.key === ' ') shown.open(id)
  else if (event.key === 'ContextMenu' || (event.key === 'F10' && event.shiftKey)) shown.openMenu(id, card)
  else return
  event.preventDefault()
}
