import { useInfiniteQuery, type InfiniteData } from '@tanstack/react-query'
import { listCardActivity, type CardActivityPage } from '../../../api/card-activity.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useCardDetail } from '../../cards/public.ts'
import { isFeedActivity } from '../logic/feed-entries.ts'

const PAGE_SIZE = 30

/** Each item once, however the pages have moved. By itself, so that the same pages give the same list. */
function useItems(data: InfiniteData<CardActivityPage, string | null> | undefined) {
  'use memo'
  const items = new Map((data?.pages ?? []).flatMap((page) => page.items).map((item) => [item.id, item]))
  return [...items.values()].filter(isFeedActivity)
}

/** What happened on the open card, a page at a time: the newest first. */
export function useCardHistory() {
  const { card, project } = useCardDetail()
  const { orgSlug, wsSlug, projectId } = project
  const queryKey = ['card-activity', orgSlug, wsSlug, projectId, card.id]
  const query = useInfiniteQuery({
    queryKey,
    queryFn: ({ pageParam }) =>
      listCardActivity(orgSlug, wsSlug, projectId, card.id, { cursor: pageParam, limit: PAGE_SIZE }),
    initialPageParam: null as string | null,
    getNextPageParam: ({ nextCursor }) => nextCursor,
  })
  const { data, error, isFetchNextPageError } = query
  const list = useLiveList<InfiniteData<CardActivityPage, string | null>>(queryKey)
  const items = useItems(data)
  const say = (fallback: TextKey) => (error ? safeErrorMessage(error, text(fallback)) : null)
  return {
    items,
    /** What can be done about the card's mission. */
    actionState: data?.pages[0]?.missionActionState ?? 'none',
    isLoading: query.isLoading,
    error: isFetchNextPageError ? null : say('card.activity.feedError'),
    /** Why older items could not be read; asked for once more, they may come. */
    olderError: isFetchNextPageError ? say('card.activity.loadMoreError') : null,
    hasOlder: query.hasNextPage,
    /** Nothing older is left to load, after some was. */
    hasAllOfMany: !query.hasNextPage && (data?.pages.length ?? 0) > 1,
    isLoadingOlder: query.isFetchingNextPage,
    loadOlder: () => query.fetchNextPage({ cancelRefetch: false }),
    refresh: list.refresh,
    reload: list.reload,
  }
}
