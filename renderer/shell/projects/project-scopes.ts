import { useQueries } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import { listProjectScopes, type Scope } from '../../api/scopes.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import { text } from '../../core/i18n.ts'
import { useFramePlace } from '../frame/frame-place.ts'

const FRESH_MS = 10_000

const inOrder = (scopes: readonly Scope[]) => scopes.toSorted((a, b) => (a.order ?? 0) - (b.order ?? 0))

/** The boards of projects, while somebody looks at them. An answer serves for a moment, a failure never. */
export function useScopesOf(projectIds: readonly string[]) {
  const { orgSlug, wsSlug } = useFramePlace()
  const location = useLocation()
  const lists = useQueries({
    queries: projectIds.map((projectId) => ({
      queryKey: ['scopes', orgSlug, wsSlug, projectId],
      queryFn: () => listProjectScopes(orgSlug, wsSlug, projectId),
      staleTime: FRESH_MS,
      select: inOrder,
    })),
  })
  // A step of the person may have changed them.
  const look = useEffectEvent(() => {
    for (const { isStale, isFetching, refetch } of lists) if (isStale && !isFetching) void refetch()
  })
  useEffect(() => look(), [location])
  return lists.map(({ data, error, isFetching, refetch }) => ({
    scopes: data,
    error: error && !isFetching ? safeErrorMessage(error, text('sidebar.scopesLoadError')) : null,
    retry: () => void refetch(),
  }))
}

export const useProjectScopes = (projectId: string) => useScopesOf([projectId])[0]!

/** Where the person is in the open project: the board of the address, else its first one. */
export function useCurrentScope(scopes: readonly Scope[] | undefined, projectId: string | undefined) {
  const place = useFramePlace()
  const asked = new URLSearchParams(useLocation().search).get('scope')
  if (projectId === undefined || place.projectId !== projectId) return undefined
  return asked ?? scopes?.find(({ isDefault }) => isDefault)?.id
}

export const scopeHref = (wsBase: string, { projectId, id }: Pick<Scope, 'projectId' | 'id'>) =>
  `${wsBase}/projects/${projectId}?scope=${id}`
