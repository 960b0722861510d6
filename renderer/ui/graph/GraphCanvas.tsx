import {
  Background,
  Controls,
  getViewportForBounds,
  MiniMap,
  ReactFlow,
  useNodesInitialized,
  useOptionsStore,
  useReactFlow,
  useViewportStore,
  type Edge,
  type FitViewOptions,
  type Node,
  type ReactFlowProps,
} from '@xyflow/react'
import { useDeferredValue, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useText } from '../../core/i18n.ts'
import { CoursesContext, type Courses } from './courses.ts'
import { FarContext } from './far.ts'
import { LEGIBLE, Pulses } from './Pulses.tsx'
import { useSteadyHandlers } from './steady-handlers.ts'
import '@xyflow/react/dist/base.css'
import './graph.css'

const PRO = { hideAttribution: true }
/** A smaller canvas has no room for a map of itself. */
const MAP_ROOM = { width: 840, height: 360 }

function useAriaTexts(help: string) {
  const t = useText()
  return {
    'node.a11yDescription.default': help,
    'node.a11yDescription.keyboardDisabled': help,
    'node.a11yDescription.ariaLiveMessage': ({ x, y }: { x: number; y: number }) => t('graph.moved', { x, y }),
    'edge.a11yDescription.default': help,
    'controls.ariaLabel': t('graph.controls'),
    'controls.zoomIn.ariaLabel': t('graph.zoomIn'),
    'controls.zoomOut.ariaLabel': t('graph.zoomOut'),
    'controls.fitView.ariaLabel': t('graph.fitView'),
    'minimap.ariaLabel': t('graph.minimap'),
    'handle.ariaLabel': t('graph.edgeEnd'),
  }
}

/** Whether the view has been fitted to the nodes once: until then they stand anywhere. */
function useIsFitted() {
  const isMeasured = useNodesInitialized()
  // The canvas fits its view as soon as it has measured the nodes, but takes them for measured only once it gets them
  // anew: on a page where nothing happens, that may be never.
  const isQueued = useOptionsStore(({ fitViewQueued }) => fitViewQueued)
  const [wasQueued, setWasQueued] = useState(false)
  const [isFitted, setFitted] = useState(false)
  if (isQueued && !wasQueued) setWasQueued(true)
  if (!isFitted && (isMeasured || (wasQueued && !isQueued))) setFitted(true)
  return isFitted
}

/** Whether nodes spread so far that most of the window, at best what a canvas has, can't show them all legibly. */
function spreadsFar(nodes: readonly Node[] = []) {
  const lengthOf = (axis: 'x' | 'y') => {
    const places = nodes.map(({ position }) => position[axis])
    return Math.max(...places) - Math.min(...places)
  }
  return Math.max(lengthOf('x') / innerWidth, lengthOf('y') / innerHeight) * LEGIBLE > 0.8
}

type Fit = Pick<ReactFlowProps, 'fitView' | 'minZoom' | 'maxZoom'> & {
  fitViewOptions?: Pick<FitViewOptions, 'padding' | 'minZoom' | 'maxZoom'> | undefined
}

/**
 * A view that shows everything goes on doing so when the canvas gets another size, as beside a docked chat. Where
 * somebody has moved it, or has opened a node, it stays.
 */
function useRefit({ fitView, fitViewOptions = {}, minZoom = 0.5, maxZoom = 2 }: Fit) {
  const { getNodes, getNodesBounds, getViewport, setViewport } = useReactFlow()
  const width = useViewportStore((view) => view.width)
  const height = useViewportStore((view) => view.height)
  const last = useRef({ width, height })
  const refit = useEffectEvent(() => {
    const before = last.current
    last.current = { width, height }
    const nodes = getNodes()
    if (!fitView || !before.width || !width || nodes.some(({ selected }) => selected)) return
    const bounds = getNodesBounds(nodes)
    const { padding = 0.1, minZoom: least = minZoom, maxZoom: most = maxZoom } = fitViewOptions
    const wholeIn = (room: typeof before) => getViewportForBounds(bounds, room.width, room.height, least, most, padding)
    const [now, whole] = [getViewport(), wholeIn(before)]
    const isWhole = Math.hypot(now.x - whole.x, now.y - whole.y) < 2 && Math.abs(now.zoom - whole.zoom) < 0.01
    if (isWhole) void setViewport(wholeIn({ width, height }))
  })
  useEffect(() => refit(), [width, height])
}

interface Props<Drawn extends Node, Line extends Edge> extends ReactFlowProps<Drawn, Line> {
  /** What the keys do, for who hears the page. */
  help?: string
  /** The node's colour on the small map. Without it there is no map. */
  minimapColor?: ((node: Drawn) => string) | undefined
  /** Nothing on it moves by itself: what it shows is over. */
  isStill?: boolean
}

/** A canvas of nodes and flowing edges, inside a `ReactFlowProvider`. Objects given to it should stay the same objects. */
export function GraphCanvas<Drawn extends Node, Line extends Edge>(props: Props<Drawn, Line>) {
  const { minimapColor, isStill = false, help = '', className = '', fitViewOptions, children, ...canvas } = props
  const isSmall = useViewportStore(({ transform }) => transform[2] < LEGIBLE)
  const hasMap = useViewportStore(({ width, height }) => width >= MAP_ROOM.width && height >= MAP_ROOM.height)
  const isFitted = useIsFitted() || !canvas.fitView
  // Nodes that are styled from near first, to be measured, would all be styled twice.
  const isFar = isFitted ? isSmall : spreadsFar(canvas.nodes)
  // The nodes follow a little later: drawing all of them anew must not hold up who zooms.
  const areNodesFar = useDeferredValue(isFar)
  const [courses] = useState<Courses>(() => new Map())
  const ariaTexts = useAriaTexts(help)
  const handlers = useSteadyHandlers(canvas)
  const { getZoom } = useReactFlow()
  useRefit(props)
  return (
    <CoursesContext value={courses}>
      <FarContext value={areNodesFar}>
        <ReactFlow
          {...canvas}
          {...handlers}
          // Nodes that leave the keys to their canvas aren't described by themselves.
          aria-description={canvas.disableKeyboardA11y ? help : undefined}
          connectionRadius={isFar ? 60 : 20}
          onNodeMouseEnter={(event) =>
            // How large its ends are drawn, to be taken from there.
            (event.currentTarget as HTMLElement).style.setProperty('--away', `${1 / getZoom()}`)
          }
          className={`quillon-graph ${isFar ? 'quillon-far' : ''} ${isFitted ? '' : 'quillon-unfitted'} ${className}`}
          fitViewOptions={fitViewOptions}
          ariaLabelConfig={ariaTexts}
          proOptions={PRO}
        >
          <Background color="rgb(255 255 255 / 0.06)" gap={20} size={1.5} />
          {!isStill && <Pulses />}
          <Controls showInteractive={false} fitViewOptions={fitViewOptions} />
          {minimapColor && hasMap && <MiniMap pannable zoomable nodeColor={minimapColor} />}
          {children}
        </ReactFlow>
      </FarContext>
    </CoursesContext>
  )
}
