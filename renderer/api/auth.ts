import { apiFetch } from '../core/api-fetch.ts'
import { CLOUD_API_BASE_URL } from '../core/cloud-address.ts'
import { storeCsrfToken } from '../core/csrf.ts'
import { text, type Language } from '../core/i18n.ts'
import type { TextKey } from '../core/texts.ts'
import { callJson, query, type CallOptions } from './client.ts'
import { withPreferences, type SessionUser } from './session-user.ts'

/** Signing in answers with a session, or with the token that carries a passed first factor to the second. */
export interface CloudSignInReply {
  user: SessionUser
  requiresTwoFactor?: boolean
  twoFactorToken?: string
  access_token?: string
  csrfToken?: string
}

export type SignInSource = 'login' | 'register'

/** The visit of the public website that led here. */
export interface SiteAttribution {
  siteSessionId: string
  sourcePath?: string
  ctaId?: string
  referrerHost?: string
  utmSource?: string
  utmMedium?: string
  utmCampaign?: string
  utmContent?: string
  utmTerm?: string
}

export interface SocketToken {
  token: string
  expiresAt: string
}

/** Nothing was learnt about the session, which may still hold. */
export class SessionUnreachableError extends Error {
  override readonly name = 'SessionUnreachableError'
  readonly status: number | undefined
  constructor(status?: number) {
    super('Quillon could not be reached to check the session.')
    this.status = status
  }
}

async function signIn(address: string, json: unknown, fallback: TextKey, options?: CallOptions) {
  const reply = await callJson<CloudSignInReply>('POST', address, fallback, { json, records: ['user'], ...options })
  return { ...reply, user: withPreferences(reply.user) }
}

export const login = (email: string, password: string) =>
  signIn('/auth/login', { email, password }, 'api.auth.loginFailed', {
    // An unknown address and a wrong password must read the same.
    refusal: (_, status) => (status === 401 ? new Error(text('api.auth.invalidCredentials')) : undefined),
  })

export const register = (
  email: string,
  password: string,
  name: string | undefined,
  lang: Language,
  acceptTerms: boolean,
  siteAttribution?: SiteAttribution,
) => signIn('/auth/register', { email, password, name, lang, acceptTerms, siteAttribution }, 'api.auth.registerFailed')

export const authenticate2fa = (twoFactorToken: string, code: string) =>
  signIn('/auth/2fa/authenticate', { twoFactorToken, code }, 'api.auth.invalid2faCode')

export const verifyGoogleCredential = (
  credential: string,
  source: SignInSource,
  redirect?: string,
  lang?: Language,
  siteAttribution?: SiteAttribution,
) =>
  signIn(
    '/auth/google/verify',
    { credential, source, redirect, lang, siteAttribution },
    source === 'register' ? 'api.auth.registerFailed' : 'api.auth.loginFailed',
  )

/** How an address names what is known of a visit. */
export const ATTRIBUTION_PARAMETERS = {
  ss_src_path: 'sourcePath',
  ss_cta: 'ctaId',
  ss_ref: 'referrerHost',
  utm_source: 'utmSource',
  utm_medium: 'utmMedium',
  utm_campaign: 'utmCampaign',
  utm_content: 'utmContent',
  utm_term: 'utmTerm',
} as const satisfies Record<string, keyof SiteAttribution>

/** Where the browser goes to sign in with GitHub. */
export function buildGitHubAuthStartUrl(
  source: SignInSource,
  redirect?: string,
  lang?: Language,
  visit?: Partial<SiteAttribution>,
) {
  const attribution = Object.entries(ATTRIBUTION_PARAMETERS).map(([name, field]) => [name, visit?.[field]])
  return `${CLOUD_API_BASE_URL}/auth/github/start${query({
    source,
    redirect,
    lang,
    ...(visit?.siteSessionId ? { ss_sid: visit.siteSessionId, ...Object.fromEntries(attribution) } : {}),
  })}`
}

/** What can't be read as an account says nothing about the session, and signs nobody out. */
async function readSession(response: Response): Promise<SessionUser | null> {
  const reply = (await response.json().catch(() => null)) as Partial<CloudSignInReply> | null
  const user = reply?.user ?? null
  if (!reply || Array.isArray(reply) || (user && typeof user.id !== 'string')) throw new SessionUnreachableError()
  if (reply.csrfToken) storeCsrfToken(reply.csrfToken)
  return user && withPreferences(user)
}

/** The account behind the session, or null without one. An outage is an error, so that it signs nobody out. */
export async function fetchSessionUser(signal?: AbortSignal): Promise<SessionUser | null> {
  const response = await apiFetch('/auth/me', signal && { signal }).catch((error: unknown) => {
    throw (error as Error).name === 'AbortError' ? error : new SessionUnreachableError()
  })
  if (response.status === 401 || response.status === 403) return null
  if (!response.ok) throw new SessionUnreachableError(response.status)
  return readSession(response)
}

/** Reads the known account again; null when the cloud refuses. */
export async function fetchMe(): Promise<SessionUser | null> {
  const response = await apiFetch('/auth/me')
  return response.ok ? readSession(response) : null
}

export async function logout(): Promise<void> {
  await apiFetch('/auth/logout', { method: 'POST' })
}

export const fetchSocketToken = () => callJson<SocketToken>('GET', '/auth/socket-token', 'api.error.sessionExpired')
