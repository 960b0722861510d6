import { useQuery, useQueryClient, type RefetchOptions } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { listWorkspaceProjects, type Project } from '../../api/projects.ts'
import { useNotifications } from '../../contexts/notifications.tsx'
import { isAbortError, safeErrorMessage } from '../../core/errors.ts'
import { text } from '../../core/i18n.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { followProjects, type ProjectsEvent } from './projects-link.ts'

type Projects = readonly Project[]

const NONE: Projects = []

/** The first of each id stays. */
export const uniqueById = <Item extends { id: string }>(items: readonly Item[]): Item[] => {
  const known = new Set<string>()
  return items.filter(({ id }) => !known.has(id) && known.add(id))
}

/** The list after something happened to one of its projects. */
export function changeProjects(projects: Projects, event: ProjectsEvent): Projects {
  switch (event.type) {
    case 'created':
      return uniqueById([event.project, ...projects])
    case 'updated':
      return projects.map((project) => (project.id === event.project.id ? { ...project, ...event.project } : project))
    case 'deleted':
      return projects.filter(({ id }) => id !== event.id)
    case 'denied':
    case 'missed':
      return projects
  }
}

/** The projects and cases of the workspace, as the cloud orders them and new ones first. One list serves the page. */
export function useProjectList() {
  const { orgSlug, wsSlug } = useFramePlace()
  const queries = useQueryClient()
  const queryKey = ['projects', orgSlug, wsSlug]
  const { data, isError, errorUpdatedAt, error, isLoading, refetch } = useQuery({
    queryKey,
    queryFn: async (): Promise<Projects> => uniqueById(await listWorkspaceProjects(orgSlug, wsSlug)),
    enabled: Boolean(orgSlug && wsSlug),
    // Whoever holds the frame keeps it up to date.
    staleTime: Infinity,
  })
  return {
    projects: data ?? NONE,
    isLoading,
    loadFailed: isError,
    failure: isError ? { error, at: errorUpdatedAt } : null,
    reload: (options?: RefetchOptions) => void refetch(options),
    change(event: ProjectsEvent) {
      const isOnItsWay = queries.isFetching({ queryKey }) > 0
      queries.setQueryData<Projects>(queryKey, (projects) => projects && changeProjects(projects, event))
      // An answer that left the cloud before the change would undo it.
      if (isOnItsWay) void refetch()
    },
  }
}

/** For the frame alone: loads the list anew, follows what happens to it, and says when that fails. */
export function useLiveProjectList() {
  const { workspaceId, wsBase } = useFramePlace()
  const { addNotification } = useNotifications()
  const { failure, reload, change } = useProjectList()

  const load = useEffectEvent(() => reload({ cancelRefetch: false }))
  useEffect(() => {
    if (wsBase) load()
  }, [wsBase])

  const failedAt = failure?.at
  const complain = useEffectEvent(() => {
    if (failure && !isAbortError(failure.error))
      addNotification({ type: 'error', message: safeErrorMessage(failure.error, text('api.projects.fetchError')) })
  })
  useEffect(() => {
    if (failedAt) complain()
  }, [failedAt])

  const hear = useEffectEvent((event: ProjectsEvent) => {
    if (event.type === 'denied') addNotification({ type: 'error', message: text('realtime.joinDenied') })
    else if (event.type === 'missed') reload()
    else change(event)
  })
  useEffect(() => (workspaceId ? followProjects(workspaceId, (event) => hear(event)) : undefined), [workspaceId])

  const hearScreen = useEffectEvent((sent: Event) => {
    const { type, projectId } = ((sent as CustomEvent<unknown>).detail ?? {}) as { type?: string; projectId?: string }
    if (type === 'deleted' && projectId) change({ type: 'deleted', id: projectId })
    reload()
  })
  useEffect(() => {
    const listener = (sent: Event) => hearScreen(sent)
    window.addEventListener('quillon-projects-changed', listener)
    return () => window.removeEventListener('quillon-projects-changed', listener)
  }, [])
}
