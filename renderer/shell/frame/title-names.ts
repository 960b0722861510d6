import { useEffect } from 'react'
import { setDocumentTitleParts } from '../../core/page-title.ts'
import { useProjectList } from '../projects/project-list.ts'
import { useFramePlace } from './frame-place.ts'

/** Tells the window's title what the places of the screen are called. */
export function useDocumentTitleParts() {
  const { wsName, orgName, projectId } = useFramePlace()
  const { projects } = useProjectList()
  const projectName = projects.find(({ id }) => id === projectId)?.name
  useEffect(() => {
    // Outside of workspaces it is the screen that knows the organization.
    setDocumentTitleParts({ projectName, workspaceName: wsName, ...(orgName && { orgName }) })
  }, [projectName, wsName, orgName])
}
