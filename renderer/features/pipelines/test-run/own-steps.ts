import type { PipelineStep } from '../../../api/pipeline-steps.ts'

const LINKS_AND_PLACE = new Set([
  'nextSteps',
  'onApprovedSteps',
  'onRejectedSteps',
  'onTrueSteps',
  'onFalseSteps',
  'onTrue',
  'onFalse',
  'onLoopSteps',
  'onDoneSteps',
  'position',
  'collapsed',
  '_isStartTarget',
])
const told = new WeakMap<PipelineStep, string>()
/** What a step does, wherever it stands: the steps have no names of their own, and each deletion counts them anew. */
function workOf(step: PipelineStep): string {
  const known = told.get(step)
  if (known !== undefined) return known
  const work = JSON.stringify(step, (key, value: unknown) => (LINKS_AND_PLACE.has(key) ? undefined : value))
  told.set(step, work)
  return work
}

/** Where each step of a run stands in the workflow as it is now. Steps that are gone are left out. */
export function findOwnSteps(ran: readonly PipelineStep[], now: readonly PipelineStep[]): Map<number, number> {
  const places = new Map<number, number>()
  let at = 0
  for (const [place, step] of now.entries()) {
    // One that the run has further on: those before it are gone. Else it is the same step, edited since.
    const found = ran.findIndex((own, index) => index >= at && workOf(own) === workOf(step))
    const own = found < 0 && ran[at]?.type === step.type ? at : found
    if (own < 0) continue
    places.set(own, place)
    at = own + 1
  }
  return places
}
