import { useEffect } from 'react'
import { useOptionalAppChat } from '../../contexts/app-chat.ts'
import { useChatConversations, type ChatConversationList } from '../../contexts/chat-list.ts'
import { warnFailure } from '../../core/warnings.ts'
import { useFramePlace } from '../frame/frame-place.ts'

const sumUnreadCounts = ({ conversations }: ChatConversationList) =>
  conversations.reduce((sum, { unreadCount }) => sum + Math.max(0, unreadCount ?? 0), 0)

/** How many messages wait in the workspace's chat; none as long as there is no chat. */
export function useChatUnread(): number {
  const place = useFramePlace()
  const { data, error } = useChatConversations(place, {
    enabled: useOptionalAppChat() !== null,
    select: sumUnreadCounts,
  })
  // The last count stays until the next event.
  useEffect(() => {
    if (error) warnFailure('chat unread refresh', error)
  }, [error])
  return data ?? 0
}
