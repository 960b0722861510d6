import { Fragment } from 'react'
import { Link } from 'react-router'
import type { ToolProposal } from '../../../api/missions.ts'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import { useText } from '../../../core/i18n.ts'
import { Approval } from '../../../ui/approval/Approval.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import type { AnswerProposal } from './answering.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  proposals: readonly ToolProposal[]
  onAnswer: AnswerProposal
}

function Context({ proposal, base }: { proposal: ToolProposal; base: string }) {
  const { actor, project, card } = proposal
  const parts = [
    actor?.name,
    project?.name,
    card && (
      <Link
        className="text-accent-text hover:underline"
        to={`${base}/projects/${encodeURIComponent(card.projectId)}?card=${encodeURIComponent(card.id)}`}
      >
        {card.title}
      </Link>
    ),
  ].filter(Boolean)
  return parts.map((part, at) => (
    // oxlint-disable-next-line react/no-array-index-key -- each part has its place
    <Fragment key={at}>
      {at > 0 && ' · '}
      {part}
    </Fragment>
  ))
}

/** What agents ask for outside the listed runs. */
export function UnlinkedProposalsSection({ orgSlug, wsSlug, proposals, onAnswer }: Props) {
  const t = useText()
  return (
    <section className="max-h-1/2 shrink-0 overflow-y-auto border-b border-line px-4 py-3">
      <SectionHeading title={t('aiActivity.unlinkedProposalsTitle')} count={proposals.length} />
      <p className="mb-2 text-xs text-muted">{t('aiActivity.unlinkedProposalsDetail')}</p>
      <div className="relative grid gap-2">
        {proposals.map((proposal) => (
          <Approval
            key={proposal.id}
            proposal={proposal}
            isListed={proposals.length > 1}
            context={<Context proposal={proposal} base={workspacePath({ orgSlug, wsSlug })} />}
            onAnswer={(answer) => onAnswer(proposal, answer)}
          />
        ))}
      </div>
    </section>
  )
}
