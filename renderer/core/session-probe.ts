import { CLOUD_API_BASE_URL } from './cloud-address.ts'
import { desktopApiFetch } from './desktop-fetch.ts'

/** Told to the window when the cloud no longer knows the session. It can come several times in a row. */
export const UNAUTHORIZED_EVENT = 'quillon-unauthorized'

/** Told to the window when the cloud refuses somebody's text: they may have lost the right to write it. */
export const FORBIDDEN_EVENT = 'quillon-forbidden'

const ACCEPT_JSON = { headers: { Accept: 'application/json' } }

async function probe(): Promise<boolean> {
  try {
    const response =
      (await desktopApiFetch('/auth/me', ACCEPT_JSON)) ??
      (await fetch(`${CLOUD_API_BASE_URL}/auth/me`, { ...ACCEPT_JSON, credentials: 'include' }))
    return response.status !== 401
  } catch {
    // an unreachable cloud says nothing about the session
    return true
  }
}

let pending: Promise<boolean> | undefined

/** Asks the cloud once for everybody who was refused meanwhile. */
export function isSessionAlive(): Promise<boolean> {
  pending ??= probe().finally(() => (pending = undefined))
  return pending
}
