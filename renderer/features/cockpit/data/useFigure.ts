import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react'
import { liveList } from '../../../core/live-list.ts'
import type { CockpitWidgetData } from '../widget-data.ts'

const MINUTE_MS = 60_000

/** Whose figures they are. */
export type FigurePlace = Pick<CockpitWidgetData, 'orgSlug' | 'wsSlug' | 'projectId'>

/**
 * When the cockpit's own data was read last. An equal answer leaves the dashboard the same object, and the cards behind a
 * chart may have changed all the same.
 */
function useReadAt({ orgSlug, wsSlug, projectId }: FigurePlace) {
  const queries = useQueryClient()
  const key = projectId ? ['project-dashboard', orgSlug, wsSlug, projectId] : ['dashboard', orgSlug, wsSlug]
  const readAt = () => queries.getQueryState(key)?.dataUpdatedAt ?? 0
  return useSyncExternalStore((tell) => queries.getQueryCache().subscribe(tell), readAt)
}

/**
 * An answer that widgets with the same question share. It is read again when the cockpit's own data was, but once a
 * minute at most, or after another rest; what was there stays until then, and when that fails.
 */
export function useFigure<Result>(
  place: FigurePlace,
  key: readonly unknown[],
  ask: (() => Promise<Result | null | undefined>) | null,
  restMs = MINUTE_MS,
) {
  const queries = useQueryClient()
  const queryKey = ['cockpit-figure', ...key]
  const query = useQuery({
    queryKey,
    queryFn: async () => (await ask!()) ?? null,
    enabled: ask !== null,
    staleTime: restMs,
  })
  const readAt = useReadAt(place)
  const isFirst = useRef(true)
  const renew = useEffectEvent(() => {
    const state = queries.getQueryState(queryKey)
    const answeredAt = state?.dataUpdatedAt ?? 0
    // One that comes back to the screen may have missed a change; a new one asks anyway.
    const isNewest = isFirst.current && (readAt <= answeredAt || state?.fetchStatus === 'fetching')
    isFirst.current = false
    if (isNewest) return undefined
    const wait = Math.max(0, answeredAt + restMs - Date.now())
    const timer = setTimeout(() => liveList(queries, queryKey).refresh(), wait)
    return () => clearTimeout(timer)
  })
  useEffect(() => renew(), [readAt])
  return query
}
