import { useQuery } from '@tanstack/react-query'
import { approveProposal, listProposals, rejectProposal } from '../../../api/missions.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { getProposalReviewDeniedMessage } from '../../../ui/proposal-review.ts'
import { inboxKey } from '../data/place.ts'
import { replyTo } from '../data/reply.ts'
import { proposalRows } from '../logic/proposal-fields.ts'
import { DecisionButton } from './DecisionButton.tsx'
import { Detail } from './Detail.tsx'
import { useItemHeader, type ItemDetailProps } from './item-header.tsx'
import { Failed, Waiting } from './Placeholders.tsx'
import { ProposalValue } from './ProposalValue.tsx'

/** Something that an agent wants to do, in full, so that nobody approves what they have not seen. */
export function ProposalDetail(props: ItemDetailProps) {
  const t = useText()
  const { can } = usePermissions()
  const header = useItemHeader(props)
  const { item, place, decisions } = props
  const { orgSlug, wsSlug } = place
  const { send } = replyTo(props)
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: [...inboxKey(place), 'proposals'],
    queryFn: ({ signal }) => listProposals(orgSlug, wsSlug, { signal }),
    enabled: can('ai.use'),
  })
  const proposal = data?.find(({ id }) => id === item.sourceId)
  const denied = proposal && getProposalReviewDeniedMessage(proposal)

  const footer = proposal && (
    <div className="flex items-center justify-end gap-2">
      {denied ? (
        <p className="flex-1 text-xs text-warning">{denied}</p>
      ) : (
        <>
          <DecisionButton
            name="reject"
            decisions={decisions}
            variant="secondary"
            onClick={() =>
              send({
                name: 'reject',
                send: () => rejectProposal(orgSlug, wsSlug, proposal.id),
                success: 'delegation.proposalRejected',
              })
            }
          >
            {t('delegation.reject')}
          </DecisionButton>
          <DecisionButton
            name="approve"
            decisions={decisions}
            disabled={isFetching}
            onClick={() =>
              send({
                name: 'approve',
                send: () => approveProposal(orgSlug, wsSlug, proposal.id),
                success: 'delegation.proposalApproved',
              })
            }
          >
            {t('delegation.approve')}
          </DecisionButton>
        </>
      )}
    </div>
  )

  return (
    <Detail {...header} footer={footer}>
      {proposal ? (
        <>
          {proposal.description !== item.title && <MarkdownRenderer content={proposal.description} headingOffset={2} />}
          <dl className="grid divide-y divide-line rounded-lg border border-line bg-surface text-sm">
            {proposalRows(proposal.input).map(({ key, label, value }) => (
              <div key={key} className="grid gap-x-4 gap-y-1 px-4 py-3 sm:grid-cols-[8rem_minmax(0,1fr)]">
                <dt className="text-xs leading-5 text-muted first-letter:uppercase">{label}</dt>
                <dd className="wrap-anywhere whitespace-pre-wrap select-text">
                  <ProposalValue field={key} value={value} />
                </dd>
              </div>
            ))}
          </dl>
        </>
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
