import {
  answerDelegationAttention,
  listDelegation,
  sendDeliveryFeedback,
  type DelegationItem,
} from '../../../api/delegation.ts'
import { answerOrchestrationQuestion, decideOrchestrationMilestone } from '../../../api/orchestration.ts'

interface Place {
  orgSlug: string
  wsSlug: string
}

const runOf = ({ orgSlug, wsSlug }: Place, { projectId, runId = '' }: DelegationItem) =>
  [{ orgSlug, wsSlug, projectId }, runId] as const

/** Without an answer of the cloud, an item that waits no longer has got the decision: only the answer was lost. */
async function unlessTaken(place: Place, { id }: DelegationItem, sent: Promise<unknown>) {
  try {
    return await sent
  } catch (failure) {
    // What the cloud refused is no lost answer: that has a cause on the way.
    if (!(failure instanceof Error && failure.cause)) throw failure
    const { items } = await listDelegation(place).catch(() => ({ items: [{ id }] }))
    if (items.some((item) => item.id === id)) throw failure
    return {}
  }
}

/** Sends an answer. A decision that the cloud has kept already goes again as it was, whatever was written since. */
export function answerDelegationItem(place: Place, item: DelegationItem, draft: string): Promise<unknown> {
  const { kind, sourceId, recovery } = item
  if (recovery?.type === 'correction') {
    const { requestKey, note } = recovery
    return sendDeliveryFeedback(place, sourceId, { requestKey, note, outcome: 'changes_requested' })
  }
  const answer = recovery?.answer ?? draft
  const sent =
    kind === 'project_question'
      ? answerOrchestrationQuestion(...runOf(place, item), sourceId, answer)
      : answerDelegationAttention(place, sourceId, answer, true)
  return unlessTaken(place, item, sent)
}

export const decideMilestone = (place: Place, item: DelegationItem, approved: boolean, reason: string) =>
  unlessTaken(place, item, decideOrchestrationMilestone(...runOf(place, item), item.sourceId, approved, reason))
