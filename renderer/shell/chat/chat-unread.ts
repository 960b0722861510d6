import { useOptionalAppChat } from '../../contexts/app-chat.ts'
import { useChatConversations, type ChatConversationList } from '../../contexts/chat-list.ts'
import { useFramePlace } from '../frame/frame-place.ts'

const sumUnreadCounts = ({ conversations }: ChatConversationList) =>
  conversations.reduce((sum, { unreadCount }) => sum + Math.max(0, unreadCount ?? 0), 0)

/** How many messages wait in the workspace's chat; none as long as there is no chat. */
export function useChatUnread(): number {
  const place = useFramePlace()
  const { data } = useChatConversations(place, { enabled: useOptionalAppChat() !== null, select: sumUnreadCounts })
  return data ?? 0
}
