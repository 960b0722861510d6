/*
 * Reads memories through React Query, as a filtered list or one at a time. Both hooks keep their
 * entries under one key prefix for the workspace, so a reload of the list or a replaced memory can
 * address them together.
 */
import { keepPreviousData, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { getMemory, listMemories, type AgentMemory, type MemoryHorizon } from '../../../api/memory.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { liveList } from '../../../core/live-list.ts'
import { memoryStatusesForFilter, type MemoryOriginFilter, type MemoryReviewFilter } from './vocabulary.ts'

/**
 * There is no paging here: what lies beyond this limit is reached by narrower filters.
 */
const SHOWN = 80

/** Lists and details begin with it: what is decided on one memory may change others. */
const allKey = (orgSlug: string, wsSlug: string) => ['memories', orgSlug, wsSlug]

export interface MemoryFilterState {
  search: string
  review: MemoryReviewFilter
  origin: MemoryOriginFilter
  horizon: MemoryHorizon | 'all'
}

export function useMemories(orgSlug: string, wsSlug: string, agentConfigId: string | undefined, on: MemoryFilterState) {
  const t = useText()
  const queries = useQueryClient()
  // Trimmed before it enters the key, so that "tea" and "tea " share one cache entry.
  const q = on.search.trim()
  const { data, error, isPending, isPlaceholderData } = useQuery({
    queryKey: [...allKey(orgSlug, wsSlug), 'list', agentConfigId, q, on.review, on.origin, on.horizon],
    // A filter on "all" is left out of the request, except for the review, which becomes a list of
    // statuses. "captured" asks for `distilled: true`, "proposed" for `distilled: false`.
    queryFn: () =>
      listMemories(orgSlug, wsSlug, {
        q,
        ...(agentConfigId && { agentConfigId }),
        statuses: memoryStatusesForFilter(on.review),
        ...(on.horizon !== 'all' && { horizons: [on.horizon] }),
        ...(on.origin !== 'all' && { distilled: on.origin === 'captured' }),
        limit: SHOWN,
      }),
    placeholderData: keepPreviousData,
  })
  // `isPending` is true only until the first data, so a later reload needs its own flag. It also
  // hides the old error while trying again.
  const [isReloading, setReloading] = useState(false)
  return {
    items: data?.items ?? [],
    total: data?.total ?? 0,
    truncated: data?.truncated ?? false,
    isKnown: data !== undefined,
    isLoading: isPending || isPlaceholderData || isReloading,
    error: error && !isReloading ? safeErrorMessage(error, t('common.loadingError')) : '',
    async reload() {
      setReloading(true)
      await liveList(queries, allKey(orgSlug, wsSlug)).reload()
      setReloading(false)
    },
  }
}

/** One memory in full. */
export function useMemory(orgSlug: string, wsSlug: string, memoryId: string) {
  const queries = useQueryClient()
  const queryKey = [...allKey(orgSlug, wsSlug), 'one', memoryId]
  const { data, error, isPending, refetch } = useQuery({
    queryKey,
    queryFn: () => getMemory(orgSlug, wsSlug, memoryId),
  })
  return {
    memory: data,
    error,
    isLoading: isPending,
    reload: refetch,
    /** The cloud answered how it stands now. */
    replace(memory: AgentMemory) {
      // Puts the answer into this memory's own entry first, then refreshes the whole prefix, since
      // lists may now sort it elsewhere.
      liveList<AgentMemory>(queries, queryKey).change(() => memory)
      liveList(queries, allKey(orgSlug, wsSlug)).refresh()
    },
  }
}
