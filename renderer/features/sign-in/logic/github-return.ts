import type { SignInSource } from '../../../api/auth.ts'
import { safeRedirect } from '../../../core/safe-redirect.ts'

interface SecondStep {
  status: '2fa'
  redirectTo: string
  source: SignInSource
  twoFactorToken: string
  email: string
}

/** How a sign-in at GitHub ended. */
export type GitHubReturnState =
  | { status: 'success'; redirectTo: string }
  | SecondStep
  | { status: 'error'; redirectTo: string; source: SignInSource; errorCode?: string; errorMessage?: string }

const KEY = 'quillon_github_2fa_pending'

const sourceOf = (value: unknown): SignInSource => (value === 'register' ? 'register' : 'login')

/** The fragment in which the cloud tells the outcome: no server ever sees it. */
export function readFragment(fragment: string): GitHubReturnState | null {
  const told = new URLSearchParams(fragment.replace(/^#/, ''))
  const redirectTo = safeRedirect(told.get('redirect'))
  const source = sourceOf(told.get('source'))
  const [twoFactorToken, email] = [told.get('twoFactorToken'), told.get('email')]
  const [errorCode, errorMessage] = [told.get('errorCode'), told.get('errorMessage')]
  switch (told.get('status')) {
    case 'success':
      return { status: 'success', redirectTo }
    case '2fa':
      return twoFactorToken && email ? { status: '2fa', redirectTo, source, twoFactorToken, email } : null
    case 'error':
      return {
        status: 'error',
        redirectTo,
        source,
        ...(errorCode && { errorCode }),
        ...(errorMessage && { errorMessage }),
      }
    default:
      return null
  }
}

/** Keeps a second step that is asked for over a reload of the page. */
export function keepSecondStep({ redirectTo, source, twoFactorToken, email }: SecondStep) {
  try {
    sessionStorage.setItem(KEY, JSON.stringify({ redirectTo, source, twoFactorToken, email }))
  } catch {
    // the page works until it is reloaded
  }
}

export function readSecondStep(): SecondStep | null {
  try {
    const stored = JSON.parse(sessionStorage.getItem(KEY) ?? '{}') as Record<string, unknown>
    const { twoFactorToken, email, redirectTo, source } = stored
    if (typeof twoFactorToken !== 'string' || typeof email !== 'string' || !twoFactorToken || !email) return null
    const redirect = safeRedirect(typeof redirectTo === 'string' ? redirectTo : null)
    return { status: '2fa', redirectTo: redirect, source: sourceOf(source), twoFactorToken, email }
  } catch {
    return null
  }
}

export function forgetSecondStep() {
  try {
    sessionStorage.removeItem(KEY)
  } catch {
    // it was never kept
  }
}

/** Where a sign-in with GitHub began, for another try. */
export function backPath(source: SignInSource, redirectTo: string) {
  const page = source === 'register' ? '/register' : '/login'
  return redirectTo === '/' ? page : `${page}?redirect=${encodeURIComponent(redirectTo)}`
}
