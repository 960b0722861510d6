import { useLocation } from 'react-router'
import { useReferenceMentionData, type MentionSource } from '../../contexts/mention-data.ts'

export interface Workspace {
  orgSlug: string
  wsSlug: string
}

const workspaceOf = (pathname: string): Workspace | null => {
  const [, orgSlug, wsSlug] = /^\/o\/([^/]+)\/w\/([^/]+)/.exec(pathname) ?? []
  return orgSlug && wsSlug ? { orgSlug, wsSlug } : null
}

/** What references in a text can name: as its screen says, or in the workspace that is open. */
export function useMentions(given: MentionSource | undefined, slugs: Workspace | undefined) {
  const { pathname } = useLocation()
  const workspace = slugs ?? workspaceOf(pathname)
  /** People mostly name what belongs to the project that they look at. */
  const projectId = /\/projects\/([^/]+)/.exec(pathname)?.[1]
  const own = useReferenceMentionData({ ...workspace, projectId, enabled: !given })
  return { mentions: given ?? own, workspace }
}
