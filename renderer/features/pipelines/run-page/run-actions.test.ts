/*
 * Checks which actions a person is offered for each state of a run, and how edges are restyled by
 * the ways it took. Action sets are flattened into lists of names, so one table row compares
 * content and order. No action is called, which is why a bare mock is enough for act.
 */
import { expect, it, vi } from 'vitest'
import type { PipelineRun } from '../../../api/pipeline-runs.ts'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import type { PipelineEdge } from '../editor/graph/elements.ts'
import { runActionsOf } from './run-actions.ts'
import { applyRunEdgeStates } from './run-edges.ts'

const steps: PipelineStep[] = [
  { type: 'approval_gate', label: 'Mine', approverIds: ['ada'] },
  { type: 'approval_gate', label: 'Hers', approverIds: ['lea'] },
]
const run = (fields: Partial<PipelineRun>) =>
  ({ id: 'r', isTestRun: false, currentStep: 0, stepResults: [], ...fields }) as PipelineRun
const ada = { userId: 'ada', canApprove: true, canRun: true }
/**
 * A gate that the person can decide appears by its label, one that can only be seen in brackets.
 * The other keys follow in the order in which runActionsOf adds them.
 */
const offered = (fields: Partial<PipelineRun>, person = ada) => {
  const { gates, ...others } = runActionsOf(run(fields), steps, person, vi.fn())
  return [...gates.map(({ label, decide }) => (decide ? label : `(${label})`)), ...Object.keys(others)]
}
/**
 * Makes both gates wait at once, although currentStep names only the first.
 */
const graph = { pendingApprovalIndices: [0, 1], activeSteps: [] } as unknown as PipelineRun['dagState']

// In the second row currentStep 5 lies beyond the two steps, so no gate is found and the decision
// is about the whole run.
it.each([
  [{ status: 'waiting_approval', dagState: graph }, ['Mine', '(Hers)', 'cancel']],
  [{ status: 'waiting_approval', currentStep: 5 }, ['decideRun', 'cancel']],
  [{ status: 'failed' }, ['retry']],
  [{ status: 'failed', isTestRun: true }, []],
  [{ status: 'waiting_input' }, ['cancel', 'resume']],
  [{ status: 'waiting_recovery' }, ['cancel', 'retryStep']],
  [{ status: 'test_running', isTestRun: true }, ['cancel']],
  [{ status: 'completed' }, []],
] satisfies [Partial<PipelineRun>, string[]][])('offers for %j just %j', (fields, actions) => {
  expect(offered(fields)).toEqual(actions)
})

it('offers nothing to who may only look', () => {
  // The id is that of the first gate's approver, so the brackets around Mine show that being
  // listed is not enough without the permission.
  const viewer = { userId: 'ada', canApprove: false, canRun: false }
  for (const status of ['failed', 'waiting_input', 'test_running'] as const)
    expect(offered({ status }, viewer)).toEqual([])
  expect(offered({ status: 'waiting_approval', dagState: graph }, viewer)).toEqual(['(Mine)', '(Hers)'])
})

it('draws a way as ruled out that is both taken and ruled out, and the same edge as the same object', () => {
  const edge: PipelineEdge = { id: 'e0-1', source: '0', target: '1', style: { stroke: 'red' } }
  // The keys are targets and the lists hold sources, so both entries name the edge from 0 to 1.
  const both = { satisfiedEdges: { 1: [0] }, cancelledEdges: { 1: [0] } } as never
  const [drawn] = applyRunEdgeStates([edge], both)
  expect(drawn!.style).toMatchObject({ stroke: 'red', opacity: 0.32 })
  // Compares identity, not content: a repeated call must return the cached object, and an edge
  // that is in neither list must come back untouched.
  expect(applyRunEdgeStates([edge], both)[0]).toBe(drawn)
  expect(applyRunEdgeStates([edge], { satisfiedEdges: {}, cancelledEdges: {} } as never)[0]).toBe(edge)
})
