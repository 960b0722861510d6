import type { PipelineStep } from '../../../api/pipeline-steps.ts'

export type Steps = readonly PipelineStep[]

/** Steps are named by their place in the list; these two stand beside them. */
export const END_STEP_INDEX = -1
export const START_STEP_INDEX = -2

const LISTS = {
  next: 'nextSteps',
  true: 'onTrueSteps',
  false: 'onFalseSteps',
  loop: 'onLoopSteps',
  done: 'onDoneSteps',
  approved: 'onApprovedSteps',
  rejected: 'onRejectedSteps',
} as const
type StepBranch = keyof typeof LISTS
const ALL = Object.keys(LISTS) as StepBranch[]

/** Where a link leaves. `next` is the one way on of a step without branches, `start` belongs to the start alone. */
export type Branch = 'start' | StepBranch
export interface Origin {
  from: number
  branch: Branch
}
export interface Link extends Origin {
  to: number
}

/** A step as its lists see it, whatever its kind. */
type Listed = { [list in (typeof LISTS)[StepBranch]]?: number[] } & { onTrue?: number; onFalse?: number }

const BRANCHES: Partial<Record<string, readonly StepBranch[]>> = {
  agent_execution: ['next'],
  approval_gate: ['approved', 'rejected'],
  condition: ['true', 'false'],
  notification: ['next'],
  action: ['next'],
  loop: ['loop', 'done'],
}

/** The ways on of a step, in the order in which they are followed. A kind that only a newer cloud knows has those it uses. */
export function branchesOf(step: PipelineStep): readonly StepBranch[] {
  const used = () => ALL.filter((branch) => (step as Listed)[LISTS[branch]]?.length)
  const branches = BRANCHES[step.type] ?? used()
  return branches.length ? branches : ['next']
}

/** Where one branch leads, as it is stored: also to the end, or to steps that aren't there. */
export function branchSteps(step: PipelineStep, branch: StepBranch): readonly number[] {
  const stored = (step as Listed)[LISTS[branch]]
  if (stored || step.type !== 'condition') return Array.isArray(stored) ? stored : []
  // Older conditions name one step a branch.
  const single = branch === 'true' ? step.onTrue : step.onFalse
  return single !== undefined && single >= 0 ? [single] : []
}

export const stepOutgoingTargets = (step: PipelineStep) =>
  branchesOf(step).flatMap((branch) => branchSteps(step, branch))

/** Where a workflow begins: at the marked steps or, if it was never said, at the first. */
export function entryStepIndices(steps: Steps): number[] {
  const isMarked = steps.some((step) => step._isStartTarget !== undefined)
  return steps.flatMap((step, index) => ((isMarked ? step._isStartTarget : index === 0) ? index : []))
}

export function targetsOf(steps: Steps, { from, branch }: Origin): readonly number[] {
  if (branch === 'start') return entryStepIndices(steps)
  const step = steps[from]
  return step ? branchSteps(step, branch) : []
}

export function withTargets(steps: Steps, origin: Origin, change: (old: readonly number[]) => number[]): Steps {
  const { from, branch } = origin
  const before = targetsOf(steps, origin)
  const targets = change(before)
  if (branch !== 'start')
    return steps.map((step, index) => (index === from ? { ...step, [LISTS[branch]]: targets } : step))
  return steps.map((step, index) => {
    const isEntry = targets.includes(index)
    // The first step, which begins a workflow without being marked, is marked as soon as another one is.
    const isSame = isEntry ? step._isStartTarget : !before.includes(index)
    return isSame ? step : { ...step, _isStartTarget: isEntry }
  })
}

/** Gives the steps that stay their new numbers, in every list that a step has. */
export function renumbered(step: PipelineStep, numberOf: (old: number) => number | undefined): PipelineStep {
  const old = step as Listed
  const changed: Listed = {}
  const follow = (target: number) => (target < 0 ? target : numberOf(target))
  for (const branch of ALL) {
    const list = old[LISTS[branch]]
    const now = list?.flatMap((target) => follow(target) ?? [])
    if (now && (now.length !== list!.length || now.some((target, at) => target !== list![at])))
      changed[LISTS[branch]] = now
  }
  for (const single of ['onTrue', 'onFalse'] as const) {
    const target = old[single]
    if (target !== undefined && follow(target) !== target) changed[single] = follow(target) ?? END_STEP_INDEX
  }
  return Object.keys(changed).length ? ({ ...step, ...changed } as PipelineStep) : step
}

/** Every link that can be drawn, each once. One that leads to a step which isn't there is left out. */
export function linksOf(steps: Steps): Link[] {
  const origins = steps.flatMap((step, from) => branchesOf(step).map((branch): Origin => ({ from, branch })))
  return [{ from: START_STEP_INDEX, branch: 'start' } as const, ...origins].flatMap((origin) =>
    [...new Set(targetsOf(steps, origin))]
      .filter((to) => to === END_STEP_INDEX || to in steps)
      .map((to) => ({ ...origin, to })),
  )
}
