import type { Workspace } from '../../../api/workspaces.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { preferredPlace } from '../../../contexts/session/first-workspace.ts'
import {
  forgetLastOrgWorkspace,
  readLastOrgWorkspace,
  rememberLastOrgWorkspace,
  type WorkspacePair,
} from '../../../contexts/session/last-workspace.ts'
import { warnOnFailure } from '../../../core/warnings.ts'

/**
 * Called once a workspace was left or deleted, right before the way leads elsewhere: the root address, the next start and
 * the links of the frame lead to another one of the organization, or wherever else the person works. Nothing is waited
 * for: the screens of the old place would ask for what is closed to them now. Answers where to go on.
 */
export function useGoneWorkspace() {
  const { updatePreferences } = useAuth()
  return ({ orgSlug, wsSlug }: WorkspacePair, siblings: readonly Workspace[]): string => {
    const last = readLastOrgWorkspace()
    const next = preferredPlace(siblings.filter(({ slug }) => slug !== wsSlug))
    const address = next ? `/o/${orgSlug}/w/${next.slug}` : '/'
    if (last && (last.orgSlug !== orgSlug || last.wsSlug !== wsSlug)) return address
    if (next) rememberLastOrgWorkspace(orgSlug, next.slug)
    else {
      forgetLastOrgWorkspace()
      const subject = 'forgetting the last workspace'
      void updatePreferences({ lastOrgSlug: null, lastWsSlug: null }).catch(warnOnFailure(subject))
    }
    return address
  }
}
