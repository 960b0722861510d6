/*
 * Holds the queries of the assistant's views and the means to change their cached results. The
 * views read through the hooks. After a change, `put` writes the cloud's answer straight into the
 * cache, while `reload` marks results stale so that they are fetched again. Both find a result by
 * its key, so the words in the keys have to agree.
 */
import { useQueryClient } from '@tanstack/react-query'
import {
  getAdminPellAnalytics,
  getAdminPellConfig,
  listAdminPellActions,
  listAdminPellConversations,
  listAdminPellKnowledge,
  type PellConversation,
} from '../../../api/admin-pell.ts'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { usePages, type PagedList } from '../kit/paged-list.ts'

// Each result loads, fails and is tried again by itself: without figures the assistant can still be switched off.
export const usePellConfig = () => useAdminLoad(['pell', 'config'], getAdminPellConfig, 'admin.pell.loadError')
export const usePellAnalytics = () =>
  useAdminLoad(['pell', 'analytics'], () => getAdminPellAnalytics(), 'admin.pell.loadError')
export const usePellKnowledge = () =>
  useAdminLoad(['pell', 'knowledge'], listAdminPellKnowledge, 'admin.pell.loadError')
export const usePellActions = () => useAdminLoad(['pell', 'actions'], listAdminPellActions, 'admin.pell.loadError')

const PAGE = 30

export interface ConversationPlace {
  page: number
  search: string
}

export function usePellConversations(
  { page, search }: ConversationPlace,
  setPage: (page: number) => void,
): PagedList<PellConversation> {
  // Search and page are both in the key, so each pair is cached by itself.
  const load = useAdminLoad(
    ['pell', 'conversations', search, page],
    async (signal) => {
      // An empty search is sent as undefined, as no filter. `items` is renamed to `data`, and the
      // counts are passed on beside it.
      const { items, ...counts } = await listAdminPellConversations(page, PAGE, search || undefined, { signal })
      return { data: items, ...counts }
    },
    'admin.pell.loadError',
  )
  return usePages(load, { list: `pell ${search}`, page, setPage })
}

/**
 * Conversations are missing here because they are cached per search and page: there is no single
 * result for `put` to write.
 */
type Kept = 'config' | 'knowledge' | 'actions'

export function usePellCache() {
  const queries = useQueryClient()
  return {
    /** Shows what the cloud has just answered. What was asked before that is dropped: it would put the old back. */
    async put<Data>(what: Kept, change: (now: Data | undefined) => Data | undefined) {
      const queryKey = ['admin', 'pell', what]
      await queries.cancelQueries({ queryKey })
      queries.setQueryData<Data>(queryKey, change)
    },
    // Keys match by their beginning: 'conversations' reaches every search and page of them, and
    // without an argument everything of the assistant is marked stale.
    reload: (what?: Kept | 'conversations') =>
      queries.invalidateQueries({ queryKey: ['admin', 'pell', ...(what ? [what] : [])] }),
  }
}
