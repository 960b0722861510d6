import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { getLocalRunnerCatalog, type LocalRunnerCatalog } from '../../../api/local-runners.ts'
import { getQuillonBridge } from '../../../core/bridge.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'

const EVERY_MS = 15_000
const NOTHING: LocalRunnerCatalog = { hosts: [], groups: [], models: [], emptyState: { kind: 'open_desktop' } }

/**
 * What the computers of the workspace offer to run agents with, followed while it is enabled and the window is seen.
 * The known models show at once: looking for the tools of this computer takes seconds, and may fail without any harm to
 * what others offer.
 */
export function useLocalRunnerCatalog(orgSlug: string, wsSlug: string, enabled: boolean, isReadOnly = false) {
  const t = useText()
  const queries = useQueryClient()
  const isThorough = useRef(true)
  const [isRefreshing, setRefreshing] = useState(false)
  const isOn = Boolean(enabled && orgSlug && wsSlug)
  const queryKey = ['local-runner-catalog', orgSlug, wsSlug]
  const known = useQuery({
    queryKey,
    queryFn: () => getLocalRunnerCatalog(orgSlug, wsSlug),
    enabled: isOn,
    staleTime: 0,
  })
  /** This computer says what it has, and then the list is read again. */
  const declared = useQuery({
    queryKey: ['local-runner-declaration', orgSlug, wsSlug],
    enabled: isOn,
    staleTime: 0,
    gcTime: 0,
    refetchInterval: EVERY_MS,
    async queryFn() {
      // Who only reads has nothing looked for or sent.
      const sync = isReadOnly ? undefined : getQuillonBridge()?.localRunners.sync
      const forceRefresh = isThorough.current
      isThorough.current = false
      const own = await Promise.resolve(sync?.(forceRefresh ? { forceRefresh } : undefined)).finally(() =>
        queries.refetchQueries({ queryKey, exact: true }),
      )
      return { hostId: own?.id }
    },
  })
  const catalog = (isOn && known.data) || NOTHING
  const isFirst = known.isPending || (declared.isPending && catalog.models.length === 0)
  const failure = isOn ? (known.error ?? declared.error) : null
  return {
    catalog,
    /** This computer, once the cloud knows it. */
    ownHostId: declared.data?.hostId,
    loading: isOn && (isFirst || isRefreshing),
    error: failure ? safeErrorMessage(failure, t('api.agents.fetchLocalModelsError')) : null,
    async refresh() {
      if (!isOn) return
      isThorough.current = true
      setRefreshing(true)
      await declared.refetch()
      setRefreshing(false)
    },
  }
}
