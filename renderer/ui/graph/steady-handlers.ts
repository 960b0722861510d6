import type { Edge, Node, ReactFlowProps } from '@xyflow/react'
import { useLayoutEffect, useRef, useState } from 'react'

/** What the canvas hands on to each of its nodes and edges. */
const OF_EACH = [
  'onEdgeClick',
  'onEdgeContextMenu',
  'onEdgeDoubleClick',
  'onEdgeMouseEnter',
  'onEdgeMouseLeave',
  'onEdgeMouseMove',
  'onNodeClick',
  'onNodeContextMenu',
  'onNodeDoubleClick',
  'onNodeMouseEnter',
  'onNodeMouseLeave',
  'onNodeMouseMove',
  'onReconnect',
  'onReconnectEnd',
  'onReconnectStart',
] as const satisfies (keyof ReactFlowProps)[]
type Handlers = Partial<Record<(typeof OF_EACH)[number], ((...event: never[]) => unknown) | undefined>>

/**
 * The same handlers as functions that stay the same and call the newest: for others, the canvas would draw hundreds of
 * nodes and edges anew.
 */
export function useSteadyHandlers<Drawn extends Node, Line extends Edge>(canvas: ReactFlowProps<Drawn, Line>) {
  const newest = useRef<Handlers>(canvas)
  useLayoutEffect(() => {
    newest.current = canvas
  })
  const [steady] = useState(() =>
    OF_EACH.map((name) => [name, (...event: never[]) => newest.current[name]?.(...event)] as const),
  )
  return Object.fromEntries(steady.filter(([name]) => canvas[name])) as Pick<typeof canvas, (typeof OF_EACH)[number]>
}
