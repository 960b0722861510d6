/*
 * Reports where the person is inside a project in two forms: a reference to what is on the screen,
 * given to useScreenReference, and an entry for recordRecentNav. Both are null while isSure is
 * false. visitOf derives the entry from project, place and pathname, and an effect keyed by the
 * entry's JSON text records it when its content changes, not at each render.
 */
import { useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import type { Project } from '../../../api/projects.ts'
import { useText } from '../../../core/i18n.ts'
import { asProjectMode } from '../../../core/project-route.ts'
import { recordRecentNav, type RecentNavEntry } from '../../../core/recent-nav.ts'
import { useScreenReference } from '../../../ui/menu/reference-menu.ts'
import type { ProjectPlace } from '../page-context.ts'

type Visit = Omit<RecentNavEntry, 'timestamp'>

/** What the list of recent places says of a visit; nothing of a module that it doesn't know. */
function visitOf(
  { id: projectId, name: projectName }: Pick<Project, 'id' | 'name'>,
  { module, scope, view }: Pick<ProjectPlace, 'module' | 'scope' | 'view'>,
  pathname: string,
  hasManyScopes: boolean,
): Visit | null {
  const modeId = asProjectMode(module)
  // A mode needs neither scope nor view, and its id serves as the view parameter: pathname /x with
  // mode m gives /x?view=m.
  if (modeId) return { projectId, projectName, modeId, path: `${pathname}?view=${modeId}` }
  // A task visit without both scope and view would have no complete path, so it yields null.
  if (module !== 'tasks' || !scope || !view) return null
  return {
    projectId,
    projectName,
    scopeId: scope.id,
    ...(hasManyScopes && { scopeName: scope.name }),
    viewId: view.id,
    viewName: view.name,
    viewType: view.type,
    path: `${pathname}?${new URLSearchParams({ scope: scope.id, view: view.id })}`,
  }
}

const named = ({ id, name }: { id: string; name: string }) => ({ id, name })

/** Remembers where the person is, for the list of recent places and for whoever shares what is on the screen. */
export function useVisit(project: Project, place: ProjectPlace, scopeCount: number, isSure: boolean) {
  const t = useText()
  const { pathname } = useLocation()
  const { module, scope, view } = place
  const isView = module === 'tasks' && view !== null
  useScreenReference(
    isSure
      ? {
          kind: isView ? 'view' : 'screen',
          name: isView ? view.name : t(`workUnit.module.${module}`),
          id: isView ? view.id : project.id,
          project: named(project),
          ...(module === 'tasks' && scope && { scope: named(scope) }),
          ...(isView && { view: named(view) }),
        }
      : null,
  )

  const visit = isSure ? visitOf(project, place, pathname, scopeCount > 1) : null
  const record = useEffectEvent(() => visit && recordRecentNav(visit))
  // visitOf builds a new object at each render, so the effect compares text instead. The same
  // place gives an equal string and records nothing, while a renamed view gives another string and
  // is recorded anew.
  const key = visit && JSON.stringify(visit)
  useEffect(() => {
    if (key) record()
  }, [key])
}
