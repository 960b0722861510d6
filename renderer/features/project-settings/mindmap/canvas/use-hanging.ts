import { useEffect, useRef, useState, type PointerEvent } from 'react'
import type { Store } from '../../../../core/store.ts'
import { parentSourceHandleId, type MindmapStructureEdge } from '../model/edges.ts'
import { followPointer, type MindmapDragLine } from './drag-line.ts'
import type { Highlight } from './highlight.ts'

interface Hanging {
  highlight: Store<Highlight>
  edges: readonly MindmapStructureEdge[]
  isBusy: boolean
  onStart(): void
  /** Hangs the card under another one, or makes it a tree of its own. */
  onDrop(cardId: string, parentId: string | null): void
}

/** Drags a card by its own end of the edge to its parent: onto another card, or away from all. */
export function useHanging(hanging: Hanging) {
  const [line, setLine] = useState<MindmapDragLine | null>(null)
  const end = useRef<() => void>(undefined)
  useEffect(() => () => end.current?.(), [])
  // The map may change while the card is on its way.
  const latest = useRef(hanging)
  useEffect(() => {
    latest.current = hanging
  })

  const start = (edgeId: string | null, cardId: string, event: PointerEvent) => {
    // The canvas would move the card, or itself.
    event.stopPropagation()
    const { highlight, edges, isBusy, onStart } = latest.current
    const edge = edges.find(({ id }) => id === edgeId)
    if (isBusy || !event.isPrimary || (event.pointerType === 'mouse' && event.button !== 0)) return
    end.current?.()
    // A tree hangs nowhere yet: its end leads nothing, and opens nothing either.
    if (!edge) return void (end.current = followPointer(event, { parentEnd: null, onLine() {}, onDrop() {} }))
    onStart()
    const { id, source, target } = edge
    highlight.set((now) => ({ ...now, edge: { id, source, target, isDragged: true } }))
    const handle = CSS.escape(parentSourceHandleId(cardId))
    end.current = followPointer(event, {
      parentEnd: event.currentTarget.closest('.react-flow')?.querySelector(`[data-handleid="${handle}"]`),
      onLine(next) {
        setLine(next)
        if (!next) highlight.set((now) => ({ ...now, edge: null }))
      },
      onDrop(parentId) {
        if (parentId !== cardId) latest.current.onDrop(cardId, parentId)
      },
    })
  }
  return { line, start }
}
