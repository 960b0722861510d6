import { answerDelegationAttention, sendDeliveryFeedback, type DelegationItem } from '../../../api/delegation.ts'
import { answerOrchestrationQuestion, decideOrchestrationMilestone } from '../../../api/orchestration.ts'

interface Place {
  orgSlug: string
  wsSlug: string
}

const runOf = ({ orgSlug, wsSlug }: Place, { projectId, runId = '' }: DelegationItem) =>
  [{ orgSlug, wsSlug, projectId }, runId] as const

/** Sends an answer. A decision that the cloud has kept already goes again as it was, whatever was written since. */
export function answerDelegationItem(place: Place, item: DelegationItem, draft: string): Promise<unknown> {
  const { kind, sourceId, recovery } = item
  if (recovery?.type === 'correction') {
    const { requestKey, note } = recovery
    return sendDeliveryFeedback(place, sourceId, { requestKey, note, outcome: 'changes_requested' })
  }
  const answer = recovery?.answer ?? draft
  return kind === 'project_question'
    ? answerOrchestrationQuestion(...runOf(place, item), sourceId, answer)
    : answerDelegationAttention(place, sourceId, answer, true)
}

export const decideMilestone = (place: Place, item: DelegationItem, approved: boolean, reason: string) =>
  decideOrchestrationMilestone(...runOf(place, item), item.sourceId, approved, reason)
