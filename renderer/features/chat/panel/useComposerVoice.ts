import { useEffect, useState } from 'react'
import type { Agent } from '../../../api/agents.ts'
import type { ChatConversation, ChatReference } from '../../../api/chat.ts'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import type { Chat, ComposerVoice, VoiceNote } from '../contract.ts'
import { changeDraft, draftScope } from '../data/drafts.ts'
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

/** Whom a spoken command goes to, as of the moment when it was sent. */
interface Aim {
  listener: string | undefined
  isHere: boolean
  references: ChatReference[]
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
  const target = listenerOf(agents)
  const isDirect = hasAgent(conversation, chat.place.userId)

  async function command(
    conversationId: string,
    words: string,
    note: VoiceNote,
    { listener, isHere, references }: Aim,
  ) {
    let to = conversationId
    if (!isHere) {
      if (!listener) throw new UserFacingError(text('appChat.voiceUnavailable'))
      const opened = await chat.openDirect(listener)
      if (!opened) throw new UserFacingError(text('api.chat.openDmError'))
      to = opened.id
    }
    await chat.say(to, {
      text: words,
      references,
      idempotencyKey: crypto.randomUUID(),
      contentJson: {
        appContext: { ...chat.appContext(), inputMode: 'voice' },
        voiceCommand: { source: 'microphone', ...note },
      },
    })
    changeDraft(draftScope(chat.place, conversationId), { text: '', voice: null })
  }
  const create = () => {
    const aim: Aim = { listener: undefined, isHere: false, references: [] }
    const voice = createVoice(chat.place, (id, words, note) => command(id, words, note, aim))
    return { chat, aim, voice }
  }
  const [kept, setKept] = useState(create)
  const now = kept.chat === chat ? kept : create()
  if (now !== kept) setKept(now)
  const { voice, aim } = now
  useEffect(() => voice.open(), [voice])
  const { state, message, stream } = useStore(voice.state)

  const given: ComposerVoice = {
    state,
    message,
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
      Object.assign(aim, { listener: target, isHere: isDirect, references })
      voice.sendNow()
    },
  }
}
