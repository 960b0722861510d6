import { SelectionMode, useNodesInitialized, useReactFlow, useViewportStore, type OnNodesChange } from '@xyflow/react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useText } from '../../../core/i18n.ts'
import { GraphCanvas } from '../../../ui/graph/GraphCanvas.tsx'
import { usePipelineCanvasSettings } from '../../../ui/graph/usePipelineCanvasSettings.ts'
import { useRightClick } from '../../../ui/graph/useRightClick.ts'
import type { Position } from '../model/analysis.ts'
import { indexOfNode, nodeIdOf, parseBranchEdgeId } from '../model/edge-ids.ts'
import {
  canLink,
  canStart,
  connectPipelineSteps,
  moveSteps,
  reconnectPipelineEdge,
  removePipelineEdge,
} from '../model/edits.ts'
import { END_STEP_INDEX, START_STEP_INDEX, type Branch, type Origin, type Steps } from '../model/links.ts'
import type { Edit } from '../panels/host.ts'
import {
  endPositionOf,
  useGraphElements,
  type PipelineEdge,
  type GraphNode,
  type GraphState,
} from './graph/elements.ts'
import { EDGE_TYPES, minimapColour, NODE_TYPES } from './graph/types.ts'
import { onCanvasKey } from './keys.ts'

const INPUT = { panOnDrag: [1, 2], selectionOnDrag: true }
const FIT = { padding: '5%', minZoom: 0.26, maxZoom: 1.35 } as const
/** Until the first fit: many steps are then drawn once, and few are drawn quickly. */
const AFAR = { x: 0, y: 0, zoom: 0.26 }
const NOWHERE: ReadonlyMap<string, Position> = new Map()
const END = nodeIdOf(END_STEP_INDEX)
const originOf = (source: string, end?: string | null): Origin => ({ from: indexOfNode(source), branch: end as Branch })
const pointOf = (event: MouseEvent | TouchEvent): Position => {
  const { clientX: x, clientY: y } = 'clientX' in event ? event : event.changedTouches[0]!
  return { x, y }
}
/** A link may be dropped anywhere on a step: its end alone is hard to hit, and tiny from afar. */
const nodeAt = ({ x, y }: Position) =>
  document.elementFromPoint(x, y)?.closest<HTMLElement>('.react-flow__node')?.dataset['id']

export interface MenuPlace {
  /** On the page, and on the canvas. */
  point: Position
  at: Position
  /** Where a link was being drawn from. */
  origin: Origin | undefined
}

interface Props {
  steps: Steps
  state: GraphState
  canEdit: boolean
  edit: Edit<Steps>
  /** Ids of the steps whose panels are open. The panels lead: the canvas shows them, and asks for others. */
  chosen: readonly string[]
  /** Whenever this is another number, all steps stand elsewhere, and the view goes there. */
  rearrangements: number
  onChoose(ids: string[]): void
  onEnterPanel(): void
  onMenu(place: MenuPlace): void
  /** Somebody tried to begin the workflow with a step that can't be its first. */
  onRefusedStart(): void
}

const MARGIN = 24
/** How far something has to move to be seen whole. */
const wayIn = (from: number, to: number, room: number) =>
  from < 0 || to - from > room ? MARGIN - from : to > room ? room - MARGIN - to : 0

/** Brings a step into sight whose panel opens, also when that takes the room where the step was. */
function useReveal(id: string | undefined) {
  const { getInternalNode, getViewport, setViewport } = useReactFlow()
  const width = useViewportStore((view) => view.width)
  const height = useViewportStore((view) => view.height)
  const reveal = useEffectEvent(() => {
    const node = id === undefined ? undefined : getInternalNode(id)
    if (!node || !width) return
    const { x, y, zoom } = getViewport()
    const [left, top] = [node.internals.positionAbsolute.x * zoom + x, node.internals.positionAbsolute.y * zoom + y]
    const right = wayIn(left, left + (node.measured.width ?? 0) * zoom, width)
    const down = wayIn(top, top + (node.measured.height ?? 0) * zoom, height)
    if (right || down) void setViewport({ x: x + right, y: y + down, zoom }, { duration: 300 })
  })
  useEffect(() => reveal(), [id, width, height])
}

/** Brings all steps into sight after they went elsewhere, as soon as the canvas has measured those that are new. */
function useShowAll(rearrangements: number) {
  const { fitView } = useReactFlow()
  const isMeasured = useNodesInitialized()
  const shown = useRef(0)
  const show = useEffectEvent(() => {
    if (!isMeasured || rearrangements === shown.current) return
    shown.current = rearrangements
    void fitView(FIT)
  })
  useEffect(() => show(), [isMeasured, rearrangements])
}

export function Canvas({ steps, state, canEdit, edit, chosen, rearrangements, onChoose, ...ask }: Props) {
  const t = useText()
  const { screenToFlowPosition } = useReactFlow()
  const input = usePipelineCanvasSettings(INPUT)
  const [moving, setMoving] = useState(NOWHERE)
  const [boxed, setBoxed] = useState<ReadonlySet<string> | null>(null)
  const [chosenLink, setChosenLink] = useState<string>()
  const [current, setCurrent] = useState(nodeIdOf(START_STEP_INDEX))
  const [ownEnd, setOwnEnd] = useState<GraphState['ownEnd']>()
  /** The link that is being led elsewhere. */
  const [relinked, setRelinked] = useState<PipelineEdge>()
  useReveal(chosen.at(-1))
  useShowAll(rearrangements)

  const marked = boxed ?? new Set(chosenLink === undefined ? chosen : [chosenLink])
  const elements = useGraphElements(steps, { ...state, chosen: marked, current, ownEnd, isReadOnly: !canEdit })
  const { edges, withSize, measure } = elements
  // A link that was undone takes the focus along: the keyboard goes on at the step from which it led.
  const isLinkGone = chosenLink !== undefined && !edges.some(({ id }) => id === chosenLink)
  const leaveLink = useEffectEvent(() => {
    const source = nodeIdOf(parseBranchEdgeId(chosenLink!)!.from)
    // The canvas takes it away a moment later.
    return requestAnimationFrame(() => {
      if (document.activeElement === document.body)
        document.querySelector<HTMLElement>(`.react-flow__node[data-id="${CSS.escape(source)}"]`)?.focus()
    })
  })
  useEffect(() => {
    if (!isLinkGone) return
    const frame = leaveLink()
    return () => cancelAnimationFrame(frame)
  }, [isLinkGone])
  const nodes = elements.nodes.map((node) => {
    const position = moving.get(node.id)
    return position ? { ...withSize(node), position } : node
  })
  const choose = (ids: string[], linkId?: string) => {
    setChosenLink(linkId)
    onChoose(ids)
  }
  const onNodesChange: OnNodesChange<GraphNode> = (changes) => {
    measure(changes.getByType('dimensions'))
    // What the canvas takes for chosen counts only while a box is being drawn: nothing goes round in circles.
    for (const { id, selected } of changes.getByType('select'))
      setBoxed((old) => old && new Set(selected ? [...old, id] : [...old].filter((other) => other !== id)))

    const moves = changes.getByType('position')
    if (!moves.length) return
    const places = new Map(moves.flatMap(({ id, position }) => (position ? [[id, position] as const] : [])))
    const isDragged = moves.some(({ dragging }) => dragging)
    // At once: React would draw some moves only after the frame that they belong to.
    if (isDragged) return flushSync(() => setMoving(places))
    setMoving(NOWHERE)
    const end = places.get(END)
    if (end) setOwnEnd({ at: end, from: endPositionOf(steps) })
    // All that moved together is one act, and so are the steps of an arrow key that is held down.
    const act = moving.size ? '' : `move ${[...places.keys()].join()}`
    edit((newest) => moveSteps(newest, new Map([...places].map(([id, at]) => [indexOfNode(id), at]))), act)
  }
  /** Leads a link to the step on which it was dropped. Answers whether there was one. */
  const dropOn = (id: string | undefined, origin: Origin, lead: (target: number) => void) => {
    const index = id === undefined ? undefined : indexOfNode(id)
    const target = index === undefined ? undefined : steps[index]
    if (origin.branch === 'start' && target && !canStart(target)) ask.onRefusedStart()
    else if (index !== undefined && canLink(steps, origin, index)) lead(index)
    return index !== undefined
  }
  const openMenu = (point: Position, origin?: Origin) =>
    canEdit && ask.onMenu({ point, at: screenToFlowPosition(point), origin })
  const rightClick = useRightClick((point) => openMenu(point))

  return (
    <GraphCanvas
      aria-label={t('pipelines.editor.canvas')}
      help={t('pipelines.editor.canvasHelp')}
      nodes={nodes}
      edges={edges}
      nodeTypes={NODE_TYPES}
      edgeTypes={EDGE_TYPES}
      minimapColor={minimapColour}
      onNodesChange={onNodesChange}
      onNodeClick={({ shiftKey }, { id }) => {
        const others = shiftKey ? chosen.filter((other) => other !== id) : []
        if (id !== END) choose(shiftKey && chosen.includes(id) ? others : [...others, id])
      }}
      onEdgeClick={(_, { id }) => choose([], id)}
      onPaneClick={() => choose([])}
      onSelectionStart={() => setBoxed(new Set())}
      onSelectionEnd={() => {
        choose([...(boxed ?? [])])
        setBoxed(null)
      }}
      onFocus={({ target }) => target.matches('.react-flow__node') && setCurrent(target.dataset['id']!)}
      onKeyDown={(event) =>
        onCanvasKey(event, {
          canEdit,
          steps,
          edit,
          nodes,
          edges,
          chosen,
          chosenLink: isLinkGone ? undefined : chosenLink,
          choose,
          enterPanel: ask.onEnterPanel,
        })
      }
      {...rightClick}
      isValidConnection={({ source, sourceHandle, target }) =>
        canLink(steps, originOf(source, sourceHandle), indexOfNode(target))
      }
      onConnect={({ source, sourceHandle, target }) =>
        edit((newest) => connectPipelineSteps(newest, originOf(source, sourceHandle), indexOfNode(target)))
      }
      onConnectEnd={(event, { fromNode, fromHandle, toNode, isValid }) => {
        // The end of a link that is led elsewhere is told here too.
        if (relinked || !fromNode || isValid) return
        const origin = originOf(fromNode.id, fromHandle?.id)
        const point = pointOf(event)
        const connect = (target: number) => edit((newest) => connectPipelineSteps(newest, origin, target))
        if (!dropOn(toNode?.id ?? nodeAt(point), origin, connect)) openMenu(point, origin)
      }}
      connectionLineStyle={relinked?.style}
      onReconnectStart={(_, edge) => setRelinked(edge)}
      onReconnect={({ id }, { target }) =>
        edit((newest) => reconnectPipelineEdge(newest, parseBranchEdgeId(id)!, indexOfNode(target)))
      }
      onReconnectEnd={(event, { id }, _, { toNode, isValid }) => {
        setRelinked(undefined)
        if (isValid) return
        const link = parseBranchEdgeId(id)!
        const relink = (target: number) => edit((newest) => reconnectPipelineEdge(newest, link, target))
        if (!dropOn(toNode?.id ?? nodeAt(pointOf(event)), link, relink))
          edit((newest) => removePipelineEdge(newest, link))
      }}
      nodesConnectable={canEdit}
      deleteKeyCode={null}
      selectionKeyCode={null}
      multiSelectionKeyCode="Shift"
      {...input}
      selectionMode={SelectionMode.Partial}
      selectNodesOnDrag={false}
      nodeDragThreshold={5}
      minZoom={0.1}
      defaultViewport={AFAR}
      fitView
      fitViewOptions={FIT}
    />
  )
}
