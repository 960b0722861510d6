import { normalizeApiUrl } from '../settings/api-url.ts'

/** A cloud that accepts a call and never answers must not hold up a sign-out, a quit or the next mission. */
const CALL_TIMEOUT_MS = 30_000

/** A cloud call that failed. The status is 0 when no answer came. */
export class CloudHttpError extends Error {
  override readonly name = 'CloudHttpError'
  readonly status: number
  readonly body: unknown
  constructor(message: string, status: number, more: { body?: unknown; cause?: unknown } = {}) {
    super(message, { cause: more.cause })
    this.status = status
    this.body = more.body
  }
}

function resolveErrorMessage(body: unknown, fallback: string): string {
  const { message } = (body ?? {}) as { message?: unknown }
  if (typeof message === 'string' && message.trim()) return message
  if (Array.isArray(message) && message.length > 0) return String(message[0])
  return fallback || 'Quillon Cloud request failed'
}

/** An address below the cloud's: what stands in it is one segment each, whatever it is made of. */
export const route = (texts: TemplateStringsArray, ...segments: string[]) =>
  String.raw({ raw: texts }, ...segments.map(encodeSegment))

function encodeSegment(segment: string): string {
  if (['', '.', '..'].includes(segment)) throw new Error('Invalid cloud identifier.')
  return encodeURIComponent(segment)
}

export interface CloudRequest {
  method?: string
  body?: unknown
  headers?: Record<string, string>
  signal?: AbortSignal
}

async function answerTo<Answer>(call: Promise<Answer>): Promise<Answer> {
  try {
    return await call
  } catch (error) {
    const message = error instanceof Error && error.message ? error.message : 'Network request failed'
    throw new CloudHttpError(message, 0, { cause: error })
  }
}

/** The plain calls: an address, a session's token, JSON both ways. */
export class CloudHttp {
  private readonly fetchImpl: typeof fetch
  constructor(fetchImpl: typeof fetch = fetch) {
    this.fetchImpl = fetchImpl
  }

  async json<Reply>(apiUrl: string, path: string, init: CloudRequest, accessToken?: string): Promise<Reply> {
    const response = await this.ask(apiUrl, path, init, accessToken)
    if (response.status === 204) return undefined as Reply
    const text = await answerTo(response.text())
    return JSON.parse(text) as Reply
  }

  /** For calls whose answer tells nothing but that they succeeded. */
  async done(apiUrl: string, path: string, init: CloudRequest, accessToken: string): Promise<void> {
    await (await this.ask(apiUrl, path, init, accessToken)).body?.cancel()
  }

  send(url: string, init: RequestInit): Promise<Response> {
    return answerTo(this.fetchImpl(url, init))
  }

  private async ask(apiUrl: string, path: string, init: CloudRequest, accessToken?: string): Promise<Response> {
    const { method = 'GET', body, headers, signal = AbortSignal.timeout(CALL_TIMEOUT_MS) } = init
    const response = await this.send(normalizeApiUrl(apiUrl) + path, {
      method,
      headers: {
        Accept: 'application/json',
        ...(body === undefined ? {} : { 'Content-Type': 'application/json' }),
        ...(accessToken ? { Authorization: `Bearer ${accessToken}` } : {}),
        ...headers,
      },
      ...(body === undefined ? {} : { body: JSON.stringify(body) }),
      signal,
    })
    if (response.ok) return response
    const refusal: unknown = await response.json().catch(() => undefined)
    throw new CloudHttpError(resolveErrorMessage(refusal, response.statusText), response.status, { body: refusal })
  }
}
