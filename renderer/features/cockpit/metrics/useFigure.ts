import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'

const MINUTE_MS = 60_000

/**
 * An answer that widgets with the same question share. It is read again when the cockpit's own data has changed, but
 * once a minute at most; what was there stays until then, and when that fails.
 */
export function useFigure<Result>(
  key: readonly unknown[],
  ask: (() => Promise<Result | undefined>) | null,
  changed: unknown,
) {
  const queries = useQueryClient()
  const queryKey = ['cockpit-figure', ...key]
  const query = useQuery({
    queryKey,
    queryFn: async () => (await ask!()) ?? null,
    enabled: ask !== null,
    staleTime: MINUTE_MS,
  })
  const isFirst = useRef(true)
  const renew = useEffectEvent(() => {
    const state = queries.getQueryState(queryKey)
    const age = Date.now() - (state?.dataUpdatedAt ?? 0)
    const wait = setTimeout(() => void queries.invalidateQueries({ queryKey }), Math.max(0, MINUTE_MS - age))
    return () => clearTimeout(wait)
  })
  useEffect(() => {
    if (!isFirst.current) return renew()
    isFirst.current = false
    return undefined
  }, [changed])
  return query
}
