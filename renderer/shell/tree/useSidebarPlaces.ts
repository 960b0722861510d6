/*
 * Builds one flat list of sidebar rows, in the order projects, cases, favourites, recent visits,
 * and tells which row is the current one. Ordinary projects that are unfolded get their boards
 * from `useBoards`, which matches lists to projects by position. Loading, failure and emptiness
 * become rows of their own, so whoever draws the list has nothing but places to handle.
 */
import type { Project } from '../../api/projects.ts'
import { isAboutRights, safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import type { Ids } from '../../ui/rows/choice.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { useFavoriteProjects } from '../projects/favourites.ts'
import { projectDot } from '../projects/project-colours.ts'
import { isCase, useProjectLinks } from '../projects/project-links.ts'
import { useProjectList } from '../projects/project-list.ts'
import { useCurrentScope, useScopesOf } from '../projects/project-scopes.ts'
import { recentPlaceLabel, recentPlaces, useRecentVisits } from '../projects/recent-places.ts'
import { SECTIONS, type Place } from './places.ts'

/** What stands below each unfolded project. */
function useBoards(openIds: readonly string[]) {
  const t = useText()
  const lists = useScopesOf(openIds)
  const boardsOf = (id: string): readonly Place[] => {
    // `lists` runs parallel to `openIds`: with the ids a and b, the boards of b are `lists[1]`. An
    // id that is not among them has index -1 and finds no list; the empty object then makes it
    // read as loading.
    const { scopes, error, retry } = lists[openIds.indexOf(id)] ?? {}
    const note = { id: `${id} boards`, section: 'project' } as const
    // The error has to be asked for before the missing scopes, or a load that failed without any
    // would look like one still under way.
    if (error && retry) return [{ ...note, kind: 'note', text: error, retry }]
    if (!scopes) return [{ ...note, kind: 'note', text: t('sidebar.scopesLoading') }]
    if (scopes.length === 0) return [{ ...note, kind: 'note', text: t('sidebar.noScopes') }]
    return scopes.map((scope) => ({ id: scope.id, section: 'project', kind: 'board', scope }))
  }
  return { boardsOf, scopesOf: (id: string | undefined) => lists[openIds.indexOf(id ?? '')]?.scopes }
}

/** Everything in the workspace that somebody may want to go to, and the row where they are. */
export function useSidebarPlaces(openIds: Ids, canCreate: boolean) {
  const t = useText()
  const { projectId } = useFramePlace()
  const { projects, isLoading, failure, reload } = useProjectList()
  const isClosed = isAboutRights(safeErrorMessage(failure?.error, ''))
  const favourites = useFavoriteProjects()
  const linkOf = useProjectLinks()
  const visits = useRecentVisits()
  const unfolded = projects.filter((project) => !isCase(project) && openIds.has(project.id)).map(({ id }) => id)
  const { boardsOf, scopesOf } = useBoards(unfolded)
  // Known only while the current project is unfolded, since `useBoards` gets no other ids.
  const scopes = scopesOf(projectId)
  const scopeId = useCurrentScope(scopes, projectId)

  const projectPlaces = (section: 'project' | 'case'): Place[] => {
    // `index` counts through projects and cases alike, so a dot does not depend on the section. In
    // the order project, case, project, the last one gets `projectDot(2)` though it is the second
    // row of its section.
    const rows = projects.flatMap((project: Project, index): Place[] => {
      if (isCase(project) !== (section === 'case')) return []
      const { id } = project
      // A case has no boards at all, hence `undefined`; a folded project has an empty list.
      const boards = section === 'case' ? undefined : openIds.has(id) ? boardsOf(id) : []
      return [{ id, section, kind: 'project', project, dot: projectDot(index), boards }]
    })
    const note = { id: `${section} note`, section } as const
    // Loading shows even below rows that are already there, the other notes only in an empty
    // section. Missing rights come before the general failure, whose note offers a retry.
    if (isLoading) rows.push({ ...note, kind: 'loading' })
    else if (isClosed && rows.length === 0) rows.push({ ...note, kind: 'note', text: t('common.notForYou') })
    else if (failure && rows.length === 0)
      rows.push({ ...note, kind: 'note', text: t('sidebar.projectsLoadFailed'), retry: () => reload() })
    else if (rows.length === 0) rows.push({ ...note, kind: 'note', text: t(SECTIONS[section].none) })
    if (canCreate) rows.push({ id: `${section} create`, section, kind: 'create' })
    return rows
  }
  const places: Place[] = [
    ...projectPlaces('project'),
    ...projectPlaces('case'),
    ...projects
      .filter(({ id }) => favourites.has(id))
      .map((project): Place => {
        // The same project may also stand in its own section and among the recent ones. The word
        // before the id keeps these rows apart.
        const { id, name } = project
        return {
          id: `favourite ${id}`,
          section: 'favourite',
          kind: 'link',
          label: name,
          to: linkOf(project),
          projectId: id,
        }
      }),
    ...recentPlaces(visits, projects).map((visit): Place => {
      const { path, viewType } = visit
      return {
        id: `recent ${path}`,
        section: 'recent',
        kind: 'link',
        label: recentPlaceLabel(visit),
        to: path,
        projectId: visit.projectId,
        viewType,
      }
    }),
  ]
  // A board can be the current row only if it is among the scopes known here; otherwise the row of
  // its project stands in for it.
  const isBoardListed = scopes?.some(({ id }) => id === scopeId)
  return { places, currentId: isBoardListed ? scopeId : projectId }
}
