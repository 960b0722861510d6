export const ORCHESTRATION_CARD_PARAM = 'orchestrationCard'
export const ORCHESTRATION_QUESTION_PARAM = 'orchestrationQuestion'
export const ORCHESTRATION_RUN_PARAM = 'orchestrationRun'

/** A project as its pilot drives it, with the card or question that the person should look at. */
export function buildProjectOrchestrationPath(
  wsBase: string,
  projectId: string,
  focus?: { kind: 'card' | 'question'; id: string },
  runId?: string,
) {
  const query = new URLSearchParams({ view: 'orchestration' })
  if (focus) {
    query.set(focus.kind === 'card' ? ORCHESTRATION_CARD_PARAM : ORCHESTRATION_QUESTION_PARAM, focus.id)
    if (runId) query.set(ORCHESTRATION_RUN_PARAM, runId)
  }
  return `${wsBase}/projects/${projectId}?${query}`
}
