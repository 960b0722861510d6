/*
 * Draws the button that opens and closes the chat, with the unread count on its corner. The open
 * state and the toggle both come from the chat context.
 */
import { MessageCircle } from 'lucide-react'
import { useOptionalAppChat } from '../../contexts/app-chat.ts'
import { useOptionalPermissions } from '../../contexts/permissions.ts'
import { useText } from '../../core/i18n.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { ON_CORNER, UnreadPill } from '../activity/UnreadPill.tsx'
import { useChatUnread } from '../chat/chat-unread.ts'

/** Opens the workspace's chat; the persona of the assistant comes to rest on it. */
export function ChatToggle() {
  const t = useText()
  const chat = useOptionalAppChat()
  const unread = useChatUnread()
  const { can } = useOptionalPermissions()
  // Nothing is drawn without a chat or the right to read it. The test follows the hooks, which
  // must run on each render.
  if (!chat || !can('chat.read')) return null
  return (
    <span className="relative inline-flex">
      <IconButton
        icon={<MessageCircle />}
        label={t(chat.open ? 'appChat.close' : 'appChat.open')}
        tooltipPosition="bottom"
        selected={chat.open}
        data-pell-dock-cible=""
        onClick={chat.toggleChat}
      />
      <UnreadPill count={unread} className={ON_CORNER} />
    </span>
  )
}
