/*
 * Turns a link's query into something to focus. readDeepLink reads it without a run, then
 * findTarget holds it against the shown run, so nothing that is gone gets a target. The token is
 * passed on as it was read.
 */
import type { OrchestrationRun } from '../../../api/orchestration.ts'
import {
  ORCHESTRATION_CARD_PARAM,
  ORCHESTRATION_QUESTION_PARAM,
  ORCHESTRATION_RUN_PARAM,
} from '../../../core/orchestration-route.ts'

/** What somebody came for: it gets the focus once for each token. */
export interface OrchestrationFocusTarget {
  kind: 'question' | 'decision' | 'card'
  id: string
  token: string
}

interface DeepLink {
  token: string
  kind: 'question' | 'card'
  id: string
  runId: string
}

export function readDeepLink(query: URLSearchParams, projectId: string): DeepLink | null {
  const question = query.get(ORCHESTRATION_QUESTION_PARAM)
  // A question goes before a card when both are given, and || lets an empty question fall through
  // to the card.
  const id = question || query.get(ORCHESTRATION_CARD_PARAM)
  if (!id) return null
  const kind = question ? 'question' : 'card'
  const runId = query.get(ORCHESTRATION_RUN_PARAM) ?? ''
  return { token: [projectId, runId, kind, id].join(' '), kind, id, runId }
}

/**
 * A link without a run id fits the shown run, whichever it is.
 */
export const isOfOtherRun = ({ runId }: DeepLink, run: OrchestrationRun | null) =>
  runId !== '' && run !== null && run.id !== runId

/** Where a link leads in the run that is shown; null when that isn't there any more. */
export function findTarget(link: DeepLink, run: OrchestrationRun | null): OrchestrationFocusTarget | null {
  const { kind, id, token } = link
  if (!run || isOfOtherRun(link, run)) return null
  if (kind === 'card') return run.cards.some(({ cardId }) => cardId === id) ? { kind, id, token } : null
  const question = run.questions.find((one) => one.id === id)
  if (question?.status === 'open') return { kind, id, token }
  // Once answered, the target is the event's id, not the question's.
  const decision = run.events.find((event) => event.kind === 'question_answered' && event.payload['questionId'] === id)
  return question && decision ? { kind: 'decision', id: decision.id, token } : null
}
