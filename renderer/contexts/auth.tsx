/*
 * Offers the signed-in user, and the ways to sign in and out, to everything below the provider.
 * `ways` does the work that differs between desktop and web, and the session built on it holds the
 * state that the context value spreads. A sign-in that yields a user goes through `enter`, which
 * puts the user into the session and then navigates; only a browser login of the person already
 * signed in skips the navigation. When mounted, the provider restores the session and, on the
 * desktop, may go on to the last workspace.
 */
import { createContext, use, useEffect, useEffectEvent, useState, type ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'
import type { BrowserLoginInput } from '../../shared/bridge/session.ts'
import type { SessionUser, UserPreferences } from '../api/session-user.ts'
import { safeErrorMessage } from '../core/errors.ts'
import { text } from '../core/i18n.ts'
import { safeRedirect } from '../core/safe-redirect.ts'
import { UNAUTHORIZED_EVENT } from '../core/session-probe.ts'
import { maySignOut } from '../core/sign-out.ts'
import { useStore } from '../core/store.ts'
import { useOptionalNotifications } from './notifications.tsx'
import { usePlatform } from './platform.tsx'
import { desktopSession } from './session/desktop-session.ts'
import { findFirstWorkspace } from './session/first-workspace.ts'
import {
  lastOrgWorkspaceFromPreferences,
  resolveLastOrgWorkspace,
  shouldOpenLastWorkspace,
  workspacePath,
} from './session/last-workspace.ts'
import { createSession, type SessionState } from './session/session.ts'
import type { Registration, TwoFactorChallenge } from './session/ways.ts'
import { webSession } from './session/web-session.ts'

export type { Registration, TwoFactorChallenge }

type Redirect = string | null | undefined

export interface AuthState extends SessionState {
  isAuthenticated: boolean
  /** Signs in and goes on to where the person was heading, or answers that a second factor is needed. */
  login(email: string, password: string, redirect?: Redirect): Promise<TwoFactorChallenge | null>
  completeTwoFactor(twoFactorToken: string, code: string, redirect?: Redirect): Promise<void>
  /** On the desktop it opens the browser and rejects with a message that says so. */
  register(registration: Registration, redirect?: Redirect): Promise<void>
  /** Takes over a session that the cloud opened outside this page. */
  completeServerAuth(redirect?: Redirect): Promise<void>
  loginWithBrowser(redirect?: Redirect, input?: BrowserLoginInput): Promise<void>
  logout(): Promise<void>
  refreshUser(): Promise<void>
  updatePreferences(changes: Partial<UserPreferences>): Promise<void>
  retrySession(): Promise<void>
}

/** For the few providers that can do without anybody signed in; everybody else calls `useAuth`. */
export const AuthContext = createContext<AuthState | null>(null)

/** Where the page began: on the desktop it is a file, whose fragment says so. */
const firstAddress = window.location.hash

/**
 * Tries the last workspace from the preferences, then the first one that can be found, then '/'. A
 * failed search counts as nothing found, so it cannot make a sign-in fail.
 */
async function homeOf({ id, preferences }: SessionUser): Promise<string> {
  const last = resolveLastOrgWorkspace(preferences, id)
  if (last) return workspacePath(last)
  const first = await findFirstWorkspace().catch(() => null)
  return first ? workspacePath({ orgSlug: first.orgSlug, wsSlug: first.wsSlug ?? 'default' }) : '/'
}

export function AuthProvider({ children }: { children: ReactNode }) {
  const desktop = usePlatform()?.desktop
  // Both initializers run once, so the ways and the session stay the same for the provider's whole
  // life, even if the platform value changes later.
  const [ways] = useState(() => (desktop ? desktopSession(desktop) : webSession))
  const [session] = useState(() => createSession(ways))
  const state = useStore(session.state)
  const notifications = useOptionalNotifications()
  const navigate = useNavigate()
  const { pathname } = useLocation()

  const enter = async (user: SessionUser, redirect: Redirect) => {
    session.adopt(user)
    // An empty answer from `safeRedirect` leads on to `homeOf`, so a workspace is looked up only
    // when there is no usable redirect. Replacing the entry keeps the sign-in page out of the way
    // back.
    await navigate(safeRedirect(redirect, '') || (await homeOf(user)), { replace: true })
  }

  // Runs at the start and again as `retrySession`. The address is compared only after the wait: a
  // page that began at '#/o/acme/w/main' and now stands at '#/o/acme/w/lab/team' is left alone.
  const restore = async () => {
    const user = await session.restore()
    const last = user && lastOrgWorkspaceFromPreferences(user.preferences)
    // Whoever has gone elsewhere since, if only while the page was loading, stays there.
    const isAtStart = window.location.hash === firstAddress
    if (desktop && last && isAtStart && shouldOpenLastWorkspace(pathname, last))
      await navigate(workspacePath(last), { replace: true })
  }
  // The effect below can call the latest `restore` without depending on it; as a dependency, it
  // would restore the session again after each drawing.
  const restoreAtStart = useEffectEvent(restore)

  useEffect(() => {
    void restoreAtStart()
    // Adding and removing need the same function, so `session.expire` is passed as it is and not
    // wrapped.
    window.addEventListener(UNAUTHORIZED_EVENT, session.expire)
    return () => window.removeEventListener(UNAUTHORIZED_EVENT, session.expire)
  }, [session])

  const value: AuthState = {
    ...state,
    isAuthenticated: state.user !== null,
    async login(email, password, redirect) {
      const answer = await ways.login(email, password)
      // Nobody is signed in yet: the session stays untouched, and the caller takes the token on to
      // `completeTwoFactor`.
      if ('twoFactorToken' in answer) return answer
      await enter(answer, redirect)
      return null
    },
    completeTwoFactor: async (twoFactorToken, code, redirect) =>
      enter(await ways.completeTwoFactor(twoFactorToken, code), redirect),
    register: async (registration, redirect) => enter(await ways.register(registration), redirect),
    completeServerAuth: async (redirect) => enter(await ways.completeServerAuth(), redirect),
    async loginWithBrowser(redirect, input) {
      // Not every set of ways has a browser login; without one, the sign-in page opens instead.
      if (!ways.loginWithBrowser) return navigate('/login', { replace: true })
      // The session is asked after this wait, because `state` would still show who was signed in
      // when the call began. The same person stays on their page with fresh data, while anybody
      // else is taken in through `enter`.
      const user = await ways.loginWithBrowser(input)
      // It may end long after the person gave up waiting and signed in another way.
      if (session.state.get().user?.id === user.id) session.adopt(user)
      else await enter(user, redirect)
    },
    async logout() {
      // A refusal ends here, before the session is touched.
      if (!(await maySignOut())) return
      try {
        await session.logout()
      } catch (error) {
        const message = safeErrorMessage(error, text('sidebar.logoutFailed'))
        // Returning here skips the navigation, so after a failed sign-out the person stays on the
        // page and sees the message if notifications are there.
        return notifications?.addNotification({ type: 'error', message })
      }
      await navigate('/login', { replace: true })
    },
    refreshUser: session.refresh,
    updatePreferences: session.updatePreferences,
    retrySession: restore,
  }
  return <AuthContext value={value}>{children}</AuthContext>
}

export function useAuth(): AuthState {
  const state = use(AuthContext)
  if (!state) throw new Error('useAuth must be used within AuthProvider')
  return state
}
