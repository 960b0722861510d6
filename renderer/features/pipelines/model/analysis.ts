import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { branchesOf, branchSteps, entryStepIndices, stepOutgoingTargets, type Steps } from './links.ts'

export type Position = NonNullable<PipelineStep['position']>

/** Where a step stands on the canvas. Those of older workflows have no places: they stand below each other. */
export const positionOf = ({ position }: PipelineStep, index: number): Position =>
  position ?? { x: 300, y: 150 * index + 50 }

export interface GraphAnalysis {
  /** Links of circles that never end. */
  cycleEdges: { source: number; target: number }[]
  /** Conditions that lead to one step whatever the answer. */
  conditionSameChildErrors: { stepIndex: number; target: number }[]
  missingEntryStep: boolean
  unreachableStepIndices: number[]
}

const successorsOf = (steps: Steps, step: PipelineStep) => stepOutgoingTargets(step).filter((to) => to in steps)

/** Where each step leads without going back for another round of a loop. */
export const forwardSteps = (steps: Steps): number[][] =>
  steps.map((step) =>
    branchesOf(step)
      .filter((branch) => branch !== 'loop')
      .flatMap((branch) => branchSteps(step, branch).filter((to) => to in steps)),
  )

/** How far each step is from the nearest entry. Those that nothing leads to are missing. */
function depthsOf(steps: Steps): Map<number, number> {
  const depths = new Map(entryStepIndices(steps).map((entry) => [entry, 0]))
  // Grows while it is read.
  for (const [from, depth] of depths)
    for (const to of successorsOf(steps, steps[from]!)) if (!depths.has(to)) depths.set(to, depth + 1)
  return depths
}

/** A circle ends only if a loop leads back: whatever goes round without one is reported. */
function findCycleEdges(next: number[][]): GraphAnalysis['cycleEdges'] {
  const incoming = next.map(() => 0)
  for (const to of next.flat()) incoming[to]!++
  const free = [...next.keys()].filter((index) => !incoming[index])
  // Takes away what no circle leads to. Without a circle nothing is left, and there is nothing to search.
  for (const index of free) for (const to of next[index]!) if (--incoming[to]! === 0) free.push(to)
  const left = [...next.keys()].filter((index) => incoming[index])
  const reaches = (from: number, wanted: number) => {
    const seen = new Set([from])
    for (const index of seen) for (const to of next[index]!) seen.add(to)
    return seen.has(wanted)
  }
  return left.flatMap((source) =>
    [...new Set(next[source]!)].filter((target) => reaches(target, source)).map((target) => ({ source, target })),
  )
}

export function analyzePipelineGraph(steps: Steps): GraphAnalysis {
  const missingEntryStep = steps.length > 0 && !entryStepIndices(steps).length
  const reached = depthsOf(steps)
  return {
    cycleEdges: findCycleEdges(forwardSteps(steps)),
    conditionSameChildErrors: steps.flatMap((step, stepIndex) => {
      if (step.type !== 'condition') return []
      const yes = new Set(branchSteps(step, 'true'))
      const both = branchSteps(step, 'false').filter((target) => target >= 0 && yes.has(target))
      return both.map((target) => ({ stepIndex, target }))
    }),
    missingEntryStep,
    unreachableStepIndices: missingEntryStep ? [] : [...steps.keys()].filter((index) => !reached.has(index)),
  }
}

/** In the order in which people are told. */
export const graphValidationMessages = (analysis: GraphAnalysis) => [
  ...(analysis.missingEntryStep ? [{ key: 'pipelines.validation.noEntryStep' } as const] : []),
  ...(analysis.cycleEdges.length ? [{ key: 'pipelines.validation.cycleDetected' } as const] : []),
  ...(analysis.conditionSameChildErrors.length ? [{ key: 'pipelines.validation.conditionSameChild' } as const] : []),
  ...(analysis.unreachableStepIndices.length
    ? [
        {
          key: 'pipelines.validation.unreachableSteps',
          options: { count: analysis.unreachableStepIndices.length },
        } as const,
      ]
    : []),
]

/** The numbers that people see: by the distance from the start, then from left to right. Unreached steps have none. */
export function computeStepDisplayNumbers(steps: Steps): ReadonlyMap<number, number> {
  const order = [...depthsOf(steps)].toSorted(([one, depth], [other, otherDepth]) => {
    const [at, otherAt] = [positionOf(steps[one]!, one), positionOf(steps[other]!, other)]
    return depth - otherDepth || at.x - otherAt.x || at.y - otherAt.y || one - other
  })
  return new Map(order.map(([index], place) => [index, place + 1]))
}

/** Steps as a list shows them: by their numbers, and behind them those that have none. */
export const stepsInOrder = (steps: Steps, numbers = computeStepDisplayNumbers(steps)): number[] => [
  ...new Set([...numbers.keys(), ...steps.keys()]),
]
