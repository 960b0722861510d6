/*
 * Decides from the account, the path and a support visit whether presence counts as the person's
 * own, and hands that to useForegroundActivity.
 */
import { matchPath, useLocation } from 'react-router'
import { useAuth } from '../../contexts/auth.tsx'
import { useSupportAccess } from '../../contexts/support-access.tsx'
import { WORKSPACE_PATH } from '../../core/addresses.ts'
import { displayEmail } from '../../ui/format/display-email.ts'
import { useForegroundActivity } from './foreground-activity.ts'

/** An agent's account and a visit of the support are not the person whom the assistant looks after. */
export function useOwnPresence() {
  const { user } = useAuth()
  const support = useSupportAccess()
  const { pathname } = useLocation()
  // Outside a workspace both slugs are empty, and useForegroundActivity then does nothing.
  const { orgSlug = '', wsSlug = '' } = matchPath({ path: WORKSPACE_PATH, end: false }, pathname)?.params ?? {}
  const visited = support?.currentSupportAccess
  const isVisit = visited?.organization.slug === orgSlug && visited.workspace.slug === wsSlug
  const isPerson = Boolean(user && displayEmail(user.email))
  // While support access is loading, a visit can't be ruled out yet, so it stays off.
  useForegroundActivity(orgSlug, wsSlug, isPerson && !isVisit && !support?.supportAccessLoading)
}
