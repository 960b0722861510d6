/*
 * Loads the proposals of the workspace, finds the one that the item refers to and lets the person
 * approve or reject it. The answer goes through the same send function as other decisions on
 * items, and a failure is thrown back to the approval component. While there is no proposal, a
 * waiting text, an error or a notice takes its place.
 */
import { useQuery } from '@tanstack/react-query'
import { listProposals } from '../../../api/missions.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { Answer } from '../../../ui/approval/answers.ts'
import { Approval } from '../../../ui/approval/Approval.tsx'
import { approveOnce, rejectOnce } from '../../../shell/delegation/answer-proposal.ts'
import { inboxKey } from '../data/place.ts'
import { replyTo } from '../data/reply.ts'
import { Detail } from './Detail.tsx'
import { useItemHeader, type ItemDetailProps } from './item-header.tsx'
import { Failed, Waiting } from './Placeholders.tsx'

/** Something that an agent wants to do, in full, so that nobody approves what they have not seen. */
export function DelegationProposalReview(props: ItemDetailProps) {
  const t = useText()
  const { can } = usePermissions()
  // The question itself says why an answer failed.
  const { error: _, ...header } = useItemHeader(props)
  const { item, place } = props
  const { orgSlug, wsSlug } = place
  const { send } = replyTo(props)
  // The key starts with that of the inbox, so invalidating the inbox by its key covers the
  // proposals too. Without the permission nothing is fetched and the body stays empty.
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: [...inboxKey(place), 'proposals'],
    queryFn: ({ signal }) => listProposals(orgSlug, wsSlug, { signal }),
    enabled: can('ai.use'),
  })
  // Undefined while the list is loading, and also when the loaded list no longer has the proposal,
  // which leads to the notice that it is unavailable.
  const proposal = data?.find(({ id }) => id === item.sourceId)

  const answer = async (given: Answer) => {
    const decide = given === 'approve' ? approveOnce : rejectOnce
    const failure = await send({
      name: given,
      send: () => decide(orgSlug, wsSlug, item.sourceId),
      success: given === 'approve' ? 'delegation.proposalApproved' : 'delegation.proposalRejected',
    })
    // A failed send resolves with its message instead of rejecting, so it must be thrown here for
    // the approval component to learn of it.
    if (failure) throw new UserFacingError(failure)
  }
  // A proposal already loaded stays in sight during a refetch. Fetching is tested before the
  // error, so a retry shows the waiting text and not the old failure.
  return (
    <Detail {...header}>
      {proposal ? (
        <Approval proposal={proposal} isLoading={isFetching} onAnswer={answer} />
      ) : isFetching ? (
        <Waiting text={t('delegation.loadingAction')} />
      ) : error ? (
        <Failed text={safeErrorMessage(error, t('api.agents.loadProposalsFailed'))} onRetry={refetch} />
      ) : (
        can('ai.use') && <Failed text={t('delegation.unavailable')} onRetry={refetch} />
      )}
    </Detail>
  )
}
