import { PUBLIC_APP_ORIGIN } from '../../core/cloud-address.ts'

/** Never asked for anything: it only takes addresses apart. */
const NOWHERE = 'https://in-app.invalid'

const ownOrigins = () => [NOWHERE, PUBLIC_APP_ORIGIN, ...(location.origin === 'null' ? [] : [location.origin])]

/**
 * The page of a workspace that a link leads to, or null. Whoever wrote the link may not be trusted: dots in it must
 * not lead to the other pages of the program.
 */
export function toInternalAppPath(link: string): string | null {
  const trimmed = link.trim()
  if (!/^(?:\/o\/|https?:\/\/)/i.test(trimmed) || !URL.canParse(trimmed, NOWHERE)) return null
  const { origin, pathname, search, hash } = new URL(trimmed, NOWHERE)
  const isWorkspacePage = /^\/o\/[^/]+\/w\/[^/]+(?:\/|$)/.test(pathname)
  return isWorkspacePage && ownOrigins().includes(origin) ? pathname + search + hash : null
}
