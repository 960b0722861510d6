/*
 * Shows what is held up until somebody decides: pipeline gates and the tool proposals of agents,
 * each in a section that appears only when it has entries. The two kinds are handled differently:
 * a pipeline gate only links to the pipelines page, while a proposal is answered in place through
 * onAnswer. Pipeline gates are drawn straight from the props, but proposals pass through
 * useWaiting first, and the total adds up what is left. Loading, failure and the all-clear fill
 * the panel only when that total is zero.
 */
import { CircleCheck } from 'lucide-react'
import type { ToolProposal } from '../../../api/missions.ts'
import type { PendingPipelineApproval } from '../../../api/pipeline-runs.ts'
import { useText } from '../../../core/i18n.ts'
import { useWaiting, type Answer } from '../../../ui/approval/answers.ts'
import { Approval } from '../../../ui/approval/Approval.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'

interface Props {
  pipelineApprovals: readonly PendingPipelineApproval[]
  agentApprovals: readonly ToolProposal[]
  /**
   * Prefix of the workspace's addresses. The approve link of each gate and the link in the
   * section's heading both lead to its /pipelines page, not to a single run.
   */
  wsBase: string
  isLoading: boolean
  /** Why not everything that waits may be here. */
  error: string | undefined
  /**
   * Offered only when the failure fills the panel; the warning above a list that has entries has
   * no retry button.
   */
  onRetry(): unknown
  onOpenProposal(proposal: ToolProposal): void
  /**
   * Each Approval gets this bound to its own proposal's id, and the promise is handed back to it.
   */
  onAnswer(proposalId: string, answer: Answer): Promise<unknown>
}

/** Everything that goes on only once somebody has decided. */
export function HumanGatesPanel({ pipelineApprovals, agentApprovals, wsBase, onAnswer, ...props }: Props) {
  const { isLoading, error, onRetry, onOpenProposal } = props
  const t = useText()
  // The total, the section's count and the rows all use this result and not agentApprovals, so
  // that they can't disagree.
  const proposals = useWaiting(agentApprovals)
  // Two pipeline gates and one waiting proposal make 3, the number in the status line.
  const count = pipelineApprovals.length + proposals.length
  // Loading is asked about before the error, so a retry that is under way replaces the failure.
  // Once something is listed, neither takes the list away.
  if (!count && isLoading) return <PaneLoading />
  if (!count && error) return <PaneFailed description={error} onRetry={onRetry} />
  // Reached only with nothing listed, nothing loading and no error: an empty list that may be
  // incomplete must not be announced as all clear.
  if (!count)
    return (
      <PaneEmpty
        icon={<CircleCheck aria-hidden className="text-success" />}
        title={t('dashboard.hz.allClear')}
        description={t('dashboard.hz.noPendingApprovals')}
      />
    )
  // An error here means that the list may be incomplete, so it stands above the entries as a
  // warning. Steps are counted from zero in the data and from one on screen: a currentStep of 2
  // reads as step 3, and a missing one as step 1.
  return (
    <div className="grid gap-4">
      <p role="status" className="text-muted">
        {t('dashboard.hz.gatesBlocked', { count })}
      </p>
      {error && (
        <Callout tone="warning" role="alert">
          {error}
        </Callout>
      )}
      {pipelineApprovals.length > 0 && (
        <section>
          <SectionHeading level={3} title={t('dashboard.hz.pipelinesSection')} count={pipelineApprovals.length}>
            <ButtonLink size="sm" variant="ghost" to={`${wsBase}/pipelines`}>
              {t('dashboard.hz.viewAllPipelines')}
            </ButtonLink>
          </SectionHeading>
          <ul className="grid gap-2">
            {pipelineApprovals.map(({ id, pipeline, currentStep, card, project }) => (
              <li key={id} className="grid gap-1.5 rounded-lg border border-line px-3 py-2.5">
                <p className="flex items-center gap-2">
                  <span className="min-w-0 flex-1 truncate font-medium">
                    {pipeline?.name || t('dashboard.hz.unnamedPipeline')}
                  </span>
                  <Badge variant="error">{t('dashboard.hz.urgent')}</Badge>
                </p>
                <p className="text-xs text-muted">
                  {[t('dashboard.hz.stepBlocked', { step: (currentStep ?? 0) + 1 }), card?.title, project?.name]
                    .filter(Boolean)
                    .join(' · ')}
                </p>
                <ButtonLink size="sm" variant="secondary" className="justify-self-start" to={`${wsBase}/pipelines`}>
                  {t('dashboard.hz.approve')}{' '}
                  <span className="sr-only">{pipeline?.name || t('dashboard.hz.unnamedPipeline')}</span>
                </ButtonLink>
              </li>
            ))}
          </ul>
        </section>
      )}
      {proposals.length > 0 && (
        <section>
          <SectionHeading level={3} title={t('dashboard.hz.agentApprovalsSection')} count={proposals.length} />
          <div className="grid gap-2">
            {proposals.map((proposal) => (
              <Approval
                key={proposal.id}
                proposal={proposal}
                isListed
                context={
                  proposal.actor?.name && t('dashboard.hz.toolProposalRequestedBy', { name: proposal.actor.name })
                }
                onAnswer={(answer) => onAnswer(proposal.id, answer)}
                actions={
                  <Button size="sm" variant="ghost" onClick={() => onOpenProposal(proposal)}>
                    {t(proposal.projectId && proposal.cardId ? 'dashboard.hz.openCard' : 'dashboard.hz.openAgents')}
                  </Button>
                }
              />
            ))}
          </div>
        </section>
      )}
    </div>
  )
}
