/*
 * Gathers what can be offered under a message from three sources: welcome actions and guide state
 * in its metadata, and chips from the guide or from the text itself. Messages of users and
 * follow-ups get nothing, and neither does a message for which all three are empty. Whether the
 * choices and chips can be used depends on rights, on a running guide and on how recent the
 * message is.
 */
import type { ChatMessage } from '../../../api/chat.ts'
import type { BelowMessageProps, Chat } from '../contract.ts'
import { toneOf } from '../logic/author.ts'
import { isFollowUp } from './logic/shown-text.ts'
import { PellGuideChoices } from './guide/PellGuideChoices.tsx'
import type { PellChip } from './logic/chip.ts'
import { readPellGuideState } from './logic/guide-turn.ts'
import { splitPellMessageChips } from './logic/message-chips.ts'
import { shownWelcomeActions } from './logic/welcome.ts'
import { PellChipRow } from './PellChipRow.tsx'
import { PellWelcomeActions } from './PellWelcomeActions.tsx'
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
  // The reply names the conversation and id of the message above the chips, so it stays tied to
  // what it answers.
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

/** What an agent offers below its words: first steps, answers and pages. */
export default function BelowMessage({ chat, message, isLatestOfAgents, isLatestGuide, isBusy }: BelowMessageProps) {
  const { guidingIn } = usePersona(chat)
  const tone = toneOf(message)
  if (tone === 'user' || isFollowUp(message)) return null
  const guide = readPellGuideState(message.metadata)
  // Chips of the guide win over those in the text, even when its list is empty, since `??` falls
  // back only on null or undefined.
  const chips = guide?.assistChips ?? (tone === 'agent' ? splitPellMessageChips(message.contentText).chips : [])
  const hasWelcome = shownWelcomeActions(message.metadata).length > 0
  if (!hasWelcome && !guide?.choices.length && !chips.length) return null

  // A guide running in any conversation closes these, not just one running here. Older choices and
  // chips stay visible but disabled.
  const isClosed = !chat.rights.write || guidingIn !== null || isBusy
  return (
    <div className="mt-2 grid min-w-0 gap-2.5">
      {hasWelcome && <PellWelcomeActions chat={chat} metadata={message.metadata} />}
      {guide && guide.choices.length > 0 && (
        <PellGuideChoices chat={chat} message={message} state={guide} disabled={isClosed || !isLatestGuide} />
      )}
      {chips.length > 0 && (
        <MessageChips chat={chat} message={message} chips={chips} disabled={isClosed || !isLatestOfAgents} />
      )}
    </div>
  )
}
