import type { Edge, Node, NodeChange } from '@xyflow/react'
import { use, useState } from 'react'
import type { PipelineStep } from '../../../../api/pipeline-steps.ts'
import { useText, type Translate } from '../../../../core/i18n.ts'
import { drawnHeights } from '../../../../ui/graph/far.ts'
import { groupIncomingHandles, type IncomingHandles } from '../../../../ui/graph/IncomingHandleFan.tsx'
import { UNNAMED_KIND } from '../../../../ui/graph/unnamed-kind.ts'
import { PIPELINE_STEP_KIND_STYLES } from '../../catalogue/kinds.ts'
import { positionOf, type GraphAnalysis, type Position } from '../../model/analysis.ts'
import { edgeIdOf, indexOfNode, nodeIdOf } from '../../model/edge-ids.ts'
import { END_STEP_INDEX, linksOf, START_STEP_INDEX, type Link, type Steps } from '../../model/links.ts'
import { edgeLook } from './edge-look.ts'
import { linkName, startName, stepName } from './names.ts'
import { GraphContext } from './surroundings.ts'

/** How far a run has come with a step. */
export type StepMark = 'running' | 'completed' | 'failed' | 'waiting_input' | 'skipped'

export type StepNodeData = {
  step: PipelineStep
  index: number
  displayNumber: number | undefined
  incomingHandles: IncomingHandles
  /** What keeps the step from being published. */
  publishIssues: string
  testStatus: StepMark | undefined
  testSelected: boolean
}
export type StepElement = Node<StepNodeData, string>
export type EndElement = Node<{ incomingHandles: IncomingHandles }, 'startNode' | 'endNode'>
export type GraphNode = StepElement | EndElement
export type PipelineEdge = Edge<{ testFlowing?: boolean }>

/** What the graph shows besides its steps. */
export interface GraphState {
  displayNumbers: ReadonlyMap<number, number>
  analysis?: GraphAnalysis
  issues?: ReadonlyMap<number, string>
  /** Ids of nodes and edges. */
  chosen?: ReadonlySet<string>
  /** The one node that the Tab key reaches. */
  current?: string
  /** Where the person has put the end, and where it stood then. It goes back when the steps above it move. */
  ownEnd?: { at: Position; from: Position } | undefined
  isReadOnly?: boolean
  run?: { statuses: ReadonlyMap<number, StepMark>; selected: number | null; isFlowing: boolean }
}

const VISIBLE = { visibility: 'visible' } as const
const NOBODY: ReadonlySet<string> = new Set()

/** Start and end are as wide as their words: their place is the middle of their upper edge, on the axis of a step. */
const PIN = [0.5, 0] satisfies [number, number]
const AXIS = 130

/** Below the lowest step, so that it covers none. */
export function endPositionOf(steps: Steps): Position {
  const positions = steps.map(positionOf)
  const bottom = Math.max(...positions.map(({ y }) => y))
  const lowest = positions.find(({ y }) => y === bottom)
  return lowest ? { x: lowest.x + AXIS, y: lowest.y + 130 } : { x: 300 + AXIS, y: 280 }
}

function buildPipelineEdges(
  steps: Steps,
  { analysis, chosen = NOBODY, run, isReadOnly = false }: GraphState,
  t: Translate,
) {
  const wrong = new Set([
    ...(analysis?.cycleEdges ?? []).map(({ source, target }) => `${source} ${target}`),
    ...(analysis?.conditionSameChildErrors ?? []).map(({ stepIndex, target }) => `${stepIndex} ${target}`),
  ])
  const flows = ({ from, to }: Link) =>
    run?.isFlowing === true && run.statuses.get(from) === 'completed' && run.statuses.get(to) === 'running'
  return linksOf(steps).map((link): PipelineEdge => {
    const id = edgeIdOf(link)
    return {
      id,
      type: link.branch === 'loop' ? 'loopEdge' : 'default',
      source: nodeIdOf(link.from),
      sourceHandle: link.branch,
      target: nodeIdOf(link.to),
      selected: chosen.has(id),
      reconnectable: isReadOnly ? false : 'target',
      ariaLabel: linkName(steps, link, t),
      style: edgeLook(steps, link, wrong.has(`${link.from} ${link.to}`)),
      data: flows(link) ? { testFlowing: true } : {},
      domAttributes: { ...UNNAMED_KIND, tabIndex: -1 },
    }
  })
}

function elementsOf(steps: Steps, state: GraphState, nameOfStart: string, t: Translate) {
  const { displayNumbers, issues, chosen = NOBODY, current = '', ownEnd, isReadOnly = false, run } = state
  const positions = steps.map(positionOf)
  const [first] = positions
  const end = endPositionOf(steps)
  const startId = nodeIdOf(START_STEP_INDEX)
  const endId = nodeIdOf(END_STEP_INDEX)
  const start = first ? { x: first.x + AXIS, y: first.y - 100 } : { x: 300 + AXIS, y: -200 }
  // Steps are compared by their left edges: the start's stands a little to the right of the first one's.
  const xOf = (id: string) => positions[indexOfNode(id)]?.x ?? (first?.x ?? 300) + 40
  const { edges, handlesOf } = groupIncomingHandles(buildPipelineEdges(steps, state, t), xOf)
  const tabStop = current in steps ? current : startId

  const common = (id: string, ariaLabel: string, position: Position) => ({
    id,
    ariaLabel,
    position,
    selected: chosen.has(id),
    domAttributes: { ...UNNAMED_KIND, tabIndex: id === tabStop ? 0 : -1 },
    // The canvas hides what it hasn't measured yet; showing it later would cost more than drawing it.
    style: VISIBLE,
  })
  const nodes: GraphNode[] = steps.map((step, index) => {
    const id = nodeIdOf(index)
    const number = displayNumbers.get(index)
    return {
      ...common(id, stepName(step, number ?? index + 1, t), positions[index]!),
      // The canvas measures a step anew when its type changes. It must: other kinds have other ends.
      type: step.type in PIPELINE_STEP_KIND_STYLES ? step.type : 'stepNode',
      draggable: !isReadOnly,
      data: {
        step,
        index,
        displayNumber: number,
        incomingHandles: handlesOf(id),
        publishIssues: issues?.get(index) ?? '',
        testStatus: run?.statuses.get(index),
        testSelected: run?.selected === index,
      },
    }
  })
  nodes.unshift({
    ...common(startId, nameOfStart, start),
    type: 'startNode',
    origin: PIN,
    draggable: false,
    data: { incomingHandles: handlesOf(startId) },
  })
  nodes.push({
    ...common(endId, t('pipelines.editor.endNode'), isSame(ownEnd?.from, end) ? ownEnd!.at : end),
    type: 'endNode',
    origin: PIN,
    draggable: !isReadOnly,
    selectable: false,
    data: { incomingHandles: handlesOf(endId) },
  })
  return { nodes, edges }
}

/** Compares what is made above. Steps that nobody has edited are the same objects: that answers at once. */
function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return false
  const keys = Object.keys(one) as (keyof typeof one)[]
  return keys.length === Object.keys(other).length && keys.every((key) => isSame(one[key], other[key]))
}

/** Gives the elements of the last time back where nothing has changed: the canvas draws anew whatever is another object. */
function createKeeper<Element extends GraphNode | PipelineEdge>() {
  let kept = new Map<string, { made: Element; given: Element }>()
  return (elements: Element[], complete: (made: Element) => Element) => {
    const old = kept
    kept = new Map()
    return elements.map((made) => {
      const known = old.get(made.id)
      const entry = known && isSame(known.made, made) ? known : { made, given: complete(made) }
      kept.set(made.id, entry)
      return entry.given
    })
  }
}

/** Apart from the canvas: beside what changes while a step is dragged, the compiler would have all this done each time. */
export function useGraphElements(steps: Steps, state: GraphState) {
  const t = useText()
  const [keepNodes] = useState(() => createKeeper<GraphNode>())
  const [keepEdges] = useState(() => createKeeper<PipelineEdge>())
  const [sizes] = useState(() => new Map<string, { width: number; height: number }>())
  const made = elementsOf(steps, state, startName(use(GraphContext), t), t)
  /** A new object without the size that the canvas has measured would lose its links until it is measured again. */
  const withSize = (node: GraphNode): GraphNode => ({ ...node, measured: sizes.get(node.id) })
  const measure = (changes: Extract<NodeChange, { type: 'dimensions' }>[]) => {
    for (const { id, dimensions } of changes) {
      if (!dimensions) continue
      sizes.set(id, dimensions)
      const step = steps[indexOfNode(id)]
      if (step) drawnHeights.set(step, dimensions.height)
    }
  }
  return { nodes: keepNodes(made.nodes, withSize), edges: keepEdges(made.edges, (edge) => edge), withSize, measure }
}
