/*
 * Loads the tool catalogue and the profile list together and turns them into the `Work` that the
 * editor edits. One string key describes the request. An effect starts a read whenever that key
 * changes, and the key is stored with the outcome, so an outcome under another key counts as still
 * loading. Edits go through `change` into the same state as the loaded work, and `reload` alters
 * the key to read again.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { getToolAccessCatalog, listToolAccessProfiles } from '../../../api/tool-access.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { filterCatalogForContext, isReadablePolicy } from '../../../../shared/tool-access/policy.ts'
import type { Source, ToolAccessContext, Work } from '../logic/types.ts'
import { openWork } from '../logic/work.ts'
import { resumeWork } from './kept-draft.ts'

interface Place {
  orgSlug: string
  wsSlug: string
}

interface Desk {
  /** Which load this came from. */
  load: string
  work?: Work
  error?: string
  /** Stays on the desk over a reload, also a failed one. */
  profileId?: string | null | undefined
}

/**
 * The catalogue and the profiles, and what is made of them. The load begun last wins. The first one takes up again
 * what is kept under `draftKey`.
 */
export function useDesk(
  { orgSlug, wsSlug }: Place,
  source: Source,
  context: ToolAccessContext | undefined,
  draftKey: string | undefined,
) {
  const t = useText()
  const [desk, setDesk] = useState<Desk>()
  const [tries, setTries] = useState(0)
  const { agent } = source
  // An agent at hand wins over the context: its id is asked for, and provider and machine are left
  // out. Without one, all three come from the context.
  const agentId = agent?.id ?? context?.agentId
  const provider = agent ? undefined : context?.provider
  const machineId = agent ? undefined : context?.machineId
  // A string compares by value, so a caller that passes new objects with the same fields on each
  // render starts no new read. `tries` is in it only so that a reload differs from the load
  // before.
  const load = JSON.stringify([orgSlug, wsSlug, agentId, provider, machineId, tries])

  const read = useEffectEvent((isLast: () => boolean) => {
    const wanted = { ...(agentId && { agentId }), ...(provider && { provider }), ...(machineId && { machineId }) }
    return Promise.all([getToolAccessCatalog(orgSlug, wsSlug, wanted), listToolAccessProfiles(orgSlug, wsSlug)])
      .then(([catalog, { profiles }]) => {
        if (!isLast()) return
        // The throw ends in the `catch` below, so an agent whose own policy cannot be read gives a
        // load error and no work to edit.
        if (agent?.toolAccessPolicy && !isReadablePolicy(agent.toolAccessPolicy))
          throw new Error(t('agent.toolAccess.errorLoad'))
        const seen = filterCatalogForContext(catalog, context?.includeLocalTools)
        setDesk((last) => {
          // Taken from the state at the moment of the update, so a profile picked while the
          // request was under way is the one reopened.
          const shown = last?.work?.profileId ?? last?.profileId
          const work = openWork(seen, profiles, source, shown)
          // Who loads again has given up what was changed.
          return { load, work: draftKey && shown === undefined ? resumeWork(draftKey, work) : work }
        })
      })
      .catch((error: unknown) => {
        if (!isLast()) return
        const said = safeErrorMessage(error, t('agent.toolAccess.errorLoad'))
        // The failed desk has no work, so the profile id is carried over for the next successful
        // load to reopen.
        setDesk((last) => ({ load, error: said, profileId: last?.work?.profileId ?? last?.profileId }))
      })
  })
  useEffect(() => {
    let isLast = true
    void read(() => isLast)
    // The requests are not aborted; their late answers are dropped by the `isLast` checks.
    return () => void (isLast = false)
  }, [load])

  // Already true in the render where the key changes, before the effect has run, so work of the
  // former place is not handed out under the new one.
  const isLoading = desk?.load !== load
  return {
    isLoading,
    work: isLoading ? undefined : desk.work,
    error: isLoading ? undefined : desk.error,
    change: (next: (work: Work) => Work) => setDesk((last) => (last?.work ? { ...last, work: next(last.work) } : last)),
    reload: () => setTries(tries + 1),
  }
}
