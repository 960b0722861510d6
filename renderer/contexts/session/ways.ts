import type { BrowserLoginInput } from '../../../shared/bridge/session.ts'
import type { SiteAttribution } from '../../api/auth.ts'
import type { SessionUser } from '../../api/session-user.ts'

/** The first factor was right; the second one is asked for. */
export interface TwoFactorChallenge {
  twoFactorToken: string
  email: string
}

export interface Registration {
  email: string
  password: string
  name: string | undefined
  acceptTerms: boolean
  siteAttribution: SiteAttribution | undefined
}

/** How a session begins and ends: through the main process on the desktop, with cookies in a browser. */
export interface SessionWays {
  /** The account of the session that was there before the page; null without one. */
  restore(): Promise<SessionUser | null>
  refresh(): Promise<SessionUser | null>
  login(email: string, password: string): Promise<SessionUser | TwoFactorChallenge>
  completeTwoFactor(twoFactorToken: string, code: string): Promise<SessionUser>
  register(registration: Registration): Promise<SessionUser>
  /** The account of a session that the cloud opened outside this page. */
  completeServerAuth(): Promise<SessionUser>
  /** Lasts until the browser is done, or the main process loses patience. Only the desktop has this way. */
  loginWithBrowser: ((input?: BrowserLoginInput) => Promise<SessionUser>) | null
  logout(): Promise<void>
}
