import type { ChatMessage } from '../../../../api/chat.ts'
import { readGeneratedMediaAssets } from '../../logic/generated-images.ts'
import { fieldsIn, textIn } from '../../logic/open-object.ts'
import { proposalIdOf, proposalStatusOf, toolIdOf } from '../../logic/proposal-outcome.ts'

/** What an agent asks for in a message. */
export interface ToolProposalView {
  id: string
  toolId: string
  description: string
  reasonSummary?: string
  status: string
  error?: string
  errorCode?: string
  input?: unknown
  /** False when the reader may not decide. */
  canReview?: boolean
  reviewRequirement?: string
}

const BUSY = ['running', 'approving', 'executing']
export const isProposalBusy = (status: string) => BUSY.includes(status)

/** Nothing for a message that asks for no tool. */
export function parseToolProposal(
  message: Pick<ChatMessage, 'contentJson' | 'metadata'>,
): ToolProposalView | undefined {
  const [id, toolId] = [proposalIdOf(message), toolIdOf(message)]
  if (!id || !toolId) return undefined
  const proposal = fieldsIn(fieldsIn(message.contentJson)['proposal'])
  const metadata = fieldsIn(message.metadata)
  const known = {
    reasonSummary: textIn(proposal['reasonSummary']),
    error: textIn(proposal['error']) ?? textIn(metadata['proposalError']),
    errorCode: textIn(proposal['errorCode']) ?? textIn(metadata['proposalErrorCode']),
    reviewRequirement: textIn(proposal['reviewRequirement']),
  }
  // A picture that is there was approved, whatever the message still says.
  const isDrawn = toolId === 'generate_image' && readGeneratedMediaAssets(message.contentJson).length > 0
  return {
    id,
    toolId,
    description: textIn(proposal['description']) ?? textIn(metadata['decisionReason']) ?? '',
    status: isDrawn ? 'approved' : proposalStatusOf(message),
    ...(Object.fromEntries(Object.entries(known).filter(([, value]) => value)) as {
      [Key in keyof typeof known]?: string
    }),
    ...('input' in proposal && { input: proposal['input'] }),
    ...(typeof proposal['canReview'] === 'boolean' && { canReview: proposal['canReview'] }),
  }
}

/** The text that says how it stands. One that waits says so by its buttons: the last stands for those that ran out. */
export function proposalStatusLabel(toolId: string, status: string) {
  if (isProposalBusy(status))
    return toolId === 'generate_image' ? 'appChat.proposalStatusGeneratingImage' : 'appChat.proposalStatusRunning'
  if (status === 'approved') return 'appChat.proposalStatusApproved'
  if (status === 'rejected') return 'appChat.proposalStatusRejected'
  return status === 'failed' ? 'appChat.proposalStatusFailed' : 'appChat.proposalStatusPending'
}
