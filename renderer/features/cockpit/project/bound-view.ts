import { useEffect, useEffectEvent, useRef } from 'react'
import { listScopeViews, type ScopeView } from '../../../api/scopes.ts'
import { useSupportAccess } from '../../../contexts/support-access.tsx'
import { useProjectData, useScopeOperations } from '../../projects/public.ts'
import type { CockpitViews } from '../data/views.ts'

const boundTo = ({ settings }: ScopeView) => settings.cockpitViewId

/**
 * Each statistics view of a project shows a cockpit of its own: the one that it had, else a free one, else a copy of the
 * default. Everybody then finds the same there.
 */
export function useBoundView(view: ScopeView, { views, isLoading, choose, create }: CockpitViews) {
  const { orgSlug, wsSlug, projectId, allViews } = useProjectData()
  const { updateView } = useScopeOperations()
  const isLookingOn = Boolean(useSupportAccess()?.currentSupportAccess)
  const hasTried = useRef(false)

  const others = new Set(allViews.filter(({ id, type }) => type === 'stats' && id !== view.id).map(boundTo))
  const free = views.filter(({ id }) => !others.has(id))
  const fallback = views.find(({ isDefault }) => isDefault) ?? views[0]
  const own = views.find(({ id }) => id === boundTo(view))
  const next = own ?? free.find(({ isDefault }) => isDefault) ?? free[0]

  /** Nobody has asked for it: what a colleague has bound meanwhile stays. */
  const keep = async (cockpitViewId: string) => {
    const newest = await listScopeViews(orgSlug, wsSlug, projectId, view.scopeId)
    const fresh = newest.find(({ id }) => id === view.id)
    if (fresh && boundTo(fresh) === boundTo(view))
      await updateView?.(fresh, { settings: { ...fresh.settings, cockpitViewId } })
  }
  const bind = (cockpitViewId: string) => {
    choose(cockpitViewId)
    if (cockpitViewId !== boundTo(view) && updateView) void keep(cockpitViewId).catch(() => {})
  }
  const settle = useEffectEvent(() => {
    if (next) return bind(next.id)
    if (!fallback) return
    if (hasTried.current || isLookingOn || !updateView) return choose(fallback.id)
    hasTried.current = true
    void create(view.name, fallback.layout).then(bind, () => choose(fallback.id))
  })
  const key = `${next?.id ?? ''} ${fallback?.id ?? ''} ${boundTo(view) ?? ''}`
  useEffect(() => {
    if (!isLoading) settle()
  }, [isLoading, key])
  return next ?? fallback ?? null
}
