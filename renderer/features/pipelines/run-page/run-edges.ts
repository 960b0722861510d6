import type { DagState } from '../../../api/pipeline-runs.ts'
import type { PipelineEdge } from '../editor/graph/elements.ts'

type Way = 'taken' | 'ruledOut'
const STYLES: Record<Way, object> = {
  taken: { opacity: 1 },
  ruledOut: { opacity: 0.32, strokeDasharray: '5 5' },
}

/** The canvas draws anew whatever is another object: each edge has one a state. */
const drawn = new WeakMap<PipelineEdge, Partial<Record<Way, PipelineEdge>>>()

function asTaken(edge: PipelineEdge, way: Way): PipelineEdge {
  const known = drawn.get(edge) ?? {}
  drawn.set(edge, known)
  return (known[way] ??= { ...edge, style: { ...edge.style, ...STYLES[way] } })
}

const names = (edges: Record<string, number[]> | undefined, { source, target }: PipelineEdge) =>
  edges !== undefined && Object.hasOwn(edges, target) && Boolean(edges[target]?.some((from) => String(from) === source))

/** Which ways a run took through its steps, and which it ruled out. */
export function applyRunEdgeStates(edges: PipelineEdge[], dagState: DagState | undefined): PipelineEdge[] {
  if (!dagState) return edges
  return edges.map((edge) => {
    if (names(dagState.cancelledEdges, edge)) return asTaken(edge, 'ruledOut')
    return names(dagState.satisfiedEdges, edge) ? asTaken(edge, 'taken') : edge
  })
}
