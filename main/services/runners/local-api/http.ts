/** The one way to the model servers of this computer. Nothing that is said to them may leave it. */
import { sanitizeRuntimeMessage } from '../../../programs/texts.ts'

const LOOPBACK = ['localhost', '127.0.0.1', '::1']
const LOCAL_API_DISCOVERY_TIMEOUT_MS = 5_000
/** A picture as text takes some megabytes. */
const MAX_BODY_BYTES = 64 * 1024 ** 2
const MAX_SHOWN_BODY = 300
const MAX_ERROR_CHARS = 220
const UNAVAILABLE = 'Local API is unavailable.'

export interface LocalRequest {
  body?: unknown
  apiKey?: string
  signal?: AbortSignal
  /** For the whole exchange, the reading of the answer included. */
  timeoutMs?: number
}

export function assertLoopbackUrl(address: string): URL {
  const url = new URL(address)
  if (!['http:', 'https:'].includes(url.protocol)) throw new Error('Only local HTTP APIs are allowed.')
  if (!LOOPBACK.includes(url.hostname.replace(/^\[|\]$/g, '').toLowerCase()))
    throw new Error('Only loopback local APIs are allowed.')
  return url
}

/** The address without a slash at its end, if it is one of this computer. */
export function loopbackBase(address: string | undefined): string | undefined {
  try {
    if (address) assertLoopbackUrl(address)
    return address?.replace(/\/+$/, '') || undefined
  } catch {
    return undefined
  }
}

export function cancellationError(signal: AbortSignal | undefined): Error | undefined {
  if (!signal?.aborted) return undefined
  const { reason } = signal as { reason: unknown }
  return reason instanceof Error && reason.name !== 'AbortError'
    ? reason
    : new Error('Local API request was stopped before it completed.')
}

/** Asks a model server; a body is posted. It answers with the status and the text. */
export async function fetchRaw(address: string, request: LocalRequest = {}) {
  const { body, apiKey, signal, timeoutMs = LOCAL_API_DISCOVERY_TIMEOUT_MS } = request
  assertLoopbackUrl(address)
  const stopped = cancellationError(signal)
  if (stopped) throw stopped
  const limit = AbortSignal.timeout(timeoutMs)
  try {
    const response = await fetch(address, {
      method: body === undefined ? 'GET' : 'POST',
      headers: {
        accept: 'application/json',
        'content-type': 'application/json',
        ...(apiKey && { authorization: `Bearer ${apiKey}` }),
      },
      ...(body !== undefined && { body: JSON.stringify(body) }),
      // It could lead to another computer, and take the prompt and the key there.
      redirect: 'manual',
      signal: signal ? AbortSignal.any([signal, limit]) : limit,
    })
    const text = await readText(response)
    return { status: response.status, ok: response.ok, type: response.headers.get('content-type') ?? '', text }
  } catch (error) {
    if (limit.aborted && !signal?.aborted) throw new Error('Local API request timed out.')
    // The platform only says that it failed.
    throw cancellationError(signal) ?? (error instanceof TypeError ? new Error(UNAVAILABLE) : error)
  }
}

async function readText(response: Response): Promise<string> {
  const chunks: Uint8Array[] = []
  let size = 0
  for await (const chunk of (response.body ?? []) as AsyncIterable<Uint8Array>) {
    size += chunk.length
    if (size > MAX_BODY_BYTES) throw new Error('Local API answered with too much data.')
    chunks.push(chunk)
  }
  return Buffer.concat(chunks).toString('utf8')
}

/** The answer as a value; the events of a stream become a list. */
export async function fetchJson(address: string, request?: LocalRequest): Promise<unknown> {
  const { ok, status, type, text } = await fetchRaw(address, request)
  if (!ok) throw new Error(`HTTP ${status}: ${text.slice(0, MAX_SHOWN_BODY)}`)
  if (type.includes('text/event-stream')) return parseSseText(text)
  return text.trim() ? (JSON.parse(text) as unknown) : {}
}

function parseSseText(text: string): unknown[] {
  const data = text.split(/\r?\n/).flatMap((line) => (line.startsWith('data:') ? [line.slice(5).trim()] : []))
  return data
    .filter((item) => item && item !== '[DONE]')
    .map((item) => {
      try {
        return JSON.parse(item) as unknown
      } catch {
        return item
      }
    })
}

export const hideLocalEndpoints = (text: string) =>
  text.replace(/https?:\/\/(?:localhost|127\.0\.0\.1|\[::1\]):\d+[^\s"'<>`]*/gi, '[local-endpoint]')

/** For people; where nothing answered, what that means for them. */
export function readableLocalApiError(error: unknown, whenUnavailable = UNAVAILABLE): string {
  if (!(error instanceof Error) || error.message === UNAVAILABLE) return whenUnavailable
  return hideLocalEndpoints(sanitizeRuntimeMessage(error.message)).slice(0, MAX_ERROR_CHARS)
}
