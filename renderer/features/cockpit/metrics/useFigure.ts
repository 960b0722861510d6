import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react'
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
 * minute at most; what was there stays until then, and when that fails.
 */
export function useFigure<Result>(
  place: FigurePlace,
  key: readonly unknown[],
  ask: (() => Promise<Result | null | undefined>) | null,
) {
  const queries = useQueryClient()
  const queryKey = ['cockpit-figure', ...key]
  const query = useQuery({
    queryKey,
    queryFn: async () => (await ask!()) ?? null,
    enabled: ask !== null,
    staleTime: MINUTE_MS,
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
    const wait = Math.max(0, answeredAt + MINUTE_MS - Date.now())
    const timer = setTimeout(() => void queries.invalidateQueries({ queryKey }), wait)
    return () => clearTimeout(timer)
  })
  useEffect(() => renew(), [readAt])
  return query
}
