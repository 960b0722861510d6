/*
 * Resolves the slugs of the address through one shared store of places and offers the result, with
 * ways to switch, to the screens below. When the answer names another place than the address, the
 * address is corrected in place. Switching goes the other way round: the store enters the new
 * place first and the address follows. While the cloud is out of reach, a growing attempt counter
 * starts the resolving again after a delay. A workspace that somebody stays in is remembered on
 * the side.
 */
import { createContext, use, useEffect, useEffectEvent, useReducer, type ReactNode } from 'react'
import { useLocation, useNavigate, useParams } from 'react-router'
import { text } from '../core/i18n.ts'
import { retryDelay } from '../core/pause.ts'
import { registerSignOutReset } from '../core/sign-out.ts'
import { FORBIDDEN_EVENT } from '../core/session-probe.ts'
import { useStore } from '../core/store.ts'
import { AuthContext } from './auth.tsx'
import { useOptionalNotifications } from './notifications.tsx'
import { readLastOrgWorkspace, rememberLastOrgWorkspace, workspacePath } from './session/last-workspace.ts'
import { useSupportAccess } from './support-access.tsx'
import { useRouterHistory } from './url-state.ts'
import { createPlaces, type PlacesState } from './workspace/places.ts'
import { ANY_WORKSPACE, type FoundPlaces } from './workspace/resolve-places.ts'

/**
 * Long enough that a workspace only passed through, for instance before an address is corrected,
 * is not remembered.
 */
const REMEMBERED_AFTER_MS = 250
/** The part of an address that names the workspace. */
const PLACE = /^\/o\/[^/]+\/w\/[^/]+/

export interface OrgWorkspaceState extends PlacesState {
  retry(): void
  switchOrg(slug: string): void
  switchWorkspace(slug: string, options?: { search?: string }): void
  refreshOrgs(): Promise<void>
  refreshWorkspaces(): Promise<void>
}

const OrgWorkspaceContext = createContext<OrgWorkspaceState | null>(null)

/**
 * One store for all mounts of the provider, so known places survive a remount. That is also why it
 * has to be emptied on sign-out.
 */
const places = createPlaces()
registerSignOutReset(places.forget)

/** Remembers the workspace that somebody stays in, unless they only look after it for support. */
function useRemembered({ currentOrg, currentWorkspace, loading }: PlacesState) {
  const support = useSupportAccess()
  // While it is not yet known whether this is a support visit, it counts as one, so nothing is
  // remembered too early. With neither a visit nor a workspace both ids are undefined and equal,
  // which does no harm, as there is no slug to remember then.
  const isGuest = support?.supportAccessLoading || support?.currentSupportAccess?.workspace.id === currentWorkspace?.id
  const orgSlug = currentOrg?.slug
  const wsSlug = loading || isGuest ? undefined : currentWorkspace?.slug
  useEffect(() => {
    if (!orgSlug || !wsSlug) return
    // Moving on within the delay clears the timer, so only the last workspace is written.
    const timer = setTimeout(() => rememberLastOrgWorkspace(orgSlug, wsSlug), REMEMBERED_AFTER_MS)
    return () => clearTimeout(timer)
  }, [orgSlug, wsSlug])
}

/** Turns the two slugs of the address into the organization and the workspace that every screen below works in. */
export function OrgWorkspaceProvider({ children }: { children: ReactNode }) {
  const { orgSlug = '', wsSlug = '' } = useParams()
  const { pathname: shown } = useLocation()
  // The location in this history can be ahead of `shown`, which stays at the old address until the
  // next screen is rendered.
  const history = useRouterHistory()
  const navigate = useNavigate()
  const notifications = useOptionalNotifications()
  const userId = use(AuthContext)?.user?.id
  const state = useStore(places.state)
  // Each count runs the resolving effect again, and also sets how long the next automatic retry
  // waits.
  const [attempt, retry] = useReducer((count: number) => count + 1, 0)
  useRemembered(state)

  // An effect event sees the slugs and the address of the latest render when the answer comes,
  // without making the resolving effect run again for each change of the path.
  const settle = useEffectEvent((asked: string, { currentOrg, currentWorkspace, outOfReach }: FoundPlaces) => {
    // The next address is on the page already, and not asked for yet.
    if (asked !== workspacePath({ orgSlug, wsSlug })) return
    const { pathname, search, hash } = history.location
    // They are on the way to another place, whose screen is still loading.
    if (PLACE.exec(pathname)?.[0] !== PLACE.exec(shown)?.[0]) return
    // Said only when there is a workspace to land in instead of the one asked for.
    if (outOfReach && currentWorkspace)
      notifications?.addNotification({ type: 'error', message: text('workspace.outOfReach') })
    // No organization means nothing to correct to. A matching organization without a workspace
    // also leaves the address alone.
    if (!currentOrg || (currentOrg.slug === orgSlug && (!currentWorkspace || currentWorkspace.slug === wsSlug))) return
    const place = workspacePath({ orgSlug: currentOrg.slug, wsSlug: currentWorkspace?.slug ?? ANY_WORKSPACE })
    // Only the front part is exchanged: `/o/old/w/main/projects/p1` becomes
    // `/o/acme/w/main/projects/p1`, with search and hash put back. Replacing the entry keeps the
    // Back button from returning to the wrong address, which would be corrected again.
    void navigate(pathname.replace(PLACE, place) + search + hash, { replace: true })
  })

  useEffect(() => {
    const asked = { orgSlug, wsSlug }
    // An answer can be empty, and then nothing is settled. `places.leave` runs before the next
    // place is asked for and when the provider goes away.
    void places
      .resolve(asked, readLastOrgWorkspace(userId))
      .then((found) => found && settle(workspacePath(asked), found))
    return places.leave
  }, [orgSlug, wsSlug, userId, attempt])
  const { unreachable, loading } = state
  // The timer starts only once an attempt has ended. Its `retry` raises `attempt`, which resolves
  // again; a further failure then waits by the new count.
  useEffect(() => {
    if (!unreachable || loading) return
    const timer = setTimeout(retry, retryDelay(attempt))
    return () => clearTimeout(timer)
  }, [unreachable, loading, attempt])
  // The event arrives on `window`, so the code that reports a refused call needs no access to this
  // provider.
  useEffect(() => {
    const refresh = () => void places.refreshWorkspaces()
    window.addEventListener(FORBIDDEN_EVENT, refresh)
    return () => window.removeEventListener(FORBIDDEN_EVENT, refresh)
  }, [])

  const value: OrgWorkspaceState = {
    ...state,
    retry,
    switchOrg(slug) {
      // The workspace is left open by the placeholder slug. Resolving that address picks one, and
      // `settle` then writes its slug into the address.
      if (places.enterOrg(slug)) void navigate(workspacePath({ orgSlug: slug, wsSlug: ANY_WORKSPACE }))
    },
    switchWorkspace(slug, options) {
      if (!state.currentOrg) return
      const pair = { orgSlug: state.currentOrg.slug, wsSlug: slug }
      // Entered before navigating, so the screens show the new place at once and not the old one
      // under a new address.
      places.enterWorkspace(slug)
      rememberLastOrgWorkspace(pair.orgSlug, pair.wsSlug)
      // `search` has to bring its own question mark, as in `?setup=guided`.
      void navigate(workspacePath(pair) + (options?.search ?? ''))
    },
    refreshOrgs: places.refreshOrgs,
    refreshWorkspaces: places.refreshWorkspaces,
  }
  return <OrgWorkspaceContext value={value}>{children}</OrgWorkspaceContext>
}

/**
 * Gives null outside of the provider, for code that can do without a workspace.
 */
export const useOptionalOrgWorkspace = () => use(OrgWorkspaceContext)

export function useOrgWorkspace(): OrgWorkspaceState {
  const state = useOptionalOrgWorkspace()
  if (!state) throw new Error('useOrgWorkspace must be used within OrgWorkspaceProvider')
  return state
}

/** The slugs that every cloud call below a workspace names first. */
export function useWorkspaceSlugs(): { orgSlug: string; wsSlug: string } {
  // Empty strings stand for a place that is not known, as between switching the organization and
  // finding its workspace. Callers have to check for them before they build a request.
  const { currentOrg, currentWorkspace } = useOrgWorkspace()
  return { orgSlug: currentOrg?.slug ?? '', wsSlug: currentWorkspace?.slug ?? '' }
}
