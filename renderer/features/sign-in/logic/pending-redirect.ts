import { safeRedirect } from '../../../core/safe-redirect.ts'

const KEY = 'quillon_pending_auth_redirect'
const LIFE_MS = 60 * 60_000

/** Keeps where the person was going while they open the e-mail that resets their password. */
export function savePendingAuthRedirect(value: string | null) {
  const redirect = safeRedirect(value)
  try {
    if (redirect === '/') localStorage.removeItem(KEY)
    else localStorage.setItem(KEY, JSON.stringify({ redirect, at: Date.now() }))
  } catch {
    // they arrive at their home instead
  }
}

/** Where the person was going, told once. */
export function takePendingAuthRedirect(): string | null {
  try {
    const stored = localStorage.getItem(KEY)
    localStorage.removeItem(KEY)
    const { redirect, at } = JSON.parse(stored ?? '{}') as { redirect?: unknown; at?: unknown }
    if (typeof redirect !== 'string' || typeof at !== 'number' || Date.now() - at > LIFE_MS) return null
    return safeRedirect(redirect, '') || null
  } catch {
    return null
  }
}
