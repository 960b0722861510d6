import { useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { listChatMessages } from '../../../api/chat.ts'
import { liveList } from '../../../core/live-list.ts'
import type { ChatPlace } from '../contract.ts'
import { addOlder, mergePage, type HeldMessages } from '../logic/message-list.ts'

const PAGE = 60
const KEPT_MS = 30 * 60_000

export const messagesKey = ({ orgSlug, wsSlug }: ChatPlace, conversationId: string) => [
  'chat-messages',
  orgSlug,
  wsSlug,
  conversationId,
]

/** The messages of one conversation, also of one that nobody looks at. */
export const messagesOf = (queries: QueryClient, place: ChatPlace, conversationId: string) =>
  liveList<HeldMessages>(queries, messagesKey(place, conversationId))

/** Reads the open conversation. One that was open before shows at once, and is then read again. */
export function useChatMessages(place: ChatPlace, conversationId: string) {
  const queries = useQueryClient()
  const { orgSlug, wsSlug } = place
  const queryKey = messagesKey(place, conversationId)
  const query = useQuery({
    queryKey,
    queryFn: async ({ signal }) => {
      const page = await listChatMessages(orgSlug, wsSlug, conversationId, { limit: PAGE, signal })
      return mergePage(queries.getQueryData<HeldMessages>(queryKey), page)
    },
    enabled: conversationId !== '' && orgSlug !== '' && wsSlug !== '',
    gcTime: KEPT_MS,
    // The merge keeps what is unchanged; comparing thousands of messages once more takes longer than drawing them.
    structuralSharing: false,
  })
  const list = messagesOf(queries, place, conversationId)
  const [older, setOlder] = useState<{ of: string; state: 'loading' | 'failed' }>()
  const olderState = older?.of === conversationId ? older.state : undefined

  /** Tells whether they came. */
  async function loadOlder(): Promise<boolean> {
    const first = query.data?.messages.find(({ sending }) => !sending)
    if (!first || !query.data?.hasMore || olderState === 'loading') return false
    setOlder({ of: conversationId, state: 'loading' })
    try {
      const before = { before: first.createdAt, beforeId: first.id, limit: PAGE }
      const page = await listChatMessages(orgSlug, wsSlug, conversationId, before)
      list.change((held) => addOlder(held, first.id, page), { isWhole: true })
      setOlder((now) => (now?.of === conversationId ? undefined : now))
      return true
    } catch {
      setOlder((now) => (now?.of === conversationId ? { of: conversationId, state: 'failed' } : now))
      return false
    }
  }
  return { ...query, list, loadOlder, olderState }
}
