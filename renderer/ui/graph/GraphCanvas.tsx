import {
  Background,
  Controls,
  MiniMap,
  ReactFlow,
  useViewportStore,
  type Edge,
  type Node,
  type ReactFlowProps,
} from '@xyflow/react'
import { useState } from 'react'
import { CoursesContext, type Courses } from './courses.ts'
import { LEGIBLE, Pulses } from './Pulses.tsx'
import '@xyflow/react/dist/base.css'
import './graph.css'

const PRO = { hideAttribution: true }

interface Props<Drawn extends Node, Line extends Edge> extends ReactFlowProps<Drawn, Line> {
  /** The node's colour on the small map. Without it there is no map. */
  minimapColor?: ((node: Drawn) => string) | undefined
}

/** A canvas of nodes and flowing edges, inside a `ReactFlowProvider`. Objects given to it should stay the same objects. */
export function GraphCanvas<Drawn extends Node, Line extends Edge>(props: Props<Drawn, Line>) {
  const { minimapColor, className = '', fitViewOptions, children, ...canvas } = props
  const isFar = useViewportStore(({ transform }) => transform[2] < LEGIBLE)
  const [courses] = useState<Courses>(() => new Map())
  return (
    <CoursesContext value={courses}>
      <ReactFlow
        {...canvas}
        className={`quillon-graph ${isFar ? 'quillon-far' : ''} ${className}`}
        fitViewOptions={fitViewOptions}
        proOptions={PRO}
      >
        <Background color="rgb(255 255 255 / 0.06)" gap={20} size={1.5} />
        <Pulses />
        <Controls showInteractive={false} fitViewOptions={fitViewOptions} />
        {minimapColor && <MiniMap pannable zoomable nodeColor={minimapColor} />}
        {children}
      </ReactFlow>
    </CoursesContext>
  )
}
