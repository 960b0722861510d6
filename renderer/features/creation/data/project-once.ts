import { useRef } from 'react'
import { createProject, listWorkspaceProjects, type ProjectInput } from '../../../api/projects.ts'
import { useProjectList } from '../../../shell/projects/project-list.ts'

/**
 * Creates a project once, however often somebody tries: the answer to an attempt that failed may have got lost after the
 * work was done.
 */
export function useProjectOnce(orgSlug: string, wsSlug: string) {
  const { projects, isLoading, loadFailed } = useProjectList()
  /** What stood before the first attempt that failed. */
  const stood = useRef<ReadonlySet<string>>(null)
  return async (input: ProjectInput) => {
    const before = stood.current ?? (isLoading || loadFailed ? null : new Set(projects.map(({ id }) => id)))
    if (stood.current) {
      const name = input.name.trim()
      const isIt = (project: (typeof projects)[number]) =>
        project.name === name && project.myRole === 'owner' && !before?.has(project.id)
      const found = (await listWorkspaceProjects(orgSlug, wsSlug)).find(isIt)
      if (found) return found
    }
    stood.current = before
    const project = await createProject(orgSlug, wsSlug, input)
    stood.current = null
    return project
  }
}
