/*
 * Draws the steps of a run as a read-only graph with their progress. Steps and test state become
 * nodes and edges, the edges are then restyled by the ways that the run took, and clicks and keys
 * go back out through onSelectStep. The selection belongs to the caller; only the keyboard
 * position is kept here. The inner component must sit inside ReactFlowProvider, because centring a
 * step uses useReactFlow.
 */
import { ReactFlowProvider, useReactFlow, type OnNodesChange } from '@xyflow/react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { DagState } from '../../../api/pipeline-runs.ts'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { useText } from '../../../core/i18n.ts'
import { GraphCanvas } from '../../../ui/graph/GraphCanvas.tsx'
import { usePipelineCanvasSettings } from '../../../ui/graph/usePipelineCanvasSettings.ts'
import { stepKindStyle } from '../catalogue/kinds.ts'
import { useGraphElements, type GraphNode } from '../editor/graph/elements.ts'
import { GraphContext } from '../editor/graph/surroundings.ts'
import { EDGE_TYPES, NODE_TYPES } from '../editor/graph/types.ts'
import { onCanvasKey } from '../editor/keys.ts'
import { useEditorPeople } from '../editor/surroundings.ts'
import { computeStepDisplayNumbers, positionOf } from '../model/analysis.ts'
import { indexOfNode, nodeIdOf } from '../model/edge-ids.ts'
import { START_STEP_INDEX } from '../model/links.ts'
import { shownStatuses, type PipelineStepStatus, type PipelineTestState } from '../test-run/state.ts'
import { applyRunEdgeStates } from './run-edges.ts'

const INPUT = { panOnDrag: true, selectionOnDrag: false }
/** The controls at the left edge cover no step. */
const FIT = { padding: { x: '56px', y: '8%' }, maxZoom: 1 } as const
const COLOURS: Record<PipelineStepStatus, string> = {
  completed: '#22c55e',
  failed: '#ef4444',
  running: '#3b82f6',
  waiting_input: '#f59e0b',
  skipped: '#6b7280',
}
const PINS: Partial<Record<string, string>> = { startNode: '#22c55e', endNode: '#94a3b8' }

/**
 * A node whose data holds no step is coloured by its type, or grey if the type is not listed. A
 * step has the colour of its status once there is one, so a failed step is #ef4444, and before
 * that the colour of its kind.
 */
function minimapColour({ type, data }: GraphNode): string {
  if (!('step' in data)) return PINS[type ?? ''] ?? '#6b7280'
  return data.testStatus ? COLOURS[data.testStatus] : stepKindStyle(data.step.type).color
}

interface Props {
  steps: readonly PipelineStep[]
  state: PipelineTestState
  dagState: DagState | undefined
  /** Some step is at work. While a run waits for somebody, perhaps for days, nothing moves. */
  isMoving: boolean
  onSelectStep(index: number | null): void
}

/** Leads to a step that was chosen anywhere. The first one may be in sight already. */
function useCentred({ steps, state: { selectedStepIndex: selected } }: Props) {
  const { setCenter } = useReactFlow()
  // Starts at the selection of the first render, so that a step chosen before the graph opened
  // does not move the view.
  const last = useRef(selected)
  // As an effect event it reads the latest steps, while the effect below depends on the selection
  // alone.
  const show = useEffectEvent((index: number) => {
    const step = steps[index]
    if (!step) return
    const { x, y } = positionOf(step, index)
    // Aims to the right of and below the step's own position: a step at (300, 120) puts (400, 160)
    // in the middle of the view.
    void setCenter(x + 100, y + 40, { zoom: 1, duration: 300 })
  })
  // Clearing the selection moves nothing but is remembered. Choosing step 2, then nothing, then
  // step 2 again therefore centres it the second time too.
  useEffect(() => {
    if (selected !== null && selected !== last.current) show(selected)
    last.current = selected
  }, [selected])
}

function Graph(props: Props) {
  const { steps, state, dagState, isMoving, onSelectStep } = props
  const t = useText()
  const input = usePipelineCanvasSettings(INPUT)
  // The node that has the keyboard focus, which is not the same as the selected step: focus can
  // move through the graph without selecting anything.
  const [current, setCurrent] = useState(nodeIdOf(START_STEP_INDEX))
  useCentred(props)
  const { selectedStepIndex: selected } = state
  const { nodes, edges, measure } = useGraphElements(steps, {
    displayNumbers: computeStepDisplayNumbers(steps),
    current,
    isReadOnly: true,
    run: { statuses: shownStatuses(state), selected, isFlowing: false },
  })
  // Has to follow useGraphElements, since it restyles finished edges. The keyboard handler below
  // gets this same list.
  const taken = applyRunEdgeStates(edges, dagState)
  // A missing id becomes -1, which is no index of the array and is ignored, as is a node that
  // stands for no step. Choosing the selected step again clears it: with 2 selected, a click on 2
  // sends null.
  const choose = (id: string | undefined) => {
    const index = id === undefined ? -1 : indexOfNode(id)
    if (index in steps) onSelectStep(index === selected ? null : index)
  }
  // Only measured sizes are passed on. Other changes that the canvas reports, such as moves or
  // selections, are dropped, as the nodes come from the run alone.
  const onNodesChange: OnNodesChange<GraphNode> = (changes) => measure(changes.getByType('dimensions'))
  return (
    <GraphCanvas
      aria-label={t('pipelines.runPage.graph')}
      help={t('pipelines.runPage.graphHelp')}
      nodes={nodes}
      edges={taken}
      nodeTypes={NODE_TYPES}
      edgeTypes={EDGE_TYPES}
      minimapColor={minimapColour}
      isStill={!isMoving}
      onNodesChange={onNodesChange}
      onNodeClick={(_, { id }) => choose(id)}
      onFocus={({ target }) => target.matches('.react-flow__node') && setCurrent(target.dataset['id']!)}
      onKeyDown={(event) =>
        onCanvasKey(event, {
          steps,
          nodes,
          edges: taken,
          canEdit: false,
          edit() {},
          chosen: selected === null ? [] : [nodeIdOf(selected)],
          chosenLink: undefined,
          // An empty choice clears the selection directly, because choose ignores a missing id.
          choose: ([id]) => (id === undefined ? onSelectStep(null) : choose(id)),
          enterPanel: () => onSelectStep(null),
        })
      }
      nodesDraggable={false}
      nodesConnectable={false}
      elementsSelectable={false}
      edgesReconnectable={false}
      deleteKeyCode={null}
      selectionKeyCode={null}
      {...input}
      minZoom={0.3}
      maxZoom={1.5}
      fitView
      fitViewOptions={FIT}
    />
  )
}

/** The steps of a run as they were when it began, with how far it has come. Nothing in it can be changed. */
export function RunGraph(props: Props) {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const people = useEditorPeople(orgSlug, wsSlug)
  // Stands after the hooks, which React needs to run in the same order on each render.
  if (!props.steps.length) return null
  return (
    <GraphContext value={{ ...people, hasSharedInstructions: false }}>
      <ReactFlowProvider>
        <Graph {...props} />
      </ReactFlowProvider>
    </GraphContext>
  )
}
