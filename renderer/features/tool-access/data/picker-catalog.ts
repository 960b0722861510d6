/*
 * Loads the catalogue for a place and context, filters it, and reports it to the caller along with
 * a safe default policy made from it. An effect reads anew whenever the string key changes. Unlike
 * the error, the catalogue of the previous load stays available while the next one runs and after
 * it fails.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { getToolAccessCatalog, type ToolAccessPolicy, type ToolCatalog } from '../../../api/tool-access.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useLanguage, useText } from '../../../core/i18n.ts'
import { createSafeToolAccessPolicy, filterCatalogForContext } from '../../../../shared/tool-access/policy.ts'
import type { ToolAccessContext } from '../logic/types.ts'

export type OnReady = (safeDefault: ToolAccessPolicy, catalog: ToolCatalog) => void

interface Loaded {
  catalog?: ToolCatalog | undefined
  /** Of which load the catalogue, or else the failure, is. */
  load: string
  error?: string
}

/** The tools that an agent in this place could be allowed. Only the last of several loads counts. */
export function usePickerCatalog(
  { orgSlug, wsSlug }: { orgSlug: string; wsSlug: string },
  context: ToolAccessContext | null,
  onReady: OnReady | undefined,
) {
  const t = useText()
  const [loaded, setLoaded] = useState<Loaded>()
  const [tries, setTries] = useState(0)
  const { provider, machineId, includeLocalTools } = context ?? {}
  // The language and `includeLocalTools` are not among the arguments of the request, yet a change
  // of either loads again; the latter decides how the reply is filtered.
  const load = JSON.stringify([orgSlug, wsSlug, provider, machineId, includeLocalTools, useLanguage(), tries])

  const read = useEffectEvent((isLast: () => boolean) =>
    getToolAccessCatalog(orgSlug, wsSlug, { ...(provider && { provider }), ...(machineId && { machineId }) })
      .then((reply) => {
        if (!isLast()) return
        const catalog = filterCatalogForContext(reply, includeLocalTools)
        setLoaded({ load, catalog })
        // Called after each load that counts, retries included, so the caller must expect it more
        // than once.
        onReady?.(createSafeToolAccessPolicy(catalog), catalog)
      })
      .catch((error: unknown) => {
        if (!isLast()) return
        const said = safeErrorMessage(error, t('agent.toolAccess.errorLoad'))
        // Keeps the earlier catalogue beside the error; after a failed first load there is none.
        setLoaded((last) => ({ load, catalog: last?.catalog, error: said }))
      }),
  )
  useEffect(() => {
    let isLast = true
    void read(() => isLast)
    return () => void (isLast = false)
  }, [load])

  // Also true before the first answer, when `loaded` is undefined.
  const isLoading = loaded?.load !== load
  return {
    catalog: loaded?.catalog,
    isLoading,
    error: isLoading ? undefined : loaded.error,
    retry: () => setTries(tries + 1),
  }
}
