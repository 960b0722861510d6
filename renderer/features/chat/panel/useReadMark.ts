/*
 * Returns a function that reports the newest message as read, and does so only when the window is
 * visible and focused. A ref remembers the id that was reported last, so that repeated calls for
 * one message send one request.
 */
import { useRef } from 'react'
import { markChatConversationRead } from '../../../api/chat.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import type { Chat } from '../contract.ts'
import type { HeldMessage } from '../logic/message-list.ts'

/** Marks the newest message as read while somebody looks at it. */
export function useReadMark(chat: Chat, conversationId: string, messages: readonly HeldMessage[], refresh: () => void) {
  const marked = useRef('')
  const last = messages.findLast(({ sending }) => !sending)
  async function mark() {
    const isSeen = document.visibilityState === 'visible' && document.hasFocus()
    if (chat.rights.isSupport || !isSeen || !last || last.id === marked.current) return
    // Set before the request starts, so that a second call meanwhile returns early.
    marked.current = last.id
    const { orgSlug, wsSlug } = chat.place
    try {
      await sendAgainIfLost(async () => {
        // Sent after the mark of a newer message, it would make that one unread.
        if (marked.current === last.id) await markChatConversationRead(orgSlug, wsSlug, conversationId, last.id)
      })
      refresh()
    } catch (error) {
      // A newer message has taken over the mark, and its own request reports what fails. Otherwise
      // the mark is emptied so that the next call tries again.
      if (marked.current !== last.id) return
      marked.current = ''
      chat.tell(safeErrorMessage(error, text('api.chat.markReadError')))
    }
  }
  return () => void mark()
}
