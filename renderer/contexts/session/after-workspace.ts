import { findFirstWorkspace } from './first-workspace.ts'
import {
  forgetLastOrgWorkspace,
  readLastOrgWorkspace,
  rememberLastOrgWorkspace,
  type WorkspacePair,
} from './last-workspace.ts'

/**
 * For a workspace that is gone, or closed to the person: the root address, the next start and the links of the frame
 * lead to another one. `forget` clears what the account's preferences say, for whoever has no workspace left.
 */
export async function leaveLastWorkspace(gone: WorkspacePair, forget: () => Promise<unknown>) {
  const last = readLastOrgWorkspace()
  if (last && (last.orgSlug !== gone.orgSlug || last.wsSlug !== gone.wsSlug)) return
  forgetLastOrgWorkspace()
  const next = await findFirstWorkspace().catch(() => null)
  if (next?.wsSlug) rememberLastOrgWorkspace(next.orgSlug, next.wsSlug)
  else await forget().catch(() => {})
}
