import { CLOUD_API_BASE_URL } from './cloud-address.ts'
import { readCsrfToken } from './csrf.ts'
import { desktopApiFetch } from './desktop-fetch.ts'
import { dropEarly, takeEarly } from './early-calls.ts'
import { isAbortError } from './errors.ts'
import { text } from './i18n.ts'
import { isSessionAlive, UNAUTHORIZED_EVENT } from './session-probe.ts'

const CHANGING = new Set(['POST', 'PUT', 'PATCH', 'DELETE'])
/** A refusal of these says nothing about the session. */
const OUTSIDE_SESSION = new Set([
  '/telemetry',
  '/errors/report',
  '/auth/login',
  '/auth/register',
  '/auth/2fa/authenticate',
  '/auth/google/verify',
])

const bringsItsType = (body: BodyInit) =>
  body instanceof FormData ||
  body instanceof Blob ||
  body instanceof URLSearchParams ||
  body instanceof ArrayBuffer ||
  ArrayBuffer.isView(body)

function headersOf(method: string, { headers: given, body }: RequestInit) {
  const headers = new Headers(given)
  if (body != null && !bringsItsType(body) && !headers.has('Content-Type'))
    headers.set('Content-Type', 'application/json')
  const csrf = CHANGING.has(method) ? readCsrfToken() : null
  if (csrf) headers.set('X-CSRF-Token', csrf)
  return headers
}

/**
 * The one way to the cloud: through the main process on the desktop, straight in a browser. Every status is an
 * answer; it rejects when the cloud can't be reached, or with the abort error of a cancelled call.
 */
export async function apiFetch(path: string, init: RequestInit = {}): Promise<Response> {
  const method = init.method?.toUpperCase() ?? 'GET'
  const early = method === 'GET' && takeEarly(path)
  if (early) return early
  if (CHANGING.has(method)) dropEarly()
  const request = { ...init, method, headers: headersOf(method, init) }
  const response = await send(path, request)
  const isExempt = OUTSIDE_SESSION.has(path) || (method === 'GET' && path === '/auth/me')
  if (response.status === 401 && !isExempt && !(await isSessionAlive()))
    window.dispatchEvent(new Event(UNAUTHORIZED_EVENT))
  return response
}

async function send(path: string, request: RequestInit) {
  try {
    return (
      (await desktopApiFetch(path, request)) ??
      (await fetch(CLOUD_API_BASE_URL + path, { ...request, credentials: 'include' }))
    )
  } catch (error) {
    if (isAbortError(error)) throw error
    const hasWaited = (error as { name?: unknown } | null)?.name === 'TimeoutError'
    throw new Error(text(hasWaited ? 'api.noAnswer' : 'api.networkError'), { cause: error })
  }
}

/** The JSON of a reply that may have none. */
export async function readJsonOrNull<Value>(response: Response): Promise<Value | null> {
  if (response.status === 204 || response.status === 205) return null
  const body = await response.text()
  return body.trim() ? (JSON.parse(body) as Value) : null
}
