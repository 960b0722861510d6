import { Handle, Position, useUpdateNodeInternals, type Edge } from '@xyflow/react'
import { useEffect, useEffectEvent, useRef, useState, type MouseEvent } from 'react'

/** Where one edge ends at a node. */
export interface IncomingHandle {
  edgeId: string
  color: string
}
export type IncomingHandles = readonly IncomingHandle[]
const NONE: IncomingHandles = []

/**
 * Gives every edge an end of its own, in the order of where the edges come from, so that they don't cross. Ends are named
 * by their place: one with a new name isn't drawn until the canvas has measured it.
 */
export function groupIncomingHandles<Drawn extends Edge>(edges: readonly Drawn[], xOf: (nodeId: string) => number) {
  const byNode = new Map<string, IncomingHandle[]>()
  const placed = edges
    .toSorted((one, other) => xOf(one.source) - xOf(other.source))
    .map((edge) => {
      const handles = byNode.get(edge.target) ?? []
      byNode.set(edge.target, [...handles, { edgeId: edge.id, color: edge.style?.stroke ?? '#94a3b8' }])
      return { ...edge, targetHandle: `${handles.length}` }
    })
  return { edges: placed, handlesOf: (nodeId: string) => byNode.get(nodeId) ?? NONE }
}

const TARGET = { type: 'target', position: Position.Top, isConnectableStart: false } as const

/** In percent of the node's width, around its middle. */
export function fanHandlePositions(count: number, isFanned: boolean): number[] {
  const spread = isFanned ? Math.min(46, 16 * (count - 1)) : 0
  return Array.from({ length: count }, (_, place) => 50 + spread * (place / Math.max(1, count - 1) - 0.5))
}

/**
 * The canvas has an anchor for dragging an edge's end, but below the nodes, where nobody can take it. Answers whether the
 * end has been taken.
 */
function startEdgeReconnect(edgeId: string, event: MouseEvent): boolean {
  if (event.button !== 0) return false
  event.stopPropagation()
  const canvas = event.currentTarget.closest('.react-flow')
  const anchor = canvas?.querySelector(`[data-id="${CSS.escape(edgeId)}"] .react-flow__edgeupdater-target`)
  const { clientX, clientY } = event
  anchor?.dispatchEvent(new window.MouseEvent('mousedown', { bubbles: true, view: window, clientX, clientY }))
  return Boolean(anchor)
}

/** Whether the pointer is on a node: its ends are spread out then. */
export function useFanned() {
  const [isFanned, setIsFanned] = useState(false)
  const pointer = { onPointerEnter: () => setIsFanned(true), onPointerLeave: () => setIsFanned(false) }
  return { isFanned, pointer }
}

interface Props {
  nodeId: string
  handles: IncomingHandles
  isFanned: boolean
}

/** For as long as the ends of a node take to their places, with a little more. */
const MOVING_MS = 350

/** Edges end in one point of a node; pointed at, it spreads them out so that each can be taken and led elsewhere. */
export function IncomingHandleFan({ nodeId, handles, ...props }: Props) {
  const updateInternals = useUpdateNodeInternals()
  const measure = useEffectEvent(() => updateInternals(nodeId))
  /** The edge that is being led elsewhere: the pointer has left the node, and may come back to another of its ends. */
  const [taken, setTaken] = useState<string>()
  const isFanned = props.isFanned || taken !== undefined
  const places = fanHandlePositions(Math.max(1, handles.length), isFanned)
  // The canvas measures a new node by itself, but nobody tells it that a node's ends have moved.
  const ends = places.join()
  const measured = useRef(ends)
  useEffect(() => {
    if (measured.current === ends) return
    measured.current = ends
    const until = performance.now() + MOVING_MS
    let frame = 0
    const follow = () => {
      measure()
      if (performance.now() < until) frame = requestAnimationFrame(follow)
    }
    follow()
    return () => cancelAnimationFrame(frame)
  }, [ends])
  return places.map((left, place) => {
    const end = handles[place]
    const take = (event: MouseEvent) => {
      if (!end || !startEdgeReconnect(end.edgeId, event)) return
      setTaken(end.edgeId)
      window.addEventListener('mouseup', () => setTaken(undefined), { once: true, capture: true })
    }
    return (
      <Handle
        key={place}
        id={`${place}`}
        {...TARGET}
        style={{
          left: `${left}%`,
          borderColor: end?.color,
          ...(end && end.edgeId === taken && { boxShadow: `0 0 8px ${end.color}` }),
        }}
        onMouseDown={take}
      >
        {isFanned && <span className="pointer-events-auto absolute -inset-2" />}
      </Handle>
    )
  })
}
