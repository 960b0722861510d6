import { useQueryClient } from '@tanstack/react-query'
import {
  readableMessage,
  readableParticipants,
  type AgentAttention,
  type ChatMessage,
  type ChatParticipant,
} from '../../../api/chat.ts'
import { useChatRealtime } from '../../../contexts/chat-link.ts'
import { useChatConversations } from '../../../contexts/chat-list.ts'
import { useOptionalOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { liveList } from '../../../core/live-list.ts'
import { useStore } from '../../../core/store.ts'
import type { Chat } from '../contract.ts'
import { useLive, withAttention } from '../data/live.ts'
import { messagesOf } from '../data/messages.ts'
import { useChatParticipants, usePeople } from '../data/people.ts'
import { buildChatRoster, rosterOfConversation } from '../logic/roster.ts'
import { addMessage, eraseMessage, updateMessage } from '../logic/message-list.ts'
import { toChatSpace } from '../logic/spaces.ts'
import { useReconnect } from './useReconnect.ts'

/** Everything that one chat shows beside its messages, kept up to date. */
export function useChatData(chat: Chat) {
  const { place, rights } = chat
  const { orgSlug, wsSlug, userId } = place
  const queries = useQueryClient()
  const { conversationId, group, problem, focusRequest, saidCount } = useStore(chat.state)

  // An empty workspace tells its id too, so that the first channel shows by itself.
  const current = useOptionalOrgWorkspace()?.currentWorkspace
  const own = current?.slug === wsSlug ? current.id : undefined
  const list = useChatConversations({ orgSlug, wsSlug, workspaceId: own })
  const workspaceId = own ?? list.data?.conversations[0]?.workspaceId
  const all = list.data?.conversations.filter(({ archivedAt }) => !archivedAt)
  const people = usePeople(place, rights.useAi, () => {
    list.list.refresh()
    liveList(queries, ['chat-participants', orgSlug, wsSlug]).refresh()
  })
  const live = useLive(userId, all ?? [], people.running)
  // Only below the first use of the whole list does the compiler know that a look for one of them leaves it as it is.
  const conversation = all?.find(({ id }) => id === conversationId)
  const participants = useChatParticipants(place, conversation?.id ?? '', conversation?.participants)

  /** Conversations that were open before follow too: they show at once when they are opened again. */
  const held = (message: Pick<ChatMessage, 'conversationId'>) => messagesOf(queries, place, message.conversationId)
  const update = (message: ChatMessage) => {
    const readable = readableMessage(message)
    held(message).change((now) => updateMessage(now, readable), { isWhole: true })
  }
  const link = useChatRealtime(rights.isSupport ? null : workspaceId, conversation?.id ?? '', {
    on: {
      ...live.on,
      'chat:agent.attention.updated': (attention: AgentAttention) =>
        list.list.change((now) => ({
          ...now,
          conversations: withAttention(attention.conversationId, attention)(now.conversations),
        })),
      'chat:message.created'(message: ChatMessage) {
        const readable = readableMessage(message)
        held(message).change((now) => addMessage(now, readable), { isWhole: true })
      },
      'chat:message.updated': update,
      'chat:reaction.updated': update,
      'chat:message.deleted': (gone: { id: string; conversationId: string; deletedAt?: string }) =>
        held(gone).change((now) => eraseMessage(now, gone.id, gone.deletedAt)),
      'chat:participants.updated': (told: { conversationId: string; participants: ChatParticipant[] }) => {
        if (told.conversationId !== conversationId) return
        const people = readableParticipants(told.participants)
        participants.list.change(() => people)
      },
    },
    onMissed() {
      live.forget()
      participants.list.refresh()
      if (conversationId) messagesOf(queries, place, conversationId).refresh()
    },
  })

  // What went wrong while the line was cut is no longer so.
  useReconnect(link.state, () => {
    if (chat.state.get().problem) chat.tell(null)
  })

  const roster = buildChatRoster(people.members, people.agents, live.busyAgents, userId)
  const participating = rosterOfConversation(participants.participants, live.busyAgents, userId, rights.write)
  return {
    conversationId,
    group,
    problem,
    focusRequest,
    saidCount,
    list,
    categories: list.data?.categories ?? [],
    conversations: all,
    conversation,
    spaces: (all ?? []).map((one) => toChatSpace(one, userId, live.busyAgents)),
    people,
    roster,
    participants,
    // In a new workspace nobody has said anything yet: there are the people with whom one can begin.
    entries: all && !conversation && rights.write ? roster : participating,
    live,
    link,
  }
}

export type ChatData = ReturnType<typeof useChatData>
