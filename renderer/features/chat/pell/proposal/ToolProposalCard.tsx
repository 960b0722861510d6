/*
 * Draws one tool proposal and switches on its status. While it is 'pending', Approval asks the
 * question and the answer goes through onAnswer; with any other status a short article takes its
 * place, with the tool's badge, the status and a summary. The summary is the failure text, a
 * structured preview or a plain description. The outer div stays mounted across that switch, so
 * keyboard focus put on it outlives the buttons.
 */
import { Wrench } from 'lucide-react'
import { useRef } from 'react'
import { useText } from '../../../../core/i18n.ts'
import type { Answer } from '../../../../ui/approval/answers.ts'
import { Approval } from '../../../../ui/approval/Approval.tsx'
import { buildToolProposalPreview, formatToolProposalDescription } from '../../../../ui/approval/preview.ts'
import { getToolDisplayName } from '../../../../ui/approval/tool-name.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { FailureText } from '../../../../ui/FailureText.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { isProposalBusy, proposalStatusLabel, type ToolProposalView } from '../logic/tool-proposal.ts'
import { ToolProposalPreviewBody } from './ToolProposalPreviewBody.tsx'

/**
 * Cuts a proposal down to the three fields that the preview and the description are both built
 * from. A missing input becomes null, so the helpers never see undefined there.
 */
const asAsked = ({ toolId, description, input }: ToolProposalView) => ({
  toolId,
  description,
  input: (input ?? null) as Record<string, unknown> | null,
})

function Summary({ proposal }: { proposal: ToolProposalView }) {
  const t = useText()
  const { status, error, errorCode } = proposal
  // Both are needed: a failed proposal without an error falls through and shows what was asked
  // instead.
  if (status === 'failed' && error)
    return <FailureText error={error} code={errorCode ?? null} fallback={t('appChat.proposalFailedDetail')} />
  const preview = buildToolProposalPreview(asAsked(proposal))
  // A plain preview is not handed on. Its text comes from formatToolProposalDescription below,
  // with the line breaks kept.
  if (preview.kind !== 'plain') return <ToolProposalPreviewBody preview={preview} />
  return (
    <p className="font-medium wrap-anywhere whitespace-pre-line select-text">
      {formatToolProposalDescription(asAsked(proposal))}
    </p>
  )
}

/** What has become of a question, in short: whoever decided it saw all of it. */
function DecidedProposal({ proposal }: { proposal: ToolProposalView }) {
  const t = useText()
  // The reason gets a line of its own only if it says something other than the description.
  const { toolId, status, reasonSummary, description } = proposal
  return (
    <article
      aria-label={getToolDisplayName(toolId)}
      aria-busy={isProposalBusy(status)}
      className="grid min-w-0 gap-2 rounded-lg border border-line bg-elevated/50 p-3 text-sm leading-4.5"
    >
      <header className="flex min-w-0 flex-wrap items-center gap-x-2.5 gap-y-1 text-xs text-muted">
        <Badge variant="ai" className="max-w-full">
          <Wrench aria-hidden />
          <span className="truncate">{getToolDisplayName(toolId)}</span>
        </Badge>
        <span role="status">{t(proposalStatusLabel(toolId, status))}</span>
        {isProposalBusy(status) && <Spinner />}
      </header>
      <Summary proposal={proposal} />
      {reasonSummary && reasonSummary !== description && (
        <p className="text-xs leading-4 wrap-anywhere text-muted select-text">{reasonSummary}</p>
      )}
    </article>
  )
}

interface Props {
  proposal: ToolProposalView
  onAnswer(answer: Answer): Promise<unknown>
}

/** A tool that an agent asks for in the middle of a conversation: the question while it waits, then what became of it. */
export function ToolProposalCard({ proposal, onAnswer }: Props) {
  // With tabIndex -1 the frame can take focus from code but is no stop for Tab.
  const frame = useRef<HTMLDivElement>(null)
  return (
    <div ref={frame} tabIndex={-1} className="max-w-xl min-w-0 outline-none">
      {proposal.status === 'pending' ? (
        <Approval
          proposal={proposal}
          stays
          isListed
          onAnswer={(answer) => {
            // The buttons go at once: whoever works by keyboard stays here.
            frame.current?.focus({ preventScroll: true })
            // The promise goes back to Approval, so it can follow how the answer fares.
            return onAnswer(answer)
          }}
        />
      ) : (
        <DecidedProposal proposal={proposal} />
      )}
    </div>
  )
}
