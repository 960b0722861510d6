import { deleteProject, listWorkspaceProjects } from '../../api/projects.ts'
import { removeOnce } from '../../ui/forms/change-once.ts'

/** Deletes a project. Once documents are in its way, it is said what becomes of them. */
export const deleteProjectOnce = (orgSlug: string, wsSlug: string, id: string, documents?: 'archive' | 'delete') =>
  removeOnce(
    id,
    () => deleteProject(orgSlug, wsSlug, id, documents ? { documents } : {}),
    () => listWorkspaceProjects(orgSlug, wsSlug),
  )
