import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import type { Agent } from '../../../api/agents.ts'
import type { ChatConversation, ChatReference } from '../../../api/chat.ts'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import type { Chat, ComposerVoice } from '../contract.ts'
import { draftScope, dropSaid, keepRetryKey } from '../data/drafts.ts'
import { hasArrived } from '../data/send-draft.ts'
import { canRecord, createVoice } from '../data/voice.ts'
import { isPellName } from '../logic/direct.ts'

/** Who listens to a spoken command: the agent at the other end, else the assistant persona, else any agent. */
function listenerOf(agents: readonly Agent[]): string | undefined {
  const able = agents.filter(({ status, mcpOnly, userId }) => status === 'active' && !mcpOnly && userId)
  const pells = able.filter(({ name }) => isPellName(name))
  return (pells.find(({ isSystem }) => isSystem) ?? pells[0] ?? able[0])?.userId
}

const hasAgent = (conversation: ChatConversation | undefined, ownId: string) =>
  conversation?.type === 'dm' &&
  Boolean(conversation.participants?.some(({ userId, user }) => userId !== ownId && user.isAgent && !user.mcpOnly))

/** Whom a spoken command goes to, as of the moment when it was sent `from` another conversation. */
async function openListener(chat: Chat, userId: string | undefined, from: string): Promise<string> {
  if (!userId) throw new UserFacingError(text('appChat.voiceUnavailable'))
  const opened = await chat.openDirect(userId, from)
  if (!opened) throw new UserFacingError(text('api.chat.openDmError'))
  return opened.id
}

interface Options {
  chat: Chat
  conversation: ChatConversation | undefined
  agents: Agent[]
  canWrite: boolean
}

/** Speaking in place of writing. "Send now" is a command to the agent, anything else stands in the draft. */
export function useComposerVoice({ chat, conversation, agents, canWrite }: Options) {
  const t = useText()
  const queries = useQueryClient()
  const target = listenerOf(agents)
  const isDirect = hasAgent(conversation, chat.place.userId)

  const create = () => ({ chat, voice: createVoice(chat.place) })
  const [kept, setKept] = useState(create)
  const now = kept.chat === chat ? kept : create()
  if (now !== kept) setKept(now)
  const { voice } = now
  useEffect(() => voice.open(), [voice])
  const { state, message, stream, of } = useStore(voice.state)

  const given: ComposerVoice = {
    state,
    isHere: of === conversation?.id,
    message: of === conversation?.id ? message : null,
    closeMessage: voice.closeMessage,
    stream,
    unavailable: !canRecord()
      ? t('appChat.voiceUnsupported')
      : canWrite && (isDirect || target)
        ? null
        : t('appChat.voiceUnavailable'),
    toggle: () => void (conversation && voice.toggle(conversation.id)),
  }
  return {
    voice: given,
    /** Sends what is being said, with what was typed before and whom that names. */
    sendNow(references: ChatReference[]) {
      voice.sendNow(async (conversationId, words, note) => {
        const to = isDirect ? conversationId : await openListener(chat, target, conversationId)
        const scope = draftScope(chat.place, conversationId)
        const idempotencyKey = crypto.randomUUID()
        const message = {
          text: words,
          references,
          idempotencyKey,
          contentJson: {
            appContext: { ...chat.appContext(), inputMode: 'voice' },
            voiceCommand: { source: 'microphone', ...note },
          },
        }
        try {
          await chat.say(to, message)
        } catch (error) {
          if (!(await hasArrived(queries, chat.place, to, idempotencyKey))) {
            if (to === conversationId) keepRetryKey(scope, words, idempotencyKey)
            // The one who spoke has been led to the listener, and wouldn't see it where the words are.
            else chat.tell(safeErrorMessage(error, t('appChat.voiceErrorGeneric')))
            throw error
          }
        }
        dropSaid(scope, words)
      })
    },
  }
}
