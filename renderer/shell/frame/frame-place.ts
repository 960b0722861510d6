import { matchPath, useLocation } from 'react-router'
import { useOptionalOrgWorkspace } from '../../contexts/org-workspace.tsx'
import { readLastOrgWorkspace, workspacePath } from '../../contexts/session/last-workspace.ts'
import { WORKSPACE_PATH } from '../../core/addresses.ts'

const PROJECT = { path: `${WORKSPACE_PATH}/projects/:projectId`, end: false, caseSensitive: true }

/** Where the frame's links lead: the open workspace, or on the pages of the account the last one. */
export function useFramePlace() {
  const { pathname } = useLocation()
  const context = useOptionalOrgWorkspace()
  const { currentOrg, currentWorkspace } = context ?? {}
  const last = currentOrg && currentWorkspace ? null : readLastOrgWorkspace()
  const orgSlug = currentOrg?.slug ?? last?.orgSlug ?? ''
  const wsSlug = currentWorkspace?.slug ?? last?.wsSlug ?? ''
  const isKnown = Boolean(orgSlug && wsSlug)
  return {
    orgSlug,
    wsSlug,
    /** The address of the workspace; empty when there is none. */
    wsBase: isKnown ? workspacePath({ orgSlug, wsSlug }) : '',
    /** The screen belongs to that workspace. */
    isInside: Boolean(currentOrg && currentWorkspace),
    orgName: currentOrg?.name,
    wsName: currentWorkspace?.name,
    workspaceId: currentWorkspace?.id,
    projectId: matchPath(PROJECT, pathname)?.params.projectId,
    pathname,
  }
}

export type FramePlace = ReturnType<typeof useFramePlace>
