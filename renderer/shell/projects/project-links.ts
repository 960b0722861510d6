import type { Project } from '../../api/projects.ts'
import { lastProjectPath } from '../../core/recent-nav.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { useRecentVisits } from './recent-places.ts'

type Linked = Pick<Project, 'id' | 'kindKey'>

export const isCase = ({ kindKey }: Pick<Project, 'kindKey'>) => kindKey === 'case'

/** A case opens on its messages. */
export const projectHref = (wsBase: string, project: Linked) =>
  `${wsBase}/projects/${project.id}${isCase(project) ? '?view=messages' : ''}`

/** Leads to where the person left a project, else to its beginning. */
export function useProjectLinks() {
  const { wsBase } = useFramePlace()
  // Few of hundreds were visited lately: only those are looked up.
  const visited = new Set(useRecentVisits().map(({ projectId }) => projectId))
  return (project: Linked) => (visited.has(project.id) && lastProjectPath(project.id)) || projectHref(wsBase, project)
}
