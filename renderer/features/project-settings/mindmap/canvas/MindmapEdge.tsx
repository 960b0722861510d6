import { BaseEdge, getBezierPath, type EdgeProps } from '@xyflow/react'
import type { CSSProperties } from 'react'
import { FlowingEdge } from '../../../../ui/graph/FlowingEdge.tsx'
import type { MapEdge } from './elements.ts'
import { useHighlight } from './highlight.ts'
import { ACTIVE_EDGE_COLOR } from './looks.ts'

/** Both ends of a relation are at the right of their cards: it goes round the tree, not through it. */
function relationPath({ sourceX, sourceY, targetX, targetY, data }: EdgeProps<MapEdge>) {
  const endX = targetX + (data?.targetWidth ?? 0)
  const reach = Math.max(sourceX, endX) + 40 + Math.min(120, Math.abs(targetY - sourceY) * 0.2)
  return `M${sourceX},${sourceY} C${reach},${sourceY} ${reach},${targetY} ${endX},${targetY}`
}

/** An edge of the map stands still; light runs only along the way to the card that is open or pointed at. */
export function MindmapEdge(edge: EdgeProps<MapEdge>) {
  const { id, source, target, data, style, interactionWidth, markerEnd } = edge
  const isStructure = data?.kind === 'structure'
  const state = useHighlight(({ path, edge: chosen }) => {
    if (isStructure && chosen?.id === id) return chosen.isDragged ? 'dragged' : 'chosen'
    return isStructure && path.has(source) && path.has(target) ? 'path' : 'still'
  })
  if (state === 'path')
    return <FlowingEdge {...(edge as object as Parameters<typeof FlowingEdge>[0])} style={{ ...style, opacity: 1 }} />
  const path = data?.kind === 'relation' ? relationPath(edge) : getBezierPath(edge)[0]
  const look: CSSProperties = {
    ...style,
    ...(state === 'chosen' && { stroke: ACTIVE_EDGE_COLOR, strokeWidth: 3.6, opacity: 1 }),
    ...(state === 'dragged' && { opacity: 0 }),
  }
  return <BaseEdge path={path} style={look} markerEnd={markerEnd} interactionWidth={interactionWidth} />
}
