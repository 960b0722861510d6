import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { listWorkspaceProjects, type Project } from '../../api/projects.ts'
import { useNotifications } from '../../contexts/notifications.tsx'
import { useRooms } from '../../contexts/rooms.ts'
import { isAboutRights, isAbortError, safeErrorMessage } from '../../core/errors.ts'
import { text } from '../../core/i18n.ts'
import { useLiveList } from '../../core/live-list.ts'
import { useFramePlace } from '../frame/frame-place.ts'

export type ProjectsEvent =
  | { type: 'created'; project: Project }
  | { type: 'updated'; project: Partial<Project> & { id: string } }
  | { type: 'deleted'; id: string }

type Projects = readonly Project[]

const NONE: Projects = []

/** The first of each id stays. */
export const dedupeById = <Item extends { id: string }>(items: readonly Item[]): Item[] => {
  const known = new Set<string>()
  return items.filter(({ id }) => !known.has(id) && known.add(id))
}

/** The list after something happened to one of its projects. */
export function changeProjects(projects: Projects, event: ProjectsEvent): Projects {
  switch (event.type) {
    case 'created':
      return dedupeById([event.project, ...projects])
    case 'updated':
      return projects.map((project) => (project.id === event.project.id ? { ...project, ...event.project } : project))
    case 'deleted':
      return projects.filter(({ id }) => id !== event.id)
  }
}

/** The projects and cases of the workspace, as the cloud orders them and new ones first. One list serves the page. */
export function useProjectList() {
  const { orgSlug, wsSlug } = useFramePlace()
  const queryKey = ['projects', orgSlug, wsSlug]
  const list = useLiveList<Projects>(queryKey)
  const { data, isError, errorUpdatedAt, error, isLoading } = useQuery({
    queryKey,
    queryFn: async (): Promise<Projects> => dedupeById(await listWorkspaceProjects(orgSlug, wsSlug)),
    enabled: Boolean(orgSlug && wsSlug),
    // Whoever holds the frame keeps it up to date.
    staleTime: Infinity,
  })
  return {
    projects: data ?? NONE,
    isLoading,
    loadFailed: isError,
    failure: isError ? { error, at: errorUpdatedAt } : null,
    refresh: list.refresh,
    reload: () => void list.reload(),
    change: (event: ProjectsEvent) => list.change((projects) => changeProjects(projects, event)),
  }
}

const REFUSAL_COUNTS_AFTER_MS = 2000

/** For the frame alone: loads the list anew, follows what happens to it, and says when that fails. */
export function useLiveProjectList() {
  const { workspaceId, wsBase } = useFramePlace()
  const { addNotification } = useNotifications()
  const { isLoading, failure, refresh, reload, change } = useProjectList()

  const load = useEffectEvent(() => {
    if (!isLoading) reload()
  })
  useEffect(() => {
    if (wsBase) load()
  }, [wsBase])

  // It is tried again by itself: one message for all of it.
  const hasFailed = failure !== null
  const complain = useEffectEvent(() => {
    if (!failure || isAbortError(failure.error)) return
    const message = safeErrorMessage(failure.error, text('api.projects.fetchError'))
    // The list says it in its place.
    if (!isAboutRights(message)) addNotification({ type: 'error', message })
  })
  useEffect(() => {
    if (hasFailed) complain()
  }, [hasFailed])

  const deny = () => addNotification({ type: 'error', message: text('realtime.joinDenied') })
  const [refused, setRefused] = useState<{ workspaceId: string }>()
  const complainOfRefusal = useEffectEvent(deny)
  useEffect(() => {
    if (!refused || refused.workspaceId !== workspaceId) return
    // Whoever leaves a workspace is refused a moment before the way has led elsewhere.
    const timer = setTimeout(() => complainOfRefusal(), REFUSAL_COUNTS_AFTER_MS)
    return () => clearTimeout(timer)
  }, [refused, workspaceId])
  const wasReached = useRef(false)
  useRooms(
    'scope',
    { 'workspace-projects': workspaceId },
    {
      on: {
        'project:created': (project: Project) => change({ type: 'created', project }),
        'project:updated': (project: Project) => change({ type: 'updated', project }),
        'project:deleted': ({ id }: { id: string }) => change({ type: 'deleted', id }),
      },
      onMissed: refresh,
      onRefused: () => workspaceId && setRefused({ workspaceId }),
      onState(state) {
        // Once there was a link, it finds its own way back.
        if (state === 'unreachable' && !wasReached.current) deny()
        wasReached.current ||= state === 'joined' || state === 'refused'
      },
    },
  )

  const hearScreen = useEffectEvent(({ detail }: WindowEventMap['quillon-projects-changed']) => {
    change({ type: 'deleted', id: detail.projectId })
    reload()
  })
  useEffect(() => {
    const listener = (sent: WindowEventMap['quillon-projects-changed']) => hearScreen(sent)
    window.addEventListener('quillon-projects-changed', listener)
    return () => window.removeEventListener('quillon-projects-changed', listener)
  }, [])
}
