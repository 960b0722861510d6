/*
 * Pins down how a workflow behaves as a graph, from reading raw data through editing and checking
 * to automatic layout. Steps are named by their index in the array, so a link is a source, a
 * branch and a target index, with -1 for the end and START_STEP_INDEX for the start. The cases
 * feed small step lists to the model functions and compare whole results, since an edit that adds
 * or deletes a step must also keep the indices held by the others right.
 */
import { describe, expect, test } from 'vitest'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { analyzePipelineGraph, computeStepDisplayNumbers } from './analysis.ts'
import { edgeIdOf, parseBranchEdgeId } from './edge-ids.ts'
import {
  addPipelineStep,
  canLink,
  connectPipelineSteps,
  deletePipelineSteps,
  reconnectPipelineEdge,
  removePipelineEdge,
} from './edits.ts'
import { autoLayoutPipelineSteps } from './layout.ts'
import { entryStepIndices, linksOf, START_STEP_INDEX, stepOutgoingTargets, type Link } from './links.ts'
import { parsePipelineStartConfig, parsePipelineSteps } from './parse.ts'

/**
 * Builds an action step from its targets: plain(1, 2) leads to steps 1 and 2, and plain() leads
 * nowhere, not even to the end.
 */
const plain = (...nextSteps: number[]): PipelineStep => ({ type: 'action', nextSteps })
const start = { from: START_STEP_INDEX, branch: 'start' } as const

test('each link has one name, from which the link is read again', () => {
  // The end is written as a word, not as -1, and a plain link to it has a hyphen before the index
  // ('e-2-end') that a branch link lacks ('e2-true-end').
  const names = {
    'e-start-3': { ...start, to: 3 },
    'e2-3': { from: 2, branch: 'next', to: 3 },
    'e-2-end': { from: 2, branch: 'next', to: -1 },
    'e2-true-end': { from: 2, branch: 'true', to: -1 },
    'e12-rejected-10': { from: 12, branch: 'rejected', to: 10 },
  } satisfies Record<string, Link>
  for (const [id, link] of Object.entries(names)) {
    expect(edgeIdOf(link)).toBe(id)
    expect(parseBranchEdgeId(id)).toEqual(link)
  }
  // In turn these lack a target, give the end as a number, lack a source index and begin with the
  // wrong letter.
  expect(['e2-true', 'e2--1', 'e-true-2', 'x2-3'].map(parseBranchEdgeId)).toEqual([
    undefined,
    undefined,
    undefined,
    undefined,
  ])
})

test('older conditions lead where their single branches say, unless they have lists', () => {
  expect(stepOutgoingTargets({ type: 'condition', onTrue: 2, onFalse: -1 })).toEqual([2])
  // An empty list still counts as a list, so the older onTrue: 2 beside it is ignored.
  expect(stepOutgoingTargets({ type: 'condition', onTrue: 2, onTrueSteps: [] })).toEqual([])
  const added = addPipelineStep(
    [{ type: 'condition', onFalse: 0 }],
    'loop',
    '',
    { x: 0, y: 0 },
    { from: 0, branch: 'false' },
  )
  // The older target 0 moves into the new list ahead of index 1, the step just added. Writing only
  // [1] would drop a link, because lists win over single branches.
  expect(added[0]).toMatchObject({ onFalseSteps: [0, 1] })
})

describe('what arrives', () => {
  test('keeps what it means, whatever its form, and what only a newer cloud knows', () => {
    // Three entries arrive, so targets from -1 to 2 are valid: 9 and 'x' are dropped while 1 and
    // -1 stay. The null label has no readable text and disappears, and the position's '4' becomes
    // a number.
    const [condition, unknown, nothing] = parsePipelineSteps([
      { type: 'condition', value: true, label: null, position: { x: '4', y: 2 }, onTrueSteps: [1, 9, -1, 'x'] },
      { type: 'wait', hours: 3, nextSteps: [0] },
      null,
    ])
    expect(condition).toEqual({ type: 'condition', value: 'true', position: { x: 4, y: 2 }, onTrueSteps: [1, -1] })
    expect(unknown).toEqual({ type: 'wait', hours: 3, nextSteps: [0] })
    expect(linksOf([condition!, unknown!, nothing!]).map(edgeIdOf)).toContain('e1-0')
    // The null entry becomes a step without a type instead of vanishing, because removing it would
    // shift the index of every step after it.
    expect(nothing).toEqual({ type: '' })
    expect(parsePipelineStartConfig({ sharedAgentInstructions: 'Be brief.' }).inputs).toEqual([])
    expect(parsePipelineStartConfig(undefined).schemaVersion).toBe(2)
  })
})

describe('links', () => {
  test('a step is never linked to itself or twice, and only some kinds begin a workflow', () => {
    const steps: PipelineStep[] = [plain(1), plain(), { type: 'condition' }]
    // From step 0, the refused targets are itself, step 1, which it already leads to, and the
    // start. Step 2 and the end are free.
    expect([0, 1, 2, -1, START_STEP_INDEX].map((to) => canLink(steps, { from: 0, branch: 'next' }, to))).toEqual([
      false,
      false,
      true,
      true,
      false,
    ])
    // Step 0 is refused although step 1, an action too, is accepted: with no step marked, the
    // first one already is an entry. A condition can't begin a workflow, and neither can the start
    // lead straight to the end.
    expect([0, 1, 2, -1].map((to) => canLink(steps, start, to))).toEqual([false, true, false, false])
    // Moving the link from 2 to 1 would double the existing one, so the step stays as it was.
    expect(reconnectPipelineEdge([plain(1, 2), plain(), plain()], { from: 0, branch: 'next', to: 2 }, 1)[0]).toEqual(
      plain(1, 2),
    )
    // The new target takes the old one's position in the list, giving [-1, 2] and not [2, -1].
    expect(reconnectPipelineEdge([plain(1, 2), plain(), plain()], { from: 0, branch: 'next', to: 1 }, -1)[0]).toEqual(
      plain(-1, 2),
    )
  })

  test('the first step stays an entry when another one becomes one, until its link is removed', () => {
    const both = connectPipelineSteps([plain(), plain()], start, 1)
    expect(entryStepIndices(both)).toEqual([0, 1])
    // Removing the implied link to step 0 has to last, so the workflow is left with no entry. The
    // analysis then reports that one lack and doesn't also list every step as unreachable.
    const none = removePipelineEdge([plain(1), plain()], { ...start, to: 0 })
    expect(entryStepIndices(none)).toEqual([])
    expect(analyzePipelineGraph(none)).toMatchObject({ missingEntryStep: true, unreachableStepIndices: [] })
  })

  test('follow the steps that stay when others are deleted', () => {
    const steps = [
      plain(1, 3, 4, -1),
      plain(),
      { type: 'condition', onTrue: 3, onFalse: 4 } as const,
      plain(),
      plain(0),
    ]
    // With 1 and 3 gone, step 2 becomes 1 and step 4 becomes 2. The list [1, 3, 4, -1] shrinks to
    // [2, -1], while a single branch whose target went falls back to the end.
    expect(deletePipelineSteps(steps, new Set([1, 3]))).toEqual([
      plain(2, -1),
      { type: 'condition', onTrue: -1, onFalse: 2 },
      plain(0),
    ])
  })
})

test('steps added one after another cover none, nor one without a place of its own', () => {
  // Each call asks for the same spot, so the steps must move down by themselves, here 140 apart.
  // The first step has no position, yet it is avoided as well.
  const add = (steps: readonly PipelineStep[]) => addPipelineStep(steps, 'action', 'New', { x: 290, y: 10 })
  const places = add(add(add([plain()]))).map(({ position }) => position?.y)
  expect(places).toEqual([undefined, 190, 330, 470])
})

describe('the graph is checked', () => {
  const loop = (onLoopSteps: number[], onDoneSteps: number[]): PipelineStep => ({
    type: 'loop',
    onLoopSteps,
    onDoneSteps,
  })
  // Only the findings named in a case are compared, as toMatchObject ignores the rest. A link back
  // through onLoopSteps is no circle, and two answers that share the end are no error, unlike two
  // that share step 1.
  test.each<[string, PipelineStep[], object]>([
    ['a loop may lead back', [plain(1), loop([0], [-1])], { cycleEdges: [] }],
    [
      'a circle that a loop reaches first is found all the same',
      [loop([1], [-1]), plain(2), plain(1)],
      {
        cycleEdges: [
          { source: 1, target: 2 },
          { source: 2, target: 1 },
        ],
      },
    ],
    ['what a circle leads to is no part of it', [plain(0, 1), plain()], { cycleEdges: [{ source: 0, target: 0 }] }],
    [
      'both answers lead to one step, or to the end',
      [{ type: 'condition', onTrueSteps: [1, -1], onFalseSteps: [-1, 1] }, plain()],
      { conditionSameChildErrors: [{ stepIndex: 0, target: 1 }] },
    ],
    ['a step that nothing leads to', [plain(), plain()], { unreachableStepIndices: [1] }],
  ])('%s', (_, steps, found) => expect(analyzePipelineGraph(steps)).toMatchObject(found))

  test('steps are numbered by their distance from the start, then from left to right', () => {
    const at = (x: number, step: PipelineStep) => ({ ...step, position: { x, y: 0 } })
    // Steps 0 and 1 are both entries, and 1 comes first because its x of 100 lies left of 500.
    // Steps 2 and 3 follow, and step 4, which nothing leads to, gets no number.
    const steps = [at(500, plain(3)), at(100, plain(2)), at(0, plain(3)), at(0, plain()), at(0, plain())]
    const marked = steps.map((step, index) => ({ ...step, _isStartTarget: index < 2 }))
    expect([...computeStepDisplayNumbers(marked)]).toEqual([
      [1, 1],
      [0, 2],
      [2, 3],
      [3, 4],
    ])
  })
})

// Rows are 160 apart and start at y 50, and two steps in a row sit 140 to either side of x 300.
// Step 2 in the second case lands at 370, not 210, because the way through step 1 is longer than
// the direct one.
test.each<[string, PipelineStep[], [number, number][]]>([
  [
    'side by side',
    [plain(1, 2), plain(), plain()],
    [
      [300, 50],
      [160, 210],
      [440, 210],
    ],
  ],
  [
    'below the longest way',
    [plain(1, 2), plain(2), plain()],
    [
      [300, 50],
      [300, 210],
      [300, 370],
    ],
  ],
  [
    'an endless circle ends',
    [{ ...plain(), _isStartTarget: true }, plain(2), plain(1)],
    [
      [300, 50],
      [300, 210],
      [300, 370],
    ],
  ],
  [
    'a loop leads back up',
    [plain(1), { type: 'loop', onLoopSteps: [0], onDoneSteps: [2] }, plain()],
    [
      [300, 50],
      [300, 210],
      [300, 370],
    ],
  ],
])('the automatic layout: %s', (_, steps, places) =>
  expect(autoLayoutPipelineSteps(steps).map(({ position }) => [position!.x, position!.y])).toEqual(places),
)
