import { useQuery } from '@tanstack/react-query'
import { listChatConversations, readableConversation, type ChatConversation } from '../api/chat.ts'
import { useLiveList } from '../core/live-list.ts'
import { useChatRealtime } from './chat-link.ts'
import { useSupportAccess } from './support-access.tsx'

export type ChatConversationList = Awaited<ReturnType<typeof listChatConversations>>

/** The one list that the panel, the widgets and the count in the frame read. */
export const chatListKey = (orgSlug: string, wsSlug: string) => ['chat-conversations', orgSlug, wsSlug]

export function upsertConversation(all: ChatConversation[], told: ChatConversation): ChatConversation[] {
  const one = readableConversation(told)
  return all.some(({ id }) => id === one.id)
    ? all.map((known) => (known.id === one.id ? { ...known, ...one } : known))
    : [...all, one]
}

export const withoutConversation = (all: ChatConversation[], id: string) => all.filter((known) => known.id !== id)

/** Whether a platform administrator looks at this workspace: the chat then neither listens nor marks anything as read. */
export function useIsSupport(orgSlug: string, wsSlug: string): boolean {
  const access = useSupportAccess()?.currentSupportAccess
  return access?.organization.slug === orgSlug && access.workspace.slug === wsSlug
}

/** Reads the conversations of a workspace and keeps them up to date. */
export function useChatConversations<Chosen = ChatConversationList>(
  { orgSlug, wsSlug, workspaceId }: { orgSlug: string; wsSlug: string; workspaceId?: string | undefined },
  { enabled = true, select }: { enabled?: boolean; select?: (list: ChatConversationList) => Chosen } = {},
) {
  const queryKey = chatListKey(orgSlug, wsSlug)
  const isOn = enabled && orgSlug !== '' && wsSlug !== ''
  const query = useQuery({
    queryKey,
    queryFn: ({ signal }) => listChatConversations(orgSlug, wsSlug, { signal }),
    enabled: isOn,
    ...(select && { select }),
  })
  const list = useLiveList<ChatConversationList>(queryKey)
  const isSupport = useIsSupport(orgSlug, wsSlug)
  const isOurs = (one: { workspaceId?: string }) => !one.workspaceId || one.workspaceId === workspaceId
  const keep = (conversation: ChatConversation) => {
    if (isOurs(conversation))
      list.change((now) => ({ ...now, conversations: upsertConversation(now.conversations, conversation) }))
  }
  useChatRealtime(isOn && !isSupport ? workspaceId : null, '', {
    on: {
      'chat:conversation.created': keep,
      'chat:conversation.updated': keep,
      'chat:conversation.removed': (gone: { conversationId: string; workspaceId?: string }) => {
        if (isOurs(gone))
          list.change((now) => ({ ...now, conversations: withoutConversation(now.conversations, gone.conversationId) }))
      },
      // What is unread differs for each reader: only the cloud can count it.
      'chat:message.created': list.refresh,
      'chat:message.deleted': list.refresh,
    },
    onMissed: list.refresh,
  })
  return { ...query, list }
}
