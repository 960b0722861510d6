import type { Project } from '../../api/projects.ts'
import { lastProjectPath } from '../../core/recent-nav.ts'

export const isCase = ({ kindKey }: Pick<Project, 'kindKey'>) => kindKey === 'case'

/** A case opens on its messages. */
export const projectHref = (wsBase: string, project: Pick<Project, 'id' | 'kindKey'>) =>
  `${wsBase}/projects/${project.id}${isCase(project) ? '?view=messages' : ''}`

/** Where the person left the project, else its beginning. */
export const projectLinkFor = (wsBase: string, project: Pick<Project, 'id' | 'kindKey'>) =>
  lastProjectPath(project.id) ?? projectHref(wsBase, project)
