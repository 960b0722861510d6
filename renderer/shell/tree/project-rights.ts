import type { Project } from '../../api/projects.ts'
import { useAuth } from '../../contexts/auth.tsx'
import { useWorkspaceUiPreferences } from '../../contexts/workspace-ui-preferences.ts'
import { isCase } from '../projects/project-links.ts'

/** Tells what the person may do to a project from the sidebar. */
export function useProjectRights() {
  const { user } = useAuth()
  const { can } = useWorkspaceUiPreferences()
  return (project: Project) => ({
    canRename: can('project.update') && project.ownerId === user?.id,
    // The copy of a case would be an ordinary project.
    canDuplicate: can('project.create') && !isCase(project),
    canDelete: can('project.delete'),
  })
}
