import type { QuillonBridge } from '../../../shared/bridge/contract.ts'
import { WRONG_CREDENTIALS, type DesktopSession } from '../../../shared/bridge/session.ts'
import { fetchMe, SessionUnreachableError } from '../../api/auth.ts'
import { sessionUserFromDesktop, type SessionUser } from '../../api/session-user.ts'
import { getQuillonBridge } from '../../core/bridge.ts'
import { UserFacingError } from '../../core/errors.ts'
import { text } from '../../core/i18n.ts'
import { buildPublicAppUrl, openExternal } from '../../core/outside-links.ts'
import { UNAUTHORIZED_EVENT } from '../../core/session-probe.ts'
import type { SessionWays } from './ways.ts'

let first: Promise<DesktopSession> | undefined

/** The session as the page found it. Its language and its account come from one question to the cloud. */
export const firstDesktopSession = () => (first ??= getQuillonBridge()?.session.get())

async function userOf(session: DesktopSession): Promise<SessionUser | null> {
  const user = sessionUserFromDesktop(session)
  // A session stored by an older version may not know whether the onboarding is done.
  if (!user || session.user?.['onboardingCompletedAt'] !== undefined) return user
  return (await fetchMe().catch(() => null)) ?? user
}

function refuseLogin(error: unknown): never {
  const isWrong = error instanceof Error && error.message === WRONG_CREDENTIALS
  throw isWrong ? new Error(text('api.auth.invalidCredentials')) : error
}

async function accountOf(session: DesktopSession, refusal: string): Promise<SessionUser> {
  const user = await userOf(session)
  if (!user) throw new Error(refusal)
  return user
}

/** The main process signs in, keeps the token and refreshes the account; the page only asks. */
export function desktopSession({ session }: QuillonBridge): SessionWays {
  let restored = false
  return {
    async restore() {
      const asked = restored ? session.get() : firstDesktopSession()
      restored = true
      const answer = await asked?.catch(() => {
        throw new SessionUnreachableError()
      })
      return answer ? userOf(answer) : null
    },
    async refresh() {
      const user = await userOf(await session.get())
      if (!user) window.dispatchEvent(new Event(UNAUTHORIZED_EVENT))
      return user
    },
    async login(email, password) {
      const answer = await session.login({ email, password }).catch(refuseLogin)
      // The real token of the pending step stays in the main process.
      if (answer.pendingTwoFactor) return { twoFactorToken: 'desktop', email: answer.pendingTwoFactor.email }
      return accountOf(answer, 'Quillon could not restore your session.')
    },
    completeTwoFactor: async (_token, code) =>
      accountOf(await session.complete2fa({ code }), 'Quillon could not complete two-factor authentication.'),
    async register() {
      openExternal(buildPublicAppUrl('/register'))
      throw new UserFacingError(text('auth.desktop.registerInBrowser'))
    },
    completeServerAuth: async () => accountOf(await session.get(), 'Quillon could not restore your Quillon session.'),
    loginWithBrowser: async (input) =>
      accountOf(await session.browserLogin(input), 'Quillon could not restore your browser session.'),
    logout: () =>
      session.logout().then(
        () => {},
        async () => {
          // The session may have ended although something else could not.
          if ((await session.get()).user) throw new UserFacingError(text('sidebar.logoutFailed'))
        },
      ),
  }
}
