import { getQuillonBridge } from './bridge.ts'
import { PUBLIC_APP_ORIGIN } from './cloud-address.ts'

const OPENED = new Set(['http:', 'https:', 'mailto:'])

/** Opens an address outside the program; the host of the window hands it to the system. */
export function openExternal(url: string) {
  if (URL.canParse(url) && OPENED.has(new URL(url).protocol)) window.open(url, '_blank', 'noopener,noreferrer')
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
