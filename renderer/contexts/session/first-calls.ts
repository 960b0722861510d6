import { matchPath } from 'react-router'
import { inTime } from '../../api/client.ts'
import type { SessionUser } from '../../api/session-user.ts'
import { absolutePath } from '../../core/addresses.ts'
import { apiFetch } from '../../core/api-fetch.ts'
import { askEarly } from '../../core/early-calls.ts'
import { allAddresses, offered } from '../../core/features.ts'
import { resolveLastOrgWorkspace, workspacePath } from './last-workspace.ts'

/** Below the workspace's address; the frame needs them on every screen. */
const FRAME = ['/me/ui-preferences', '/projects']

/** The address tells already what the first screen will ask: nobody waits for one answer to ask the next. */
export function askForFirstScreen(user: SessionUser, place: string) {
  const last = resolveLastOrgWorkspace(user.preferences, user.id)
  const start = place === '/' && last ? workspacePath(last) : place
  const address = allAddresses().find((one) => one.guard === 'workspace' && matchPath(absolutePath(one), start))
  const [, orgSlug, wsSlug] = /^\/o\/([^/]+)\/w\/([^/]+)/.exec(start) ?? []
  if (!address || !orgSlug || !wsSlug) return
  const screen = offered('screens').find(({ path }) => path === address.path)
  // Once the frame stands without it, React holds it back for a while.
  screen?.load().catch(() => {})
  const below = [...FRAME, ...(screen?.asks ?? [])].map((path) => `/orgs/${orgSlug}/workspaces/${wsSlug}${path}`)
  // Whoever takes an answer can't end the call any more.
  askEarly(['/organizations', `/orgs/${orgSlug}/workspaces`, ...below], (path) => apiFetch(path, inTime()))
}
