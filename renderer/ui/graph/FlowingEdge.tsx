import { BaseEdge, EdgeLabelRenderer, getBezierPath, Position, type Edge, type EdgeProps } from '@xyflow/react'
import { Repeat } from 'lucide-react'
import { useEffect, useRef, type CSSProperties, type ReactNode } from 'react'
import { useCourse, type Beat } from './courses.ts'
import { pointAt } from './pulse-drawing.ts'

type FlowingData = {
  /** A run is passing from one end to the other. */
  testFlowing?: boolean
  edgeLabel?: ReactNode
}
type Props = EdgeProps<Edge<FlowingData & Record<string, unknown>>>

const FLOWING: Beat = { idle: 2.4, flowing: 1, hasPhase: true }
const LOOPING: Beat = { idle: 1.6, flowing: 0.7, hasPhase: false }

function courseOf(ends: Props): [path: string, x: number, y: number] {
  const { sourceX: x0, sourceY: y0, targetX: x1, targetY: y1, sourcePosition, targetPosition } = ends
  const leadsDown = sourcePosition === Position.Bottom && targetPosition === Position.Top
  if (!leadsDown || y1 > y0 - 100) {
    const [path, x, y] = getBezierPath(ends)
    return [path, x, y]
  }
  // What leads back up goes round the nodes, which would hide it.
  const curve = [x0, y0, x0 - 175, y0 + 90, x1 - 175, y1 - 90, x1, y1]
  return [`M${x0},${y0} C${curve.slice(2).join()}`, ...pointAt(curve, 0.5)]
}

function Line({ beat, color, ...edge }: Props & { beat: Beat; color: string }) {
  const { id, data, selected, markerEnd, interactionWidth, style = {} } = edge
  const [path, x, y] = courseOf(edge)
  const { stroke = color, strokeWidth = 2, filter: _, ...rest } = style
  const opacity = Number(style.opacity ?? 1)
  useCourse({ id, path, color: stroke, opacity, isFlowing: data?.testFlowing ?? false }, beat)
  // An edge led elsewhere by keyboard is another element, and takes the focus of the one that has gone.
  const group = useRef<SVGGElement>(null)
  useEffect(() => {
    if (selected && document.activeElement === document.body) group.current?.closest<SVGElement>('[tabindex]')?.focus()
  }, [selected])
  const drawn = { ...rest, '--xy-edge-stroke': stroke, '--xy-edge-stroke-width': strokeWidth } as CSSProperties
  return (
    <g ref={group}>
      <BaseEdge path={path} style={drawn} markerEnd={markerEnd} interactionWidth={interactionWidth} />
      {beat === LOOPING && (
        <g className="pointer-events-none" transform={`translate(${x} ${y})`}>
          <circle r="10" fill="rgb(12 17 28 / 0.85)" stroke={color} />
          <Repeat x="-5" y="-5" size={10} color={color} aria-hidden="true" />
        </g>
      )}
      {beat === FLOWING && data?.edgeLabel && (
        <EdgeLabelRenderer>
          <div
            className="pointer-events-none absolute"
            style={{ transform: `translate(-50%, -50%) translate(${x}px, ${y}px)` }}
          >
            {data.edgeLabel}
          </div>
        </EdgeLabelRenderer>
      )}
    </g>
  )
}

/** An edge along which light runs, in the colour of its style. Its canvas needs a `GraphCanvas`. */
export const FlowingEdge = (edge: Props) => <Line {...edge} beat={FLOWING} color="#94a3b8" />
/** The way back of a loop. */
export const LoopEdge = (edge: Props) => <Line {...edge} beat={LOOPING} color="#06b6d4" />
