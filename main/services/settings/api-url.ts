import { CLOUD_API_URL, LOCAL_DEV_API_URL } from '../../../shared/addresses.ts'
import type { BuildChannel } from '../../../shared/bridge/app.ts'

type Environment = Record<string, string | undefined>

export function resolveDefaultApiUrl(env: Environment = process.env): string {
  const named = env['QUILLON_DESKTOP_API_URL']?.trim() || env['QUILLON_CLOUD_URL']?.trim()
  if (named) return named
  const isDevelopment = env['NODE_ENV'] === 'development' || Boolean(env['QUILLON_DEV_SERVER_URL']?.trim())
  return isDevelopment ? LOCAL_DEV_API_URL : CLOUD_API_URL
}

export const DEFAULT_API_URL = resolveDefaultApiUrl()

export const resolveDefaultDesktopApiUrl = (channel: BuildChannel) =>
  channel === 'production' ? CLOUD_API_URL : LOCAL_DEV_API_URL

/** The one form in which a cloud address is stored, compared and called. */
export function normalizeApiUrl(raw?: string): string {
  const url = new URL(raw?.trim() || DEFAULT_API_URL)
  url.pathname = url.pathname.replace(/\/+$/, '')
  url.search = ''
  url.hash = ''
  return url.href.replace(/\/$/, '')
}

const STALE = new Set([3001, 3002].flatMap((port) => [`http://localhost:${port}`, `http://127.0.0.1:${port}`]))

/** Addresses that only a developer's computer answers, and that earlier builds left in the settings. */
export const isStaleDesktopDevApiUrl = (value: string) =>
  STALE.has(URL.canParse(value.trim()) ? normalizeApiUrl(value) : value.trim().replace(/\/+$/, ''))

/** This computer's own names. */
export const isLoopbackHost = (hostname: string) =>
  ['localhost', '127.0.0.1', '[::1]', '::1'].includes(hostname.toLowerCase())
