import { apiFetch } from './api-fetch.ts'
import { hasBridgeApiFetch } from './bridge.ts'
import { isAbortError } from './errors.ts'
import { isChunkLoadError } from './lazy-route.ts'

const MOST_REPORTS = 30
const SAME_AGAIN_AFTER_MS = 60_000
const CAPS = { message: 2000, name: 120, stack: 8000, componentStack: 4000, route: 300 }

/** Says nothing about the program: the network, an abort, or another site's script. */
const NOISE = /ResizeObserver loop|^Script error\.?$|Network request failed|Failed to fetch|Load failed/i

interface Failure {
  message: string
  name?: string | undefined
  stack?: string | undefined
}

/** What can be told about something that was thrown; nothing for what is no error at all. */
export function normalizeReportedError(error: unknown): Failure | undefined {
  if (error instanceof Error) return { message: error.message || error.name, name: error.name, stack: error.stack }
  if (typeof error === 'string') return { message: error }
  const message = (error as { message?: unknown } | null | undefined)?.message
  return typeof message === 'string' ? { message } : undefined
}

export const isIgnoredClientError = (message: string, error: unknown) =>
  isChunkLoadError(error) || isAbortError(error) || NOISE.test(message.trim())

let sent = 0
const lastSentAt = new Map<string, number>()

function isRepeated(key: string): boolean {
  if (Date.now() - (lastSentAt.get(key) ?? -Infinity) < SAME_AGAIN_AFTER_MS) return true
  lastSentAt.set(key, Date.now())
  return false
}

/** The texts that say something, none longer than the cloud takes. */
const trimmed = (texts: Record<keyof typeof CAPS, string | undefined>) =>
  Object.fromEntries(
    Object.entries(CAPS)
      .map(([name, cap]) => [name, texts[name as keyof typeof CAPS]?.trim().slice(0, cap)])
      .filter(([, text]) => text),
  ) as Partial<typeof texts>

function clientPlatformKind() {
  if (document.documentElement.dataset['quillonPlatform'] === 'mobile') return 'mobile'
  return hasBridgeApiFetch() ? 'desktop' : 'web'
}

/** The screen's address without its query. The page itself may be a file, whose folder is nobody's business. */
const currentRoute = () =>
  location.hash.startsWith('#/') ? location.hash.slice(1).replace(/\?.*/s, '') : location.pathname
const withoutFolder = (stack: string | undefined) => stack?.replaceAll(new URL('.', location.href).href, '')

/** Tells the cloud of a crash, at most once a minute for the same one. */
export function reportClientError(kind: string, error: unknown, more: { componentStack?: string | undefined } = {}) {
  const failure = normalizeReportedError(error)
  if (!failure || sent >= MOST_REPORTS || isIgnoredClientError(failure.message, error)) return
  if (isRepeated([kind, failure.name, failure.message].join('|'))) return
  sent++
  const texts = trimmed({
    message: failure.message.trim() || 'Unknown error',
    name: failure.name,
    stack: withoutFolder(failure.stack),
    componentStack: withoutFolder(more.componentStack),
    route: currentRoute(),
  })
  const body = JSON.stringify({ kind, ...texts, platform: clientPlatformKind() })
  apiFetch('/errors/report', { method: 'POST', body, keepalive: true }).catch(() => {})
}
