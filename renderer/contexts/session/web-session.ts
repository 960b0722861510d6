import {
  authenticate2fa,
  fetchMe,
  fetchSessionUser,
  login,
  logout,
  register,
  type CloudSignInReply,
} from '../../api/auth.ts'
import { readCsrfToken, storeCsrfToken } from '../../core/csrf.ts'
import { currentLanguage } from '../../core/i18n.ts'
import type { SessionWays } from './ways.ts'

const PATIENCE_MS = 10_000

function opened({ user, csrfToken }: CloudSignInReply) {
  if (csrfToken) storeCsrfToken(csrfToken)
  return user
}

/** The cloud keeps the session in a cookie; its CSRF token tells whether there may be one. */
export const webSession: SessionWays = {
  restore: async () => (readCsrfToken() ? fetchSessionUser(AbortSignal.timeout(PATIENCE_MS)) : null),
  refresh: fetchMe,
  async login(email, password) {
    const reply = await login(email, password)
    if (reply.requiresTwoFactor && reply.twoFactorToken)
      return { twoFactorToken: reply.twoFactorToken, email: reply.user.email }
    return opened(reply)
  },
  completeTwoFactor: async (twoFactorToken, code) => opened(await authenticate2fa(twoFactorToken, code)),
  register: async ({ email, password, name, acceptTerms, siteAttribution }) =>
    opened(await register(email, password, name, currentLanguage(), acceptTerms, siteAttribution)),
  async completeServerAuth() {
    const user = await fetchMe()
    if (!user) throw new Error('GitHub sign-in could not restore your Quillon session.')
    return user
  },
  loginWithBrowser: null,
  logout,
}
