/*
 * Loads the routing policy and its catalogue for a workspace, lays unsaved changes over the
 * policy, and saves them after a short delay. Changes live in a store outside the component, by
 * workspace, so they outlast it. `arrange` writes to that store, the new render alters the draft
 * key, and autosave then reads the newest policy, merges and sends. On a desktop, local sources
 * are synced first and the catalogue is read again afterwards.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import {
  getAiRouting,
  getAiRoutingCatalog,
  saveAiRouting,
  type AiRouteCandidate,
  type AiRoutingPolicy,
} from '../../../api/ai-config.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { storesByPlace } from '../../../core/kept-stores.ts'
import { useStore } from '../../../core/store.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import {
  mergeChanges,
  normalizeAiRoutes,
  otherAiRoutes,
  withChanges,
  type EditablePurpose,
  type RouteChanges,
} from './routes.ts'

const DELAY_MS = 550

const catalogKey = (orgSlug: string, wsSlug: string) => ['ai-routing-catalog', orgSlug, wsSlug]

/** What isn't saved yet, by workspace: whoever leaves while the cloud is silent finds it as they arranged it. */
const arrangedIn = storesByPlace((): RouteChanges => ({}))

/** Which source serves which purpose, arranged by the person and saved by itself. */
export function useRouting(orgSlug: string, wsSlug: string) {
  const t = useText()
  const queries = useQueryClient()
  const desktop = usePlatform()?.desktop
  const queryKey = ['ai-routing', orgSlug, wsSlug]
  const policy = useQuery({ queryKey, queryFn: () => getAiRouting(orgSlug, wsSlug), refetchOnMount: 'always' })
  const catalog = useQuery({
    queryKey: catalogKey(orgSlug, wsSlug),
    queryFn: () => getAiRoutingCatalog(orgSlug, wsSlug),
    refetchOnMount: 'always',
  })
  const arranged = arrangedIn(`${orgSlug}/${wsSlug}`)
  const changes = useStore(arranged)
  const stored = normalizeAiRoutes(policy.data?.routes)
  const routes = withChanges(stored, changes)
  // Built from the normalized routes, as the draft key is: the two are equal exactly when nothing
  // differs, and differences that normalizing removes don't count.
  const serverKey = JSON.stringify(stored)

  const { state, error, retry } = useFormAutosave({
    draftKey: JSON.stringify(routes),
    serverKey,
    canSave: policy.data !== undefined,
    delay: DELAY_MS,
    // Nothing to copy: the routes are worked out on each render from the policy and the changes.
    onServerChange() {},
    async save() {
      // Read afresh, because the save replaces the whole policy and the cached one may lack what
      // others did meanwhile. If any request here fails, the changes stay in the store.
      const { routes: newest } = await getAiRouting(orgSlug, wsSlug)
      const next = mergeChanges(normalizeAiRoutes(newest), changes)
      const saved = await saveAiRouting(orgSlug, wsSlug, [...next, ...otherAiRoutes(newest)])
      queries.setQueryData<AiRoutingPolicy>(queryKey, saved)
      // Compares the lists by identity: a purpose arranged again while the save was running has a
      // new list and stays unsaved. The saved policy is put in the cache before this, so that the
      // old order doesn't come back for a moment.
      arranged.set((now) =>
        Object.fromEntries(
          Object.entries(now).filter(
            ([purpose, { candidates }]) => changes[purpose as EditablePurpose]?.candidates !== candidates,
          ),
        ),
      )
      void queries.invalidateQueries({ queryKey: catalogKey(orgSlug, wsSlug) })
    },
  })

  /** Tells the cloud what this computer offers now, before the catalogue is read again. */
  const sync = useQuery({
    queryKey: ['runner-sync', orgSlug, wsSlug],
    queryFn: async () => {
      const subject = 'desktop local runner sync before AI routing load'
      // A failed sync only warns, and the catalogue is still read again.
      await desktop?.localRunners.sync({ forceRefresh: true }).catch(warnOnFailure(subject))
      void queries.invalidateQueries({ queryKey: catalogKey(orgSlug, wsSlug) })
      return null
    },
    enabled: Boolean(desktop),
    gcTime: 0,
  })

  const loadError = policy.error ?? catalog.error
  return {
    routes,
    isKnown: policy.data !== undefined,
    isLoading: sync.isFetching || policy.isFetching || catalog.isFetching,
    catalog: catalog.data,
    loadError: loadError ? safeErrorMessage(loadError, t('common.loadingError')) : '',
    async refresh() {
      // Waits for the sync, so that the catalogue read next can include what it reported.
      if (desktop) await sync.refetch()
      await Promise.all([policy.refetch(), catalog.refetch()])
    },
    /** What is offered has changed in the cloud. */
    reread: () => void catalog.refetch(),
    // What has just been loaded is nobody's change.
    state: state === 'pending' && Object.keys(changes).length === 0 ? 'idle' : state,
    saveError: error ? safeErrorMessage(error, t('common.error')) : '',
    retry,
    arrange(purpose: EditablePurpose, candidates: AiRouteCandidate[]) {
      const before = stored.find((route) => route.purpose === purpose)!.candidates
      // Taken from the store, not from the last render, so that two calls in a row build on each
      // other.
      const last = arranged.get()[purpose]
      // Starting from A, arranging B and then C leaves `own` as A, B and `candidates` as C. The
      // merge needs B as well, since it may have been saved without an answer.
      const own = last ? [...last.own, last.candidates] : [before]
      const next = { ...arranged.get(), [purpose]: { candidates, own } }
      // Put back before it was sent, it is no change any more: it would undo what others arrange later.
      const isUnsent = state === 'idle' || state === 'pending'
      // All purposes are compared, not just this one, so everything is cleared only when none
      // differs from the stored policy.
      arranged.set(isUnsent && JSON.stringify(withChanges(stored, next)) === serverKey ? {} : next)
    },
  }
}

export type Routing = ReturnType<typeof useRouting>
