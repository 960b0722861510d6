/*
 * Decides which cloud paths are open without a session and which API address a sign-in may use. A
 * requested address is normalized, then has to match the configured one, share an origin with a
 * built-in one or point to this computer; otherwise it is refused with an error.
 */
import { CLOUD_API_URL } from '../../../shared/addresses.ts'
import { DEFAULT_API_URL, isLoopbackHost, isStaleDesktopDevApiUrl, normalizeApiUrl } from '../settings/api-url.ts'

const PUBLIC_PATHS = new Set([
  '/auth/login',
  '/auth/register',
  '/auth/forgot-password',
  '/auth/reset-password',
  '/auth/verify-email',
  '/auth/2fa/authenticate',
  '/auth/google/verify',
])

/** What the page may ask of the cloud while nobody is signed in. */
export function isPublicDesktopApiPath(path: string): boolean {
  // The base only makes a bare path parseable. Parsing drops the query and resolves dots, so
  // `/invitations/../me` is judged as `/me`.
  const { pathname } = new URL(path, 'https://relay.invalid')
  return PUBLIC_PATHS.has(pathname) || pathname.startsWith('/auth/github/') || pathname.startsWith('/invitations/')
}

function isTrustedApiUrl(value: string): boolean {
  if (!URL.canParse(value)) return false
  const { origin, protocol, hostname } = new URL(value)
  if ([CLOUD_API_URL, DEFAULT_API_URL].some((known) => new URL(known).origin === origin)) return true
  return ['http:', 'https:'].includes(protocol) && isLoopbackHost(hostname)
}

/** Where a sign-in may send its credentials: the configured cloud, the product's own, or this computer. */
export function resolveRequestedApiUrl(requested: string | undefined, configured: string): string {
  const named = requested?.trim()
  if (!named) return normalizeApiUrl(configured)
  // A stale development address gives way to the configured one, unless that is stale too.
  if (isStaleDesktopDevApiUrl(named) && !isStaleDesktopDevApiUrl(configured)) return normalizeApiUrl(configured)
  const address = normalizeApiUrl(named)
  // Both sides are compared in normalized form, and the configured address passes whatever its
  // host.
  if (address !== normalizeApiUrl(configured) && !isTrustedApiUrl(address))
    throw new Error('This API address is not allowed.')
  return address
}
