import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react'
import { useLocation } from 'react-router'
import type { Scope, ScopeView } from '../../../api/scopes.ts'
import type { Project } from '../../../api/projects.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useRouterHistory, useUpdateSearchParams } from '../../../contexts/url-state.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { lastProjectPath, NAV_RECORDED_EVENT } from '../../../core/recent-nav.ts'
import { defaultScopeOf, findPlace, PLACE_KEYS, type Found } from '../logic/address.ts'
import { resolveProjectExperience } from '../logic/experience.ts'
import { allowedPanel } from '../logic/panels.ts'
import type { ProjectPlace } from '../page-context.ts'
import { projectKeys, type ProjectId } from './records.ts'

interface Known {
  project: Project
  scopes: readonly Scope[]
  views: readonly ScopeView[]
  isDeletionBlocked: boolean
}

/**
 * Looks once more for a board or a view that the lists don't have: somebody may have just made it. Answers whether that
 * is still to be seen.
 */
function useSecondLook(id: ProjectId, missing: string | undefined) {
  const keys = projectKeys(id)
  const scopes = useLiveList(keys.scopes)
  const views = useLiveList(keys.views)
  const { isPending } = useQuery({
    queryKey: ['missing-place', ...Object.values(id), missing],
    queryFn: async () => {
      await Promise.allSettled([scopes.reload(), views.reload()])
      return true
    },
    enabled: missing !== undefined,
    staleTime: Infinity,
    gcTime: 0,
  })
  return missing !== undefined && isPending
}

const hearVisits = (onChange: () => void) => {
  window.addEventListener(NAV_RECORDED_EVENT, onChange)
  return () => window.removeEventListener(NAV_RECORDED_EVENT, onChange)
}

/** The query with which the person left the project, for an address that names no place in it. */
export function useLeftPlace(projectId: string) {
  const query = new URLSearchParams(useLocation().search)
  const isNamed = query.has('scope') || query.has('view')
  const path = useSyncExternalStore(hearVisits, () => (isNamed ? null : lastProjectPath(projectId)))
  return path === null ? null : new URLSearchParams(path.split('?')[1])
}

const CORRECTED_AFTER_MS = 50

/** Puts the address right. What it should say is on the screen already. */
function useCorrectedAddress({ correction }: Found, isReady: boolean) {
  const { pathname, search } = useLocation()
  const history = useRouterHistory()
  const updateSearchParams = useUpdateSearchParams()
  const correct = useEffectEvent(() => {
    // Somebody who is on the way to another project already isn't taken back.
    if (!correction || history.location.pathname !== pathname) return
    updateSearchParams(
      (query) => {
        for (const [name, value] of Object.entries(correction))
          if (value === null) query.delete(name)
          else query.set(name, value)
      },
      { replace: true },
    )
  })
  const wanted = correction && JSON.stringify(correction)
  useEffect(() => {
    if (!wanted || !isReady) return
    // Each change of the address draws the page anew: it comes after what the person has come to see.
    const timer = setTimeout(correct, CORRECTED_AFTER_MS)
    return () => clearTimeout(timer)
  }, [wanted, isReady, search])
}

/** Where the person is, read from the address. It is sure once the address says what is shown. */
export function useAddressPlace(id: ProjectId, { project, scopes, views, isDeletionBlocked }: Known) {
  const query = new URLSearchParams(useLocation().search)
  const updateSearchParams = useUpdateSearchParams()
  const can = useProjectAbilities()
  const [panelScopeId, setPanelScopeId] = useState<string | null>(null)

  const firstModule = project.kindKey === 'case' ? resolveProjectExperience(project).defaultModule : null
  const left = useLeftPlace(id.projectId)
  const found = findPlace(query, { scopes, views, firstModule, left })
  const isMissing = useSecondLook(id, found.missing)
  useCorrectedAddress(found, !isMissing)

  const asked = query.get('projectPanel')
  const panel = allowedPanel(asked, { can, isOwner: project.myRole === 'owner', isBlocked: isDeletionBlocked })
  const isRefused = asked !== null && !panel
  const closePanel = () => updateSearchParams((next) => next.delete('projectPanel'), { replace: true })
  const drop = useEffectEvent(closePanel)
  useEffect(() => {
    if (isRefused) drop()
  }, [isRefused])

  const { module, scope, view } = found
  const go = (place: Record<string, string | undefined>) =>
    updateSearchParams((next) => {
      for (const name of [...PLACE_KEYS, 'projectPanel']) next.delete(name)
      for (const [name, value] of Object.entries(place)) if (value) next.set(name, value)
    })
  /** Only the first board goes without saying. */
  const keptScope = scope && scope.id !== defaultScopeOf(scopes)?.id ? scope.id : undefined

  const place: ProjectPlace = {
    module,
    scope,
    view,
    viewType: module === 'tasks' ? (view?.type ?? null) : null,
    isPlanning: query.get('setup') === 'ai',
    views: views.filter(({ scopeId }) => scopeId === scope?.id),
    cardId: query.get('card'),
    panel,
    panelScopeId,
    showModule: (next) => go({ scope: next === 'tasks' ? scope?.id : keptScope, view: next }),
    showScope: (scopeId) => go({ scope: scopeId }),
    showView: (scopeId, viewId) => go({ scope: scopeId, view: viewId }),
    showDocument: (documentId) => go({ scope: keptScope, view: 'documents', document: documentId }),
    openCard: (cardId, cardPanel) =>
      updateSearchParams((next) => {
        next.set('card', cardId)
        for (const name of ['panel', 'attention']) next.delete(name)
        if (cardPanel) next.set('panel', cardPanel)
      }),
    closeCard: () =>
      updateSearchParams(
        (next) => {
          for (const name of ['card', 'panel', 'attention']) next.delete(name)
          // A link may have named the card alone: what stands below it stays, and so does a file that is open there.
          if (scope && !next.has('scope') && !next.has('view')) next.set('scope', scope.id)
        },
        { replace: true },
      ),
    openPanel(next, scopeId) {
      setPanelScopeId(scopeId ?? null)
      updateSearchParams((now) => now.set('projectPanel', next))
    },
    closePanel,
  }
  // Somebody who has just deleted the open board sees another one at once.
  return { place, isSure: !isMissing && !found.correction }
}
