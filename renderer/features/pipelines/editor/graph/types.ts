import type { EdgeTypes, NodeTypes } from '@xyflow/react'
import { FlowingEdge, LoopEdge } from '../../../../ui/graph/FlowingEdge.tsx'
import { STEP_KINDS, stepKindStyle } from '../../catalogue/kinds.ts'
import type { GraphNode } from './elements.ts'
import { PipelineEndNode, PipelineStartNode } from './PinNodes.tsx'
import { PipelineStepNode } from './PipelineStepNode.tsx'

// Objects that are made anew at each drawing would make the canvas draw everything anew.
export const NODE_TYPES: NodeTypes = {
  ...Object.fromEntries(STEP_KINDS.map((kind) => [kind, PipelineStepNode])),
  /** Of a kind that only a newer cloud knows. */
  stepNode: PipelineStepNode,
  startNode: PipelineStartNode,
  endNode: PipelineEndNode,
}
export const EDGE_TYPES: EdgeTypes = { default: FlowingEdge, loopEdge: LoopEdge }

export const minimapColour = ({ data }: GraphNode) => ('step' in data ? stepKindStyle(data.step.type).color : '#6b7280')
