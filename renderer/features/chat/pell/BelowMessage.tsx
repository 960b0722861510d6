import type { ChatMessage } from '../../../api/chat.ts'
import type { BelowMessageProps, Chat } from '../contract.ts'
import { isImagePending } from '../logic/proposal-outcome.ts'
import { isFollowUp } from '../logic/shown-text.ts'
import { PellGuideChoices } from './guide/PellGuideChoices.tsx'
import type { PellChip } from './logic/chip.ts'
import { readPellGuideState } from './logic/guide-turn.ts'
import { splitPellMessageChips } from './logic/message-chips.ts'
import { parseToolProposal } from './logic/tool-proposal.ts'
import { shownWelcomeActions } from './logic/welcome.ts'
import { PellChipRow } from './PellChipRow.tsx'
import { PellWelcomeActions } from './PellWelcomeActions.tsx'
import { ToolProposalCard } from './proposal/ToolProposalCard.tsx'
import { usePersona } from './state.ts'
import { usePellActions } from './usePellActions.ts'

interface ChipsProps {
  chat: Chat
  message: ChatMessage
  chips: PellChip[]
  disabled: boolean
}

function MessageChips({ chat, message, chips, disabled }: ChipsProps) {
  const { act, reply } = usePellActions(chat)
  const { isReplying } = usePersona(chat)
  const { conversationId, id: replyToId } = message
  return (
    <PellChipRow
      chips={chips}
      place={chat.place}
      disabled={disabled || isReplying}
      onAction={(id) => act(id)}
      onReply={(label) => void reply(label, { conversationId, replyToId })}
    />
  )
}

/** What an agent offers below its words: first steps, answers, pages, and tools that it would like to run. */
export default function BelowMessage({ chat, message, isLatestOfAgents, isLatestGuide, isBusy }: BelowMessageProps) {
  const { guidingIn } = usePersona(chat)
  if (message.deletedAt || message.senderType !== 'agent' || isFollowUp(message)) return null
  const guide = readPellGuideState(message.metadata)
  const chips = guide ? guide.assistChips : splitPellMessageChips(message.contentText).chips
  const proposal = isImagePending(message) ? undefined : parseToolProposal(message)
  const hasWelcome = shownWelcomeActions(message.metadata).length > 0
  if (!hasWelcome && !guide?.choices.length && !chips.length && !proposal) return null

  const isClosed = !chat.rights.write || guidingIn !== null || isBusy
  return (
    <div className="mt-2 grid min-w-0 grid-cols-1 gap-2.5">
      {hasWelcome && <PellWelcomeActions chat={chat} metadata={message.metadata} />}
      {guide && guide.choices.length > 0 && (
        <PellGuideChoices chat={chat} message={message} state={guide} disabled={isClosed || !isLatestGuide} />
      )}
      {chips.length > 0 && (
        <MessageChips chat={chat} message={message} chips={chips} disabled={isClosed || !isLatestOfAgents} />
      )}
      {proposal && (
        <ToolProposalCard
          // The same right that the cloud asks for, unless it says itself who decides.
          proposal={{ canReview: chat.rights.useAi, ...proposal }}
          onAnswer={(answer) => chat.decide(proposal.id, answer)}
        />
      )}
    </div>
  )
}
