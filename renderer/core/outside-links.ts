import { getQuillonBridge } from './bridge.ts'
import { PUBLIC_APP_ORIGIN } from './cloud-address.ts'

const OPENED = new Set(['http:', 'https:', 'mailto:'])

/** Opens an address outside the program; the host of the window hands it to the system. */
export function openExternal(url: string) {
  if (URL.canParse(url) && OPENED.has(new URL(url).protocol)) window.open(url, '_blank', 'noopener,noreferrer')
}

/**
 * For a window that was opened empty and has the rights of this page until it gets somewhere: a page of the web. Any
 * other address is refused.
 */
export function webAddress(url: string, base?: string): URL {
  const address = URL.parse(url, base)
  if (!address || !/^https?:$/.test(address.protocol)) throw new Error(`This is no page of the web: ${url}`)
  return address
}

/** The public address of a page of the program, on the public origin whatever the path says. */
export function buildPublicAppUrl(path: string): string {
  const url = new URL(PUBLIC_APP_ORIGIN)
  const [, pathname = '', search = '', hash = ''] = /^([^?#]*)(\?[^#]*)?(#.*)?$/s.exec(path) ?? []
  return Object.assign(url, { pathname, search, hash }).href
}

/** The current screen's address as it works outside the window. */
export function currentPublicPageUrl(): string {
  if (typeof window === 'undefined') return PUBLIC_APP_ORIGIN
  if (!getQuillonBridge()) return window.location.href
  const { hash } = window.location
  return buildPublicAppUrl(hash.startsWith('#/') ? hash.slice(1) : '/')
}
