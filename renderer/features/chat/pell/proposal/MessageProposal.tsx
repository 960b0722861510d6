import type { BelowMessageProps } from '../../contract.ts'
import { toneOf } from '../../logic/author.ts'
import { isImageGenerationPending } from '../../logic/proposal-outcome.ts'
import { parseToolProposal } from '../logic/tool-proposal.ts'
import { ToolProposalCard } from './ToolProposalCard.tsx'

/** The tool that an agent would like to run. A picture that is being made stands there by itself. */
export default function MessageProposal({ chat, message }: Pick<BelowMessageProps, 'chat' | 'message'>) {
  // People can't ask in the name of an agent.
  const proposal =
    toneOf(message) === 'user' || isImageGenerationPending(message) ? undefined : parseToolProposal(message)
  return (
    proposal && (
      <div className="mt-2 min-w-0">
        <ToolProposalCard
          // The same right that the cloud asks for, unless it says itself who decides.
          proposal={{ canReview: chat.rights.useAi, ...proposal }}
          onAnswer={(answer) => chat.decide(proposal.id, answer)}
        />
      </div>
    )
  )
}
