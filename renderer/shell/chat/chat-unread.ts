import { useQuery } from '@tanstack/react-query'
import { listChatConversations } from '../../api/chat.ts'
import { useOptionalAppChat } from '../../contexts/app-chat.ts'
import { useFramePlace } from '../frame/frame-place.ts'

const EVERY_MS = 45_000

/** Whoever hears of a new message refreshes the live list of this key. */
export const CHAT_UNREAD_KEY = ['chat-unread']

export const sumUnreadCounts = (conversations: readonly { unreadCount?: number }[]) =>
  conversations.reduce((sum, { unreadCount = 0 }) => sum + Math.max(0, unreadCount), 0)

/** How many messages wait in the workspace's chat; none as long as there is no chat. */
export function useChatUnread(): number {
  const { orgSlug, wsSlug } = useFramePlace()
  const { data } = useQuery({
    queryKey: [...CHAT_UNREAD_KEY, orgSlug, wsSlug],
    queryFn: async () => sumUnreadCounts((await listChatConversations(orgSlug, wsSlug)).conversations),
    enabled: useOptionalAppChat() !== null && wsSlug !== '',
    refetchInterval: EVERY_MS,
  })
  return data ?? 0
}
