import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { forwardSteps } from './analysis.ts'
import { entryStepIndices, stepOutgoingTargets, type Steps } from './links.ts'

const [COLUMN, ROW, AXIS, TOP] = [280, 160, 300, 50]

/** Every step below all those that lead to it, each row centred on one axis. */
export function autoLayoutPipelineSteps(steps: Steps): PipelineStep[] {
  // What goes back in a loop leads to no lower row.
  const next = forwardSteps(steps)
  const reached = new Set(steps.flatMap(stepOutgoingTargets))
  const isMarked = steps.some((step) => step._isStartTarget !== undefined)
  const roots = isMarked ? entryStepIndices(steps) : [...steps.keys()].filter((index) => !reached.has(index))
  const queue = roots.length ? [...roots] : [0]
  const rows = new Map(queue.map((root) => [root, 0]))
  // Grows while it is read. The last row bounds a circle, which would sink for ever.
  for (const step of queue)
    for (const to of next[step] ?? []) {
      const row = rows.get(step)! + 1
      if (row >= steps.length || row <= (rows.get(to) ?? -1)) continue
      rows.set(to, row)
      queue.push(to)
    }
  let lowest = Math.max(...rows.values())
  for (const index of steps.keys()) if (!rows.has(index)) rows.set(index, ++lowest)

  const members = new Map<number, number[]>()
  for (const index of steps.keys()) members.set(rows.get(index)!, [...(members.get(rows.get(index)!) ?? []), index])
  return steps.map((step, index) => {
    const row = rows.get(index)!
    const others = members.get(row)!
    const x = AXIS + (others.indexOf(index) - (others.length - 1) / 2) * COLUMN
    return { ...step, position: { x, y: TOP + row * ROW } }
  })
}
