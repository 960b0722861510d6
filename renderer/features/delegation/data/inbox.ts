import { useInfiniteQuery, useQuery, type InfiniteData } from '@tanstack/react-query'
import { useEffect } from 'react'
import {
  fetchDelegationDelivery,
  listDelegation,
  type DelegationDelivery,
  type DelegationListPage,
} from '../../../api/delegation.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { DELEGATION_REFRESH_EVENT } from '../../../shell/delegation/delegation-count.ts'
import { inboxKey, type Place } from './place.ts'

const POLL_MS = 30_000

/** What waits, with as many pages of deliveries as were asked for. */
export function useInbox(place: Place) {
  const { refresh, reload } = useLiveList(inboxKey(place))
  const queryKey = [...inboxKey(place), 'list']
  const { change } = useLiveList<InfiniteData<DelegationListPage>>(queryKey)
  const list = useInfiniteQuery({
    queryKey,
    queryFn: ({ pageParam, signal }) => listDelegation(place, pageParam, signal),
    initialPageParam: null as string | null,
    getNextPageParam: ({ nextCursor }) => nextCursor,
    refetchInterval: POLL_MS,
  })
  useEffect(() => {
    window.addEventListener(DELEGATION_REFRESH_EVENT, refresh)
    return () => window.removeEventListener(DELEGATION_REFRESH_EVENT, refresh)
  }, [refresh])

  const pages = list.data?.pages ?? []
  const deliveries = new Map<string, DelegationDelivery>()
  // A delivery that moved on to the next page while it was read counts once.
  for (const delivery of pages.flatMap((page) => page.deliveries))
    if (!deliveries.has(delivery.id)) deliveries.set(delivery.id, delivery)
  return {
    items: pages.at(-1)?.items ?? [],
    deliveries: [...deliveries.values()],
    isLoaded: list.data !== undefined,
    /** Changes with every answer of the cloud. */
    readAt: list.dataUpdatedAt,
    isLoading: list.isFetching,
    error: list.error,
    hasMore: list.hasNextPage,
    loadMore: () => void list.fetchNextPage(),
    refresh: () => void reload(),
    /** Takes items out that nobody waits for any more, whatever an older answer says. */
    drop: (ids: readonly string[]) =>
      change((data) => ({
        ...data,
        pages: data.pages.map((page) => ({ ...page, items: page.items.filter(({ id }) => !ids.includes(id)) })),
      })),
  }
}

export type Inbox = ReturnType<typeof useInbox>

/** One delivery in full, as new as the list beside it. What is known of it stays on the screen while it is read again. */
export const useDelivery = (place: Place, deliveryId: string | undefined) =>
  useQuery({
    queryKey: [...inboxKey(place), 'delivery', deliveryId],
    queryFn: ({ signal }) => fetchDelegationDelivery(place, deliveryId!, signal),
    enabled: deliveryId !== undefined,
    refetchInterval: POLL_MS,
  })
