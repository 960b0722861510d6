/*
 * Checks the graph's elements through the real hook and the real analysis: which objects survive a
 * change, how links look, and in what order they arrive. draw builds the steps and state, and show
 * renders the hook with them as props, so that a test can rerender with changed steps and compare
 * by identity.
 */
import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import type { PipelineStep } from '../../../../api/pipeline-steps.ts'
import { i18nReady, loadTexts } from '../../../../core/i18n.ts'
import { analyzePipelineGraph, computeStepDisplayNumbers } from '../../model/analysis.ts'
import type { Steps } from '../../model/links.ts'
import { endPositionOf, useGraphElements, type GraphState } from './elements.ts'

// The names of nodes and edges are translated, so the texts must be there before any test renders.
await i18nReady
await loadTexts('pipelines')

const draw = (steps: Steps, more: Partial<GraphState> = {}) => ({
  steps,
  state: { displayNumbers: computeStepDisplayNumbers(steps), analysis: analyzePipelineGraph(steps), ...more },
})
const show = (first: ReturnType<typeof draw>) =>
  renderHook(({ steps, state }) => useGraphElements(steps, state), { initialProps: first })

test('a letter in one step leaves everything else the same object, and its size with it', () => {
  const steps: PipelineStep[] = [0, 1, 2].map((at) => ({ type: 'action', label: `Step ${at}`, nextSteps: [at + 1] }))
  const { result, rerender } = show(draw(steps))
  const before = result.current
  // Records a size without rendering. The next render puts it on the new object made for the
  // renamed step.
  before.measure([{ type: 'dimensions', id: '1', dimensions: { width: 260, height: 80 } }])
  rerender(draw(steps.map((step, at) => (at === 1 ? { ...step, label: 'Renamed' } : step))))
  const { nodes, edges } = result.current
  // The start comes first among the nodes, so step 1 is nodes[2]. Only this one node may be
  // another object.
  expect(nodes.filter((node, at) => node !== before.nodes[at]).map(({ id }) => id)).toEqual(['1'])
  expect(nodes[2]).toMatchObject({ measured: { width: 260, height: 80 } })
  // The links at its ends say its name.
  expect(edges.filter((edge, at) => edge !== before.edges[at]).map(({ id }) => id)).toEqual(['e0-1', 'e1-2'])
})

test('a graph shows what is wrong, where a run passes, and which steps learn nothing of those before', () => {
  // Steps 1 and 2 lead to each other, which makes a cycle, and -1 leads to the end.
  const steps: PipelineStep[] = [
    { type: 'action', nextSteps: [1] },
    { type: 'agent_execution', nextSteps: [2] },
    { type: 'notification', nextSteps: [1, -1] },
  ]
  // A link flows only from a completed step to a running one: 0 to 1 does, 1 to 2 doesn't.
  const run = { statuses: new Map([[0, 'completed'] as const, [1, 'running'] as const]), selected: 1, isFlowing: true }
  const { edges, nodes } = show(draw(steps, { run })).result.current
  const edge = (id: string) => edges.find((one) => one.id === id)
  expect(edge('e0-1')).toMatchObject({ style: { strokeDasharray: '6 4' }, data: { testFlowing: true } })
  expect(edge('e1-2')).toMatchObject({ style: { stroke: '#f97316' }, data: {} })
  expect(edge('e-2-end')).toMatchObject({ style: { strokeWidth: 1.5 } })
  expect(nodes[2]!.data).toMatchObject({ testStatus: 'running', testSelected: true })
})

test('the end stands below every step', () => {
  const at = (x: number, y: number): PipelineStep => ({ type: 'action', position: { x, y } })
  // The lowest step stands at x 50, y 400, and 130 is added to each.
  expect(endPositionOf([at(0, 0), at(50, 400), at(90, 100)])).toEqual({ x: 180, y: 530 })
})

test('links end at a step in the order of where they come from, the start among them', () => {
  const at = (x: number, more: object): PipelineStep => ({ type: 'action', position: { x, y: 0 }, ...more })
  // The start is compared at the first step's x plus 40. The sources therefore sort as 0, 40 and
  // 60, which puts the start between the two steps.
  const steps = [at(0, { nextSteps: [2] }), at(60, { nextSteps: [2] }), at(0, { _isStartTarget: true })]
  const { nodes } = show(draw(steps)).result.current
  expect(nodes[3]!.data.incomingHandles.map(({ edgeId }) => edgeId)).toEqual(['e0-2', 'e-start-2', 'e1-2'])
})
