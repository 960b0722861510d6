/*
 * Decides the stroke of each link from its branch and the two steps it joins. branchColour also
 * colours the handles, so a link and its handle match.
 */
import { stepKindStyle } from '../../catalogue/kinds.ts'
import { END_STEP_INDEX, type Branch, type Link, type Steps } from '../../model/links.ts'

const GREEN = '#22c55e'
const RED = '#ef4444'
const COLOURS: Partial<Record<Branch, string>> = {
  start: GREEN,
  true: GREEN,
  false: RED,
  loop: '#06b6d4',
  done: GREEN,
  approved: GREEN,
  rejected: RED,
}

/**
 * Branches missing from COLOURS, such as 'next', take the colour of the step's kind, or grey
 * without one.
 */
export const branchColour = (branch: Branch, kind: string | undefined) =>
  COLOURS[branch] ?? (kind ? stepKindStyle(kind).color : '#94a3b8')

const WRONG = { stroke: '#f97316', strokeWidth: 2.5 }

/** Dashes mean that the next step doesn't learn what came before. */
export function edgeLook(steps: Steps, { from, branch, to }: Link, isWrong: boolean) {
  // Comes first, so a faulty link shows no dashes.
  if (isWrong) return WRONG
  const [source, target] = [steps[from], steps[to]]
  const stroke = branchColour(branch, source?.type)
  if (to === END_STEP_INDEX) return { stroke, strokeWidth: 1.5, strokeDasharray: '6 4' }
  if (branch === 'loop') {
    // Only an explicit false counts as withholding; an unset passContext passes on.
    const passesOn = source?.type !== 'loop' || source.passContext !== false
    return { stroke, strokeWidth: 2, ...(!passesOn && { strokeDasharray: '4 3' }) }
  }
  // For an agent step, an unset flag means it isn't told.
  const isTold = target?.type !== 'agent_execution' || target.useContextFromPreviousStep
  const couldTell = branch === 'next' || branch === 'true' || branch === 'false'
  return { stroke, strokeWidth: 2, ...(couldTell && !isTold && { strokeDasharray: '6 4' }) }
}
